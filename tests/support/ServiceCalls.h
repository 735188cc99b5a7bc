#pragma once

#include "platform/journal/Journal.h"

// Reads what the game asks of the outside services from now on. It belongs to one run of the engine.
//
//     ServiceCalls calls;
//     Analytics::StorePageOpened();
//     EXPECT_THAT(calls.Take("analytics"), ElementsAre("Open_SP"));
class ServiceCalls {
public:
    ServiceCalls()
        : m_taken(platform::Journal::Read().size())
    {
        platform::Journal::Open();
    }

    // The calls since the last taking, of that service or of all. The other services' calls are passed over.
    std::vector<platform::Journal::Entry> TakeEntries(std::string_view service = {})
    {
        std::vector<platform::Journal::Entry> entries = platform::Journal::Read();
        const size_t known = std::min(m_taken, entries.size());
        m_taken = entries.size();
        entries.erase(entries.begin(), entries.begin() + known);
        std::erase_if(entries, [&](const auto& entry) { return !service.empty() && entry.service != service; });
        return entries;
    }

    // The same, each as "operation name=value name=value".
    std::vector<std::string> Take(std::string_view service = {})
    {
        std::vector<std::string> calls;
        for (const platform::Journal::Entry& entry : TakeEntries(service)) {
            std::string& call = calls.emplace_back(entry.operation);
            for (const auto& [name, value] : entry.arguments.Members())
                call += " " + name + "=" + (value.IsText() ? value.AsText() : value.ToText());
        }
        return calls;
    }

private:
    size_t m_taken;
};

#pragma once

#include "platform/event_log/EventLog.h"
#include "platform/journal/Journal.h"

namespace platform {

// Writes to the journal, with each event's name as the operation.
class LocalEventLog : public EventLog {
public:
    static constexpr std::string_view kService = "events";

    explicit LocalEventLog(bool isAvailable = true)
        : m_isAvailable(isAvailable)
    {}

    bool IsAvailable() const override { return m_isAvailable; }
    void SetUserId(std::string_view id) override { Journal::Write(kService, "SetUserId", {{"id", id}}); }

    void SetSessionTimeout(engine::TimeSpan timeout) override
    {
        Journal::Write(kService, "SetSessionTimeout", {{"seconds", timeout.TotalSeconds()}});
    }

    void LogEvent(std::string_view name, engine::Json::Object parameters) override
    {
        Journal::Write(kService, name, std::move(parameters));
    }

private:
    bool m_isAvailable;
};

} // namespace platform

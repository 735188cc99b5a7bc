#pragma once

#include "client/services/Analytics.h"
#include "engine/base/Strings.h"
#include "tests/client/session/PlayerStage.h"
#include "tests/support/ServiceCalls.h"

// A booted session whose reports a test reads.
struct ReportStage : PlayerStage {
    using Lines = std::vector<std::string>;

    Lines TakeRecords() { return Shortened(calls.Take("records")); }
    Lines TakeEvents() { return Shortened(calls.Take("events")); }
    // Of every service. The records of milestones are left out.
    Lines TakeAll()
    {
        Lines lines = Shortened(calls.Take());
        std::erase_if(lines, [](const std::string& line) { return line.starts_with("Adjust_"); });
        return lines;
    }

    ServiceCalls calls;

private:
    // Without what all lines of a kind share: "spend currency Premium -5", "earn Regular 50", "ClanKick club ...".
    static Lines Shortened(Lines lines)
    {
        for (std::string& line : lines) {
            if (line.find("_virtual_currency ") != line.npos)
                for (const char* shared : {"_virtual_currency", "item_name=", "virtual_currency_name=", "value="})
                    line = Replace(line, shared, "");
            for (const char* shared : {"Instance=", " ProgressionName=season_pass ProgressionType=skip_tier"})
                line = Replace(line, shared, "");
        }
        return lines;
    }
};

#pragma once

#include "platform/crash_reporter/CrashReporter.h"
#include "platform/journal/Journal.h"

namespace platform {

// Writes to the journal.
class LocalCrashReporter : public CrashReporter {
public:
    static constexpr std::string_view kService = "crashes";

    void SetUserMetadata(std::string_view key, std::string_view value) override
    {
        Journal::Write(kService, "SetUserMetadata", {{std::string(key), value}});
    }

    void ReportNonFatal(std::string_view error) override { Journal::Write(kService, "NonFatal", {{"error", error}}); }
};

} // namespace platform

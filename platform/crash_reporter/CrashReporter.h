#pragma once

#include <memory>
#include <string_view>

namespace platform {

// The service that collects crashes.
class CrashReporter {
public:
    // The local one, unless another was installed in this run of the engine.
    static CrashReporter& Current();
    static void Install(std::unique_ptr<CrashReporter>);

    virtual ~CrashReporter() = default;

    // Goes with every later report.
    virtual void SetUserMetadata(std::string_view key, std::string_view value) = 0;
    virtual void ReportNonFatal(std::string_view error) = 0;
};

} // namespace platform

#pragma once

#include "client/Prelude.h"
#include "engine/base/Format.h"

namespace Pvp {

enum class LogLevel { Trace, Debug, Information, Warning, Error, Critical, None };

// Writes "[LEVEL] category: text" on the channel "PvP". One that no factory made says nothing, and formats nothing.
class Logger {
public:
    static constexpr LogLevel DefaultVerbosity = LogLevel::Trace;
    static inline LogLevel Verbosity = DefaultVerbosity;
    // Every line then also goes to the crash reporter.
    static inline bool LogToCrashlytics = false;

    static std::string_view LogLevelPrefix(LogLevel);

    template<class... Arguments>
    void Log(LogLevel level, std::string_view text, const Arguments&... arguments) const
    {
        if (!CategoryName.empty() && level >= Verbosity)
            Write(level, Format(text, arguments...));
    }

    template<class... Arguments>
    void Debug(std::string_view text, const Arguments&... arguments) const
    {
        Log(LogLevel::Debug, text, arguments...);
    }

    template<class... Arguments>
    void Error(std::string_view text, const Arguments&... arguments) const
    {
        Log(LogLevel::Error, text, arguments...);
    }

    std::string CategoryName;

private:
    void Write(LogLevel, std::string_view message) const;
};

struct LoggerFactory {
    Logger CreateLogger(std::string categoryName) const { return {std::move(categoryName)}; }
};

// Stands in a log for what must not be there, such as a match's id, which is the key of its link.
std::string Digest(std::string_view secret);

} // namespace Pvp

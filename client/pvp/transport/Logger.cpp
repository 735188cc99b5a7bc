#include "client/pvp/transport/Logger.h"

#include "client/common/Logging.h"
#include "engine/base/Crypto.h"
#include "platform/crash_reporter/CrashReporter.h"

namespace Pvp {

std::string_view Logger::LogLevelPrefix(LogLevel level)
{
    constexpr std::string_view kPrefixes[] = {"TRACE", "DEBUG", "INFO", "WARN", "ERROR", "CRIT"};
    const auto index = static_cast<size_t>(level);
    return index < std::size(kPrefixes) ? kPrefixes[index] : "NONE";
}

void Logger::Write(LogLevel level, std::string_view message) const
{
    static const Logging::Context channel("PvP");
    if (level >= LogLevel::None)
        return;
    const ELogLevel entryKind = level >= LogLevel::Error     ? ELogLevel::Error
                                : level == LogLevel::Warning ? ELogLevel::Warning
                                                             : ELogLevel::Info;
    const std::string text = Format("[{0}] {1}: {2}", LogLevelPrefix(level), CategoryName, message);
    Logging::LogMessage(channel, text, entryKind);
    if (LogToCrashlytics)
        platform::CrashReporter::Current().ReportNonFatal("PvpNetLogErrorException: " + text);
}

std::string Digest(std::string_view secret)
{
    return "#" + Crypto::ToHex(Crypto::Sha1(AsBytes(secret))).substr(0, 8);
}

} // namespace Pvp

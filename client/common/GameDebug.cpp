#include "client/common/GameDebug.h"

#include "client/backend_kit/Native.h"
#include "client/backend_kit/Plugin.h"
#include "engine/base/Format.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/device/Preferences.h"

namespace GameDebug {

namespace {

constexpr std::string_view kStatsDEnabled = "StatsDEnabled";
constexpr std::string_view kErrorNimbusWarningEnabled = "ErrorNimbusWarningEnabled";
// In the order of LogType.
constexpr std::string_view kTypeNames[] = {"Error", "Assert", "Warning", "Log", "Exception"};

struct LogInfo {
    std::string text;
    LogType type;
    int repeats = 0;
};

struct State {
    OrderedMap<std::string, LogInfo> errors;
    double startTime = 0;
    bool isWritingToLog = false;
} s_state;

const StartupHook kReload{StartupHook::Reset, [] { s_state = {}; }};

void Report(const LogInfo& error)
{
    RegisterError(kTypeNames[static_cast<int>(error.type)], error.text, error.repeats);
}

void Raise(LogType type, std::string_view error, Where where)
{
    const std::string key = MakeKey(where.file_name(), static_cast<int>(where.line()));
    const std::string text = AddPostfix(error, key);

    const bool wasWriting = std::exchange(s_state.isWritingToLog, true);
    engine::Log::Write(type, text, nullptr, where);
    s_state.isWritingToLog = wasWriting;
    IncrementError(key, text, type);
}

void SendToHistogram(const std::string& key, float value)
{
    if (QSDK::Native::Initialized() && StatsDEnabled())
        Plugin::StatsHistogram(key, value);
}

} // namespace

void LogError(std::string_view error, Where where)
{
    Raise(LogType::Error, error, where);
}

void LogException(const std::exception& exception, Where where)
{
    Raise(LogType::Exception, exception.what(), where);
}

void Assert(bool condition, std::string_view error, Where where)
{
    if (!condition)
        Raise(LogType::Assert, error, where);
}

void LogError(const Logging::Context&, std::string_view error, Where where)
{
    LogError(error, where);
}

void LogException(const Logging::Context&, const std::exception& exception, Where where)
{
    LogException(exception, where);
}

void Assert(const Logging::Context&, bool condition, std::string_view error, Where where)
{
    Assert(condition, error, where);
}

void Log(const Logging::Context& context, std::string_view message, Where where)
{
    Logging::LogMessage(context, message, ELogLevel::Info, where);
}

void LogWarning(const Logging::Context& context, std::string_view message, Where where)
{
    Logging::LogMessageWarning(context, message, where);
}

void LogDebug(std::string_view message)
{
    CommandLogWarning("Log_Debug", message);
}

void CommandLogWarning(std::string_view logType, std::string_view error)
{
    if (QSDK::Native::Initialized())
        Plugin::CallQSDKFunction("CommandNimbusWarning", logType, error);
}

void RegisterError(std::string_view type, std::string_view error, int count)
{
    SendToHistogram(Format("Log_{0}", type), static_cast<float>(count));
    if (QSDK::Native::Initialized() && ErrorNimbusWarningEnabled())
        CommandLogWarning(type, error);
}

void IncrementError(const std::string& key, std::string_view error, LogType type)
{
    if (LogInfo* known = s_state.errors.Find(key)) {
        ++known->repeats;
        return;
    }
    // Held before it is reported, so that an error which the report raises again is only counted.
    const LogInfo first{Format("{0}\n\n{1}", error, key), type};
    s_state.errors.Add(key, first);
    Report(first);
}

void ClearLogs()
{
    // A report may raise errors of its own, which belong to the next flush.
    for (const auto& [key, error] : std::exchange(s_state.errors, {}))
        if (error.repeats > 0)
            Report(error);
}

bool HasLogs()
{
    return !s_state.errors.empty();
}

bool IsWritingToLog()
{
    return s_state.isWritingToLog;
}

std::string MakeKey(std::string_view filePath, int lineNumber)
{
    return Format(" {0}:{1}{2}", filePath.substr(filePath.find_last_of("/\\") + 1), lineNumber, ERROR_POSTFIX);
}

std::string AddPostfix(std::string_view error, std::string_view key)
{
    return Format("{0} {1}", error, key);
}

bool StatsDEnabled()
{
    return Preferences::GetBool(kStatsDEnabled, true);
}

void SetStatsDEnabled(bool enabled)
{
    Preferences::SetBool(kStatsDEnabled, enabled);
}

bool ErrorNimbusWarningEnabled()
{
    return Preferences::GetBool(kErrorNimbusWarningEnabled, true);
}

void SetErrorNimbusWarningEnabled(bool enabled)
{
    Preferences::SetBool(kErrorNimbusWarningEnabled, enabled);
}

void RestartTime()
{
    s_state.startTime = Clock::RealTime();
}

void StatsTiming(const std::string& key)
{
    SendToHistogram(key, static_cast<float>(Clock::RealTime() - s_state.startTime));
}

void CustomLogger::LogError(std::string_view error, Where where) const
{
    GameDebug::LogError(*this, error, where);
}

void CustomLogger::LogException(const std::exception& exception, Where where) const
{
    GameDebug::LogException(*this, exception, where);
}

void CustomLogger::Assert(bool condition, std::string_view error, Where where) const
{
    GameDebug::Assert(*this, condition, error, where);
}

} // namespace GameDebug

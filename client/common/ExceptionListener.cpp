#include "client/common/ExceptionListener.h"

#include "client/common/GameDebug.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"

namespace {

constexpr std::string_view kCatchUnregisteredErrors = "CatchUnregisteredErrors";
constexpr std::string_view kLogsClearTime = "LogsClearTime";

std::string KeyOf(const LogEntry& entry)
{
    if (entry.text.ends_with(GameDebug::ERROR_POSTFIX))
        return entry.text.substr(entry.text.rfind(' ') + 1);
    // The trace alone is not enough: all errors of the kit are logged from one place, and a library's have none.
    return entry.trace + entry.text;
}

} // namespace

REGISTER_CLASS(ExceptionListener);

void ExceptionListener::Initialize(bool enableStatsD, bool errorNimbusWarning, bool /*assertNotification*/,
                                   bool catchUnregisteredError, float clearTime)
{
    GameDebug::SetStatsDEnabled(enableStatsD);
    GameDebug::SetErrorNimbusWarningEnabled(errorNimbusWarning);
    SetCatchUnregisteredErrors(catchUnregisteredError);
    SetLogsClearTime(clearTime);
}

bool ExceptionListener::CatchUnregisteredErrors()
{
    return Preferences::GetBool(kCatchUnregisteredErrors);
}

void ExceptionListener::SetCatchUnregisteredErrors(bool catches)
{
    Preferences::SetBool(kCatchUnregisteredErrors, catches);
}

float ExceptionListener::LogsClearTime()
{
    return Preferences::GetFloat(kLogsClearTime, DEFAULT_LOGS_CLEAR_TIME);
}

void ExceptionListener::SetLogsClearTime(float seconds)
{
    Preferences::SetFloat(kLogsClearTime, seconds);
}

void ExceptionListener::OnEnable()
{
    // First: loading the preferences may log an error, and the handler reads them.
    m_clearTimer = LogsClearTime();
    Log::OnEntry().Add(this, &ExceptionListener::OnLogEntry);
}

void ExceptionListener::OnDisable()
{
    Log::OnEntry().Remove(this, &ExceptionListener::OnLogEntry);
}

void ExceptionListener::OnLogEntry(const LogEntry& entry)
{
    if (entry.IsError() && !GameDebug::IsWritingToLog() && CatchUnregisteredErrors())
        m_caught.push_back(entry);
}

void ExceptionListener::OnLateUpdate()
{
    for (const LogEntry& entry : std::exchange(m_caught, {}))
        GameDebug::IncrementError(KeyOf(entry), entry.text + entry.trace, entry.type);
    if (!GameDebug::HasLogs())
        return;

    m_clearTimer -= Clock::UnscaledFrameTime();
    if (m_clearTimer > 0)
        return;
    m_clearTimer += LogsClearTime();
    GameDebug::ClearLogs();
}

/*
 * Carries messages to the handlers of one event, or to the engine's log when it has none. The
 * variants for warnings, errors, debugging and plain text only fill in the level or the Game
 * context and end in the same LogMessage, so a change there reaches them all. Each passes the
 * caller's source place on; if one left it out, the default argument would name a line in this
 * file instead.
 */
#include "client/common/Logging.h"

#include "engine/base/Format.h"
#include "engine/core/Engine.h"

const MessageContext::LogMessageContext MessageContext::Common{"Common"};
const MessageContext::LogMessageContext MessageContext::QualitySettings{"QualitySettings"};
const MessageContext::LogMessageContext MessageContext::Simplygon{"Simplygon"};
const MessageContext::LogMessageContext MessageContext::Game{"Game"};

namespace Logging {

Event<const Context&, std::string_view, ELogLevel, Where> LogMessageHandler;

// Handlers added in one run must not be called in the next. After a reset, messages go to the
// default handler until a new one is added.
const StartupHook kReload{StartupHook::Reset, [] { LogMessageHandler.Clear(); }};

// Any handler on the event silences this one, so code that wants its own handler and the engine's
// log must add or call this function as well.
void DefaultMessageHandler(const Context& context, std::string_view message, ELogLevel level, Where where)
{
    // Indexed by ELogLevel, so the order must follow the enum: VerboseInfo and Info share Log, 2
    // is Warning and 3 is Error.
    constexpr LogType kTypeByLevel[] = {LogType::Log, LogType::Log, LogType::Warning, LogType::Error};
    // A level outside the enum writes nothing. A negative one becomes a huge unsigned index and
    // fails the same test.
    if (const auto index = static_cast<size_t>(level); index < std::size(kTypeByLevel))
        Log::Write(kTypeByLevel[index], Format("[{0}] {1}", context, message), nullptr, where);
}

void LogMessage(const Context& context, std::string_view message, ELogLevel level, Where where)
{
    // A copy, so that the message is not lost when another thread removes the last handler meanwhile.
    const auto handlers = LogMessageHandler;
    if (handlers.IsEmpty())
        return DefaultMessageHandler(context, message, level, where);
    handlers(context, message, level, where);
}

void LogMessageWarning(const Context& context, std::string_view message, Where where)
{
    LogMessage(context, message, ELogLevel::Warning, where);
}

void LogMessageError(const Context& context, std::string_view message, Where where)
{
    LogMessage(context, message, ELogLevel::Error, where);
}

void LogMessage(std::string_view message, ELogLevel level, Where where)
{
    LogMessage(MessageContext::Game, message, level, where);
}

void LogMessageWarning(std::string_view message, Where where)
{
    LogMessage(MessageContext::Game, message, ELogLevel::Warning, where);
}

void LogMessageError(std::string_view message, Where where)
{
    LogMessage(MessageContext::Game, message, ELogLevel::Error, where);
}

// Takes the same path as LogMessage, so a handler cannot tell a debug message from an ordinary
// one.
void LogDebug(const Context& context, std::string_view message, ELogLevel level, Where where)
{
    LogMessage(context, message, level, where);
}

void LogDebugWarning(const Context& context, std::string_view message, Where where)
{
    LogMessage(context, message, ELogLevel::Warning, where);
}

void LogDebugError(const Context& context, std::string_view message, Where where)
{
    LogMessage(context, message, ELogLevel::Error, where);
}

void LogDebug(std::string_view message, ELogLevel level, Where where)
{
    LogMessage(MessageContext::Game, message, level, where);
}

void LogDebugWarning(std::string_view message, Where where)
{
    LogMessage(MessageContext::Game, message, ELogLevel::Warning, where);
}

void LogDebugError(std::string_view message, Where where)
{
    LogMessage(MessageContext::Game, message, ELogLevel::Error, where);
}

} // namespace Logging

#pragma once

#include "client/Prelude.h"
#include "engine/base/Log.h"

#include <string>
#include <string_view>

enum class ELogLevel { VerboseInfo, Info, Warning, Error };

namespace MessageContext {

// Says which part of the game speaks.
class LogMessageContext {
public:
    explicit LogMessageContext(std::string name = {})
        : m_name(std::move(name))
    {}

    const std::string& ContextName() const { return m_name; }
    const std::string& ToString() const { return m_name; }

private:
    std::string m_name;
};

extern const LogMessageContext Common;
extern const LogMessageContext QualitySettings;
extern const LogMessageContext Simplygon;
extern const LogMessageContext Game;

} // namespace MessageContext

// Any thread may log, and may add or remove a handler that has no owner.
namespace Logging {

using Context = MessageContext::LogMessageContext;
using Where = Log::Where;
using LogMessageHandlerDelegate = Callback<const Context&, std::string_view, ELogLevel, Where>;

// While there is a handler, the default one is not called.
extern Event<const Context&, std::string_view, ELogLevel, Where> LogMessageHandler;

// Writes "[context] message" to the engine's log.
void DefaultMessageHandler(const Context&, std::string_view message, ELogLevel, Where = Where::current());

void LogMessage(const Context&, std::string_view message, ELogLevel = ELogLevel::Info, Where = Where::current());
void LogMessageWarning(const Context&, std::string_view message, Where = Where::current());
void LogMessageError(const Context&, std::string_view message, Where = Where::current());

// Under MessageContext::Game.
void LogMessage(std::string_view message, ELogLevel = ELogLevel::Info, Where = Where::current());
void LogMessageWarning(std::string_view message, Where = Where::current());
void LogMessageError(std::string_view message, Where = Where::current());

// For messages that only developers care about. No build filters them out.
void LogDebug(const Context&, std::string_view message, ELogLevel = ELogLevel::Info, Where = Where::current());
void LogDebugWarning(const Context&, std::string_view message, Where = Where::current());
void LogDebugError(const Context&, std::string_view message, Where = Where::current());
void LogDebug(std::string_view message, ELogLevel = ELogLevel::Info, Where = Where::current());
void LogDebugWarning(std::string_view message, Where = Where::current());
void LogDebugError(std::string_view message, Where = Where::current());

} // namespace Logging

namespace MyLogger {

// Straight to the engine's log, past the handlers.
inline void Log(std::string_view text, Logging::Where where = Logging::Where::current())
{
    engine::Log::Info(text, nullptr, where);
}

} // namespace MyLogger

#pragma once

#include "client/Prelude.h"
#include "client/common/Logging.h"

#include <exception>

// Tells the backend of errors without flooding it: the first from a place in the source at once, its repeats as one
// count at the next flush. Each is also written to the log. For the main thread.
namespace GameDebug {

using Where = Logging::Where;

constexpr std::string_view ERROR_POSTFIX = "!E";

void LogError(std::string_view error, Where = Where::current());
void LogException(const std::exception&, Where = Where::current());
void Assert(bool condition, std::string_view error, Where = Where::current());
// The context is not used.
void LogError(const Logging::Context&, std::string_view error, Where = Where::current());
void LogException(const Logging::Context&, const std::exception&, Where = Where::current());
void Assert(const Logging::Context&, bool condition, std::string_view error, Where = Where::current());

// Without a context these two say nothing.
inline void Log(std::string_view) {}
inline void LogWarning(std::string_view) {}
void Log(const Logging::Context&, std::string_view message, Where = Where::current());
void LogWarning(const Logging::Context&, std::string_view message, Where = Where::current());

// These two go to the backend whatever the switches say. While the kit has no session, no report goes anywhere.
void LogDebug(std::string_view message);
void CommandLogWarning(std::string_view logType, std::string_view error);

// One report, by each way that is switched on.
void RegisterError(std::string_view type, std::string_view error, int count);
// Reports the first error with this key, and counts the others.
void IncrementError(const std::string& key, std::string_view error, LogType);
// Reports the repeats and forgets every error.
void ClearLogs();
bool HasLogs();
// True while an error that is counted already goes to the log.
bool IsWritingToLog();

// " File.cpp:12!E"
std::string MakeKey(std::string_view filePath, int lineNumber);
std::string AddPostfix(std::string_view error, std::string_view key);

bool StatsDEnabled();
void SetStatsDEnabled(bool);
bool ErrorNimbusWarningEnabled();
void SetErrorNimbusWarningEnabled(bool);

void RestartTime();
// Sends the real seconds since RestartTime to the statistics.
void StatsTiming(const std::string& key);

// A context through which a part of the game raises its errors.
class CustomLogger : public Logging::Context {
public:
    using LogMessageContext::LogMessageContext;

    void Log(std::string_view) const {}
    void LogWarning(std::string_view) const {}
    void LogError(std::string_view error, Where = Where::current()) const;
    void LogException(const std::exception&, Where = Where::current()) const;
    void Assert(bool condition, std::string_view error, Where = Where::current()) const;
};

} // namespace GameDebug

#pragma once

#include "engine/base/Event.h"

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

namespace engine {

enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogEntry {
    LogType type = LogType::Log;
    std::string text;
    // "function (at file:line)" of the place that logged or raised it; empty when traces are off for the type.
    std::string trace;
    Ref<const Tracked> context;

    bool IsError() const { return type != LogType::Log && type != LogType::Warning; }
};

// One line for each entry, on standard error and in a file. Any thread may log.
namespace Log {

using Where = std::source_location;

void Write(LogType, std::string_view text, const Tracked* context = nullptr, Where = Where::current());
void Info(std::string_view text, const Tracked* context = nullptr, Where = Where::current());
void Warning(std::string_view text, const Tracked* context = nullptr, Where = Where::current());
void Error(std::string_view text, const Tracked* context = nullptr, Where = Where::current());
// The text is "<class of the exception>: <message>", followed by " (in <activity>)" if one is given.
void Exception(std::exception_ptr, const Tracked* context = nullptr, std::string_view activity = {});

// Called on the main thread for every entry. Entries that a handler causes are written but not handed to handlers.
Event<const LogEntry&>& OnEntry();
// Hands the entries of other threads to the handlers.
void DeliverQueuedEntries();

void SetTracesEnabled(LogType, bool);
void SetConsoleEnabled(bool);
// Starts the file anew; an empty path closes it. The file folds a line for as long as it comes in every frame.
void SetFile(const std::string& path);
void BeginFrame();

} // namespace Log

// The error border: every call from the engine into client code goes through it, so that an error ends only that call.
template<class Call>
void Guard(Call&& call, const Tracked* context = nullptr)
{
    try {
        call();
    } catch (...) {
        Log::Exception(std::current_exception(), context);
    }
}

} // namespace engine

#include "engine/base/Log.h"

#include "engine/base/Error.h"
#include "engine/base/TypeName.h"

#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <deque>
#include <fstream>
#include <mutex>
#include <utility>
#include <vector>

namespace engine::Log {

namespace {

constexpr std::array<std::string_view, 5> kLabels = {"Error", "Assert", "Warning", "Log", "Exception"};

// Writes a line once while it keeps coming, even in turn with others, and its count when it has stopped.
class FoldingFile {
public:
    void Open(const std::string& path)
    {
        while (!m_recent.empty())
            ForgetOldest();
        m_stream = path.empty() ? std::ofstream() : std::ofstream(path);
    }

    void Write(const std::string& line)
    {
        if (!m_stream.is_open())
            return;
        if (auto known = std::ranges::find(m_recent, line, &Recent::line); known != m_recent.end()) {
            ++known->repeats;
            std::rotate(known, known + 1, m_recent.end());
            return;
        }
        if (m_recent.size() == kRemembered)
            ForgetOldest();
        m_recent.push_back({line});
        m_stream << line << std::endl;
    }

private:
    static constexpr size_t kRemembered = 32;

    struct Recent {
        std::string line;
        size_t repeats = 0;
    };

    void ForgetOldest()
    {
        if (const Recent& oldest = m_recent.front(); oldest.repeats > 0)
            m_stream << oldest.line << " [" << oldest.repeats << " more times]" << std::endl;
        m_recent.pop_front();
    }

    std::ofstream m_stream;
    std::deque<Recent> m_recent;
};

struct State {
    std::mutex mutex;
    FoldingFile file;
    bool console = true;
    std::array<bool, kLabels.size()> traces = {true, true, true, true, true};
    std::vector<LogEntry> queued;
    Event<const LogEntry&> onEntry;
    bool delivering = false;
};

// Never destroyed: another thread may still log while the process ends.
State& TheState()
{
    static State& state = *new State;
    return state;
}

bool IsMainThread()
{
    return gettid() == getpid();
}

std::string TraceOf(const Where& where)
{
    return std::string(where.function_name()) + " (at " + where.file_name() + ":" + std::to_string(where.line()) + ")";
}

std::string LineOf(const LogEntry& entry)
{
    std::string line = "[" + std::string(kLabels[static_cast<size_t>(entry.type)]) + "] ";
    for (char character : entry.text)
        line += character == '\n' ? std::string_view("\\n") : std::string_view(&character, 1);
    if (entry.type == LogType::Exception && !entry.trace.empty())
        line += " | " + entry.trace;
    return line;
}

void Deliver(const LogEntry& entry)
{
    State& state = TheState();
    if (std::exchange(state.delivering, true))
        return;
    state.onEntry.CallGuarded(entry);
    state.delivering = false;
}

void Emit(LogEntry entry)
{
    State& state = TheState();
    {
        std::lock_guard lock(state.mutex);
        if (!state.traces[static_cast<size_t>(entry.type)])
            entry.trace.clear();
        const std::string line = LineOf(entry);
        if (state.console)
            std::fprintf(stderr, "%s\n", line.c_str());
        state.file.Write(line);
        if (!IsMainThread()) {
            state.queued.push_back(std::move(entry));
            return;
        }
    }
    Deliver(entry);
}

} // namespace

void Write(LogType type, std::string_view text, const Tracked* context, Where where)
{
    Emit({type, std::string(text), TraceOf(where), context});
}

void Info(std::string_view text, const Tracked* context, Where where)
{
    Write(LogType::Log, text, context, where);
}

void Warning(std::string_view text, const Tracked* context, Where where)
{
    Write(LogType::Warning, text, context, where);
}

void Error(std::string_view text, const Tracked* context, Where where)
{
    Write(LogType::Error, text, context, where);
}

void Exception(std::exception_ptr exception, const Tracked* context, std::string_view activity)
{
    LogEntry entry{.type = LogType::Exception, .context = context};
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        entry.text = TypeName(typeid(error)) + ": " + error.what();
        if (const auto* ours = dynamic_cast<const engine::Error*>(&error))
            entry.trace = TraceOf(ours->Where());
    } catch (...) {
        entry.text = "An exception of an unknown class";
    }
    if (!activity.empty())
        entry.text += " (in " + std::string(activity) + ")";
    Emit(std::move(entry));
}

Event<const LogEntry&>& OnEntry()
{
    return TheState().onEntry;
}

void DeliverQueuedEntries()
{
    std::vector<LogEntry> entries;
    {
        std::lock_guard lock(TheState().mutex);
        entries.swap(TheState().queued);
    }
    for (const LogEntry& entry : entries)
        Deliver(entry);
}

void SetTracesEnabled(LogType type, bool enabled)
{
    std::lock_guard lock(TheState().mutex);
    TheState().traces[static_cast<size_t>(type)] = enabled;
}

void SetConsoleEnabled(bool enabled)
{
    std::lock_guard lock(TheState().mutex);
    TheState().console = enabled;
}

void SetFile(const std::string& path)
{
    std::lock_guard lock(TheState().mutex);
    TheState().file.Open(path);
}

} // namespace engine::Log

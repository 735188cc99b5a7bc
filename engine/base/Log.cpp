#include "engine/base/Log.h"

#include "engine/base/Error.h"
#include "engine/base/MainThread.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TypeName.h"

#include <array>
#include <cstdio>
#include <fstream>
#include <mutex>
#include <utility>
#include <vector>

namespace engine::Log {

namespace {

constexpr std::array<std::string_view, 5> kLabels = {"Error", "Assert", "Warning", "Log", "Exception"};

// Writes a line once while it keeps coming, and its count after the first frame without it.
class FoldingFile {
public:
    void Open(const std::string& path)
    {
        for (const auto& [line, run] : std::exchange(m_runs, {}))
            WriteCount(line, run);
        m_stream = path.empty() ? std::ofstream() : std::ofstream(path);
        if (!path.empty() && !m_stream.is_open())
            std::fprintf(stderr, "Cannot write the log to %s\n", path.c_str());
    }

    void Write(const std::string& line)
    {
        if (!m_stream.is_open())
            return;
        Run& run = m_runs.FindOrAdd(line);
        run.cameInThisFrame = true;
        if (++run.count == 1)
            m_stream << line << std::endl;
    }

    void BeginFrame()
    {
        for (const auto& [line, run] : std::exchange(m_runs, {})) {
            if (run.cameInThisFrame)
                m_runs.Add(line, {.count = run.count});
            else
                WriteCount(line, run);
        }
    }

private:
    struct Run {
        size_t count = 0;
        bool cameInThisFrame = false;
    };

    void WriteCount(const std::string& line, const Run& run)
    {
        if (run.count > 1)
            m_stream << line << " [" << run.count - 1 << " more times]" << std::endl;
    }

    std::ofstream m_stream;
    OrderedMap<std::string, Run> m_runs;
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

void BeginFrame()
{
    std::lock_guard lock(TheState().mutex);
    TheState().file.BeginFrame();
}

} // namespace engine::Log

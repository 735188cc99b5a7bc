#include "tests/support/Stage.h"

#include "engine/base/Files.h"
#include "engine/core/Clock.h"
#include "tests/support/Origin.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

int64_t& StageStartInUnixSeconds()
{
    // Monday, 6 January 2025, noon.
    static int64_t start = 1'736'164'800;
    return start;
}

namespace engine {

namespace {

namespace fs = std::filesystem;

int FramesIn(double seconds)
{
    return static_cast<int>(std::lround(seconds / Clock::kSimulatedFrameTime));
}

void LinkEachFile(const fs::path& from, const fs::path& to)
{
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(from)) {
        const fs::path twin = to / entry.path().lexically_relative(from);
        if (entry.is_directory())
            fs::create_directory(twin);
        else
            fs::create_symlink(entry.path(), twin);
    }
}

} // namespace

Stage::Stage(Content content)
{
    const fs::path home = content == Content::Shipped ? Files::ProgramFolder() : m_folder.Path();
    m_settings = {.contentFolder = home / "content",
                  .dataFolder = m_folder / "data",
                  .simulatedStart = DateTime::FromUnixSeconds(StageStartInUnixSeconds()),
                  .seed = 1};
    fs::create_directory(m_folder / "content");

    Log::SetConsoleEnabled(false);
    m_logHandler = Log::OnEntry().Add([this](const LogEntry& entry) {
        m_log.push_back(entry);
        if (entry.IsError())
            m_errors.push_back(entry.text);
    });
    m_engine.emplace(m_settings);
}

Stage::~Stage()
{
    m_engine.reset();
    Log::DeliverQueuedEntries();
    Log::OnEntry().Remove(m_logHandler);
    Log::SetConsoleEnabled(true);
    // The game switches these off at its start, and the log outlives the engine.
    Log::SetTracesEnabled(LogType::Log, true);
    Log::SetTracesEnabled(LogType::Warning, true);
    // One that came in each frame must not hide the others.
    for (auto error = m_errors.begin(); error != m_errors.end(); ++error)
        if (std::find(m_errors.begin(), error, *error) == error)
            ADD_FAILURE() << "The log has an error that the test did not expect: " << *error;
}

void Stage::Frame(int count)
{
    for (int i = 0; i < count; ++i)
        m_engine->Frame();
}

void Stage::Run(double seconds)
{
    Frame(FramesIn(seconds));
}

bool Stage::RunUntil(const std::function<bool()>& done, double atMostSeconds)
{
    for (int left = FramesIn(atMostSeconds); !done(); --left) {
        if (left == 0)
            return false;
        Frame();
    }
    return true;
}

void Stage::Restart()
{
    m_engine.reset();
    m_engine.emplace(m_settings);
}

void Stage::WriteContent(std::string_view path, std::string_view bytes)
{
    const fs::path file = m_folder / "content" / path;
    // Among shipped content the file counts from the next Restart, and for this test alone.
    if (m_settings.contentFolder != m_folder / "content") {
        fs::create_directory_symlink(Files::ProgramFolder() / "streaming", m_folder / "streaming");
        LinkEachFile(m_settings.contentFolder, m_folder / "content");
        m_settings.contentFolder = m_folder / "content";
    }
    fs::create_directories(file.parent_path());
    // Writing to a link would change the shipped file.
    fs::remove(file);
    std::ofstream(file, std::ios::binary) << bytes;
}

std::vector<std::string> Stage::TakeErrors()
{
    return std::exchange(m_errors, {});
}

void Stage::ForgetOldLogEntries()
{
    constexpr std::ptrdiff_t kKept = 100;
    m_log.erase(m_log.begin(), m_log.end() - std::min(kKept, std::ssize(m_log)));
}

} // namespace engine

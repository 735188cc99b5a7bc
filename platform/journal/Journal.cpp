#include "platform/journal/Journal.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/device/Folders.h"

#include <fstream>

namespace platform {

using namespace engine;

namespace {

bool s_isOpen = false;

const StartupHook kClose{StartupHook::Reset, [] { s_isOpen = false; }};

Files::Path OldFile()
{
    return Journal::File().replace_extension("old.jsonl");
}

void Append(const std::string& line)
{
    const Files::Path path = Journal::File();
    if (Files::Exists(path) && file_size(path) + line.size() > Journal::kMaxFileSize)
        std::filesystem::rename(path, OldFile());
    if (!(std::ofstream(path, std::ios::app) << line << std::flush))
        throw FileError("Cannot write '" + path.string() + "'");
}

void ReadEntries(const Files::Path& path, std::vector<Journal::Entry>& entries)
{
    if (!Files::Exists(path))
        return;
    for (const std::string& text : Split(Files::ReadText(path), "\n", EmptyParts::Drop)) {
        const Json line = Json::Parse(text);
        entries.push_back({line.At("frame").AsInteger(), line.At("service").AsText(), line.At("operation").AsText(),
                           line.At("arguments")});
    }
}

} // namespace

void Journal::Open()
{
    s_isOpen = true;
}

void Journal::Write(std::string_view service, std::string_view operation, Json::Object arguments)
{
    if (!s_isOpen)
        return;
    try {
        const Json line = Json::Object{{"frame", Clock::FrameCount()},
                                       {"service", service},
                                       {"operation", operation},
                                       {"arguments", std::move(arguments)}};
        Append(line.ToText() + '\n');
    } catch (const std::exception& error) {
        s_isOpen = false;
        Log::Warning(std::string("The journal is closed: ") + error.what());
    }
}

std::vector<Journal::Entry> Journal::Read()
{
    std::vector<Entry> entries;
    ReadEntries(OldFile(), entries);
    ReadEntries(File(), entries);
    return entries;
}

Files::Path Journal::File()
{
    return Folders::Persistent() / "journal.jsonl";
}

} // namespace platform

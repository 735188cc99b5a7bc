#include "kit/session/SaveFile.h"

#include "kit/core/Random.h"

#include <algorithm>

namespace kit {
namespace {

namespace fs = std::filesystem;

constexpr int64_t kSealVersion = 1;
// That of a new player's "GameData".
constexpr int64_t kGameDataVersion = 6;
constexpr Text kSealStart = R"({"Checksum":)";

constexpr Text kOlder = ".old";
constexpr Text kSafe = ".safe";
constexpr Text kNewestFirst[] = {"", kOlder, kSafe};

std::string WithChecksum(Text rest)
{
    return std::string(kSealStart).append(std::to_string(SeedFromText(rest))).append(",").append(rest);
}

void RequireKnownVersion(const json::value& record, int64_t known, const fs::path& origin)
{
    if (const json::value* version = record.get_object().if_contains("Version"); version && ToInt(*version) > known)
        throw NewerVersion(origin.string() + " was saved by a newer version of the game");
}

// A seal whose first bytes are damaged may still be JSON.
json::value ParseBare(Text text, const fs::path& origin)
{
    json::value document = ParseDocument(text, origin);
    if (document.get_object().contains("Content"))
        throw Error(origin.string() + " has lost its checksum");
    return document;
}

json::value ReadTeam(const fs::path& file, Text id)
{
    const std::optional<std::string> text = ReadFile(file);
    if (!text)
        throw Error(file.string() + " is missing");
    json::value document = Unseal(*text, file);
    const json::object& team = document.get_object();
    if (const json::value* ownId = team.if_contains("_id"); !ownId || *ownId != json::value(id))
        throw Error(file.string() + " is not the save of this team");

    // Taken for a new player's, such a save would be written over.
    const json::value* gameData = team.if_contains("GameData");
    if (gameData ? !gameData->is_object() : team.contains("KitData"))
        throw Error(file.string() + " has lost its game data");
    if (gameData)
        RequireKnownVersion(*gameData, kGameDataVersion, file);
    return document;
}

} // namespace

std::string Seal(Text document)
{
    return WithChecksum(R"("Version":)" + std::to_string(kSealVersion) + R"(,"Content":)" + std::string(document) +
                        "}");
}

json::value Unseal(Text text, const fs::path& origin)
{
    if (!text.starts_with(kSealStart))
        return ParseBare(text, origin);
    if (text != WithChecksum(text.substr(text.find(',') + 1)))
        throw Error(origin.string() + " does not match its checksum");

    json::value sealed = ParseJson(text, origin.native());
    RequireKnownVersion(sealed, kSealVersion, origin);
    json::value& content = sealed.get_object()["Content"];
    if (!content.is_object())
        throw Error(origin.string() + " has no content");
    return std::move(content);
}

SaveFile::SaveFile(fs::path path)
    : m_path(std::move(path))
{}

std::string SaveFile::LastTeamIn(const fs::path& folder, Text butNot)
{
    std::pair last{fs::file_time_type::min(), std::string()};
    std::error_code noFolder;
    for (const fs::directory_entry& file : fs::directory_iterator(folder, noFolder)) {
        const std::string name = file.path().filename();
        const std::string id = name.substr(0, name.find('.'));
        const auto isSave = [&](Text ending) { return name == id + ".json" + std::string(ending); };
        if (id != butNot && std::ranges::any_of(kNewestFirst, isSave))
            last = std::max(last, {file.last_write_time(), id});
    }
    return last.second;
}

bool SaveFile::Exists() const
{
    return std::ranges::any_of(kNewestFirst, [&](Text ending) { return fs::exists(With(ending)); });
}

SaveFile::Found SaveFile::Read() const
{
    std::string faults;
    for (const Text ending : kNewestFirst) {
        try {
            return {ReadTeam(With(ending), m_path.stem().native()), With(ending)};
        } catch (const NewerVersion&) {
            throw;
        } catch (const Error& error) {
            faults.append("\n").append(error.what());
        }
    }
    throw Error("There is no sound copy of the save:" + faults);
}

void SaveFile::Write(Text team) const
{
    // A link and not a move, so that there is no moment without the save. One without its older copy is better than
    // none.
    std::error_code ignored;
    fs::remove(With(kOlder), ignored);
    fs::create_hard_link(m_path, With(kOlder), ignored);
    ReplaceFile(m_path, Seal(team));
}

void SaveFile::WriteSafeCopy(Text team) const
{
    Flush(m_path);
    // It would no longer be newer than the safe copy.
    fs::remove(With(kOlder));
    ReplaceFile(With(kSafe), Seal(team), Flushed::Yes);
}

fs::path SaveFile::Restore(Text team) const
{
    fs::path aside;
    if (fs::exists(m_path)) {
        for (int number = 1; aside.empty() || fs::exists(aside); ++number)
            aside = Damaged(number);
        fs::rename(m_path, aside);
    }
    // The copies stay as they are until there is a sound save again.
    ReplaceFile(m_path, Seal(team), Flushed::Yes);
    return aside;
}

void SaveFile::Erase() const
{
    // The last two are there if the game was killed while it wrote.
    for (const Text ending : {Text(), kOlder, kSafe, Text(".new"), Text(".safe.new")})
        fs::remove(With(ending));
    int number = 0;
    while (fs::exists(Damaged(number + 1)))
        ++number;
    // Downwards, so that whoever has to go on after a kill finds the rest.
    for (; number > 0; --number)
        fs::remove(Damaged(number));
}

fs::path SaveFile::Damaged(int number) const
{
    return With(".damaged-" + std::to_string(number));
}

fs::path SaveFile::With(Text ending) const
{
    return fs::path(m_path) += ending;
}

} // namespace kit

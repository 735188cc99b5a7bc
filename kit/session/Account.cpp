#include "kit/session/Account.h"

#include "kit/core/Random.h"
#include "kit/session/Files.h"

#include <algorithm>

namespace kit {
namespace {

namespace fs = std::filesystem;

constexpr Text kInstallationFile = "installation.json";
constexpr Text kTeamsFolder = "teams";
constexpr Text kHexDigits = "0123456789abcdef";
// Without the letters that look like digits, and those digits.
constexpr Text kCodeLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

bool IsTeamId(Text id)
{
    const auto isPlain = [](unsigned char letter) { return std::isalnum(letter) || letter == '-' || letter == '_'; };
    return !id.empty() && std::ranges::all_of(id, isPlain);
}

json::value NewTeam(Text id, int64_t now)
{
    return {{"_id", id}, {"PrivateCode", UnguessableText(kCodeLetters, 8)}, {"Created", now}, {"TotalRevenue", 0.0}};
}

json::value ParseTeam(Text text, const fs::path& file)
{
    json::value document = ParseDocument(text, file);
    const json::object& team = document.get_object();
    const json::value* id = team.if_contains("_id");
    if (!id || *id != json::value(file.stem().native()))
        throw Error(file.string() + " is not the save of this team");

    // Taken for a new player's, such a save would be written over.
    const json::value* gameData = team.if_contains("GameData");
    if (gameData ? !gameData->is_object() : team.contains("KitData"))
        throw Error(file.string() + " has lost its game data");
    return document;
}

} // namespace

Account::Account(fs::path folder, Clock& clock)
    : m_folder(std::move(folder))
    , m_clock(clock)
{}

std::string Account::InstallationId() const
{
    return Node("installation", ReadInstallation())["InstallationId"].Text("");
}

void Account::SetInstallationId(Text id)
{
    WriteInstallation("InstallationId", id);
}

std::string Account::EnsureInstallationId()
{
    if (InstallationId().empty())
        SetInstallationId(UnguessableText(kHexDigits, 32));
    return InstallationId();
}

std::string Account::RememberedTeam() const
{
    return Node("installation", ReadInstallation())["TeamId"].Text("");
}

void Account::RememberTeam(Text id)
{
    WriteInstallation("TeamId", id);
}

void Account::SelectTeam(Text id)
{
    if (id != m_teamId)
        CloseTeam();
    m_teamId = id;
}

void Account::OpenTeam(Text id)
{
    const fs::path file = FileOf(id);
    CloseTeam();

    std::optional<std::string> text = ReadFile(file);
    if (!text && fs::exists(OlderCopyOf(file)))
        throw Error(file.string() + " is missing, though its older copy is there");
    if (!text) {
        text = json::serialize(NewTeam(id, m_clock.Now()));
        ReplaceFile(file, *text);
    }

    Load(ParseTeam(*text, file), *text);
    m_clock.NeverBefore(m_team["KitData"]["SavedAt"].Int(0));
    m_teamId = id;
    m_isOpen = true;
}

std::string Account::CreateTeam()
{
    const std::string id = "local-" + UnguessableText(kHexDigits, 12);
    OpenTeam(id);
    RememberTeam(id);
    return id;
}

void Account::CloseTeam()
{
    m_isOpen = false;
    Load(nullptr, "null");
}

void Account::DeleteTeam()
{
    if (m_teamId.empty())
        return;

    // Forgotten first: after a kill in between, a new team starts, and not an empty one under the old id.
    const fs::path file = FileOf(m_teamId);
    if (RememberedTeam() == m_teamId)
        RememberTeam("");
    m_teamId.clear();
    m_isOpen = false;
    fs::remove(OlderCopyOf(file));
    fs::rename(file, fs::path(file) += ".deleted");
}

bool Account::HasTeam(Text id) const
{
    return IsTeamId(id) && fs::exists(FileOf(id));
}

std::string Account::FindTeamByCode(Text privateCode) const
{
    for (const fs::path& file : JsonFilesIn(m_folder / kTeamsFolder)) {
        try {
            const Node team("Team", ParseTeam(ReadFile(file).value_or(""), file));
            if (team["PrivateCode"].Text() == privateCode)
                return team["_id"].Text();
        } catch (const Error&) {
            // A damaged save must not keep the player from another team.
        }
    }
    return "";
}

SharedJson Account::Snapshot()
{
    if (!m_snapshot)
        m_snapshot = std::make_shared<const json::value>(m_document->root);
    return m_snapshot;
}

void Account::Commit()
{
    if (m_document->revision == m_savedRevision)
        return;
    if (!m_isOpen)
        throw Error("No team is open");

    if (m_team.Has("KitData"))
        m_team["KitData"]["SavedAt"].Set(m_clock.Now());
    std::string text = json::serialize(m_document->root);
    if (text != m_savedText)
        ReplaceFile(FileOf(m_teamId), text);
    m_savedText = std::move(text);
    m_savedRevision = m_document->revision;
    m_snapshot.reset();
}

void Account::RollBack()
{
    if (m_document->revision != m_savedRevision)
        Load(ParseJson(m_savedText, "The last save"), m_savedText);
}

void Account::Sync() const
{
    if (!m_isOpen)
        return;
    SyncFile(FileOf(m_teamId));
    if (fs::exists(m_folder / kInstallationFile))
        SyncFile(m_folder / kInstallationFile);
}

fs::path Account::FileOf(Text teamId) const
{
    if (!IsTeamId(teamId))
        throw Error(Quoted(teamId) + " is not a team id");
    return m_folder / kTeamsFolder / (std::string(teamId) + ".json");
}

json::value Account::ReadInstallation() const
{
    const fs::path file = m_folder / kInstallationFile;
    return ParseDocument(ReadFile(file).value_or("{}"), file);
}

void Account::WriteInstallation(Text key, Text value)
{
    json::value installation = ReadInstallation();
    installation.get_object()[key] = value;
    ReplaceFile(m_folder / kInstallationFile, json::serialize(installation));
}

void Account::Load(json::value document, std::string text)
{
    m_document->root = std::move(document);
    m_savedRevision = ++m_document->revision;
    m_savedText = std::move(text);
    m_snapshot.reset();
}

} // namespace kit

#include "kit/session/Account.h"

#include "kit/core/Random.h"

#include <algorithm>

namespace kit {
namespace {

namespace fs = std::filesystem;

constexpr Text kInstallationFile = "installation.json";
constexpr Text kTeamsFolder = "teams";
// The most play that a power cut can cost.
constexpr int64_t kSecondsBetweenSyncs = 180;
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

} // namespace

Account::Account(fs::path folder, Clock& clock, const Client& client)
    : m_folder(std::move(folder))
    , m_clock(clock)
    , m_client(client)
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
    const Node id = Node("installation", ReadInstallation())["TeamId"];
    return id.Exists() ? id.Text() : SaveFile::LastTeamIn(m_folder / kTeamsFolder, kOfflineTeam);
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
    const SaveFile save = SaveOf(id);
    CloseTeam();
    LockFolder();
    if (!save.Exists())
        save.Write(json::serialize(NewTeam(id, m_clock.Now())));

    Load(ReadOrRestore(save));
    m_teamId = id;
    m_isOpen = true;
    m_isSynced = false;
    ResumeClock();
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
    Load(nullptr);
}

void Account::OrderDeletion()
{
    WriteInstallation("DeletedTeamId", m_teamId);
}

void Account::DeleteTeam()
{
    if (m_teamId.empty())
        return;
    OrderDeletion();
    m_teamId.clear();
    m_isOpen = false;
    FinishDeletion();
}

void Account::FinishDeletion()
{
    const std::string id = Node("installation", ReadInstallation())["DeletedTeamId"].Text("");
    if (id.empty())
        return;
    // Forgotten first: after a kill in between, a new team starts, and not an empty one under the old id.
    if (RememberedTeam() == id)
        RememberTeam("");
    SaveOf(id).Erase();
    WriteInstallation("DeletedTeamId", "");
}

bool Account::HasTeam(Text id) const
{
    return IsTeamId(id) && SaveOf(id).Exists();
}

std::vector<Node> Account::SavedTeams() const
{
    std::vector<Node> teams;
    for (const fs::path& file : JsonFilesIn(m_folder / kTeamsFolder)) {
        try {
            teams.emplace_back("Team", SaveFile(file).Read().team);
        } catch (const Error&) {
            continue;
        }
    }
    return teams;
}

std::string Account::FindTeamByCode(Text privateCode) const
{
    for (const Node& team : SavedTeams())
        if (!privateCode.empty() && team["PrivateCode"].Text("") == privateCode)
            return team["_id"].Text();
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

    if (m_team.Has("KitData")) {
        const Clock::Reading reading = m_clock.Read();
        m_team["KitData"]["SavedAt"].Set(reading.time);
        m_team["KitData"]["SavedAtOnDevice"].Set(reading.onDevice);
    }
    std::string text = json::serialize(m_document->root);
    if (text != m_savedText) {
        SaveOf(m_teamId).Write(text);
        m_isSynced = false;
    }
    m_savedText = std::move(text);
    m_savedRevision = m_document->revision;
    m_snapshot.reset();
}

void Account::RollBack()
{
    if (m_document->revision != m_savedRevision)
        Load(ParseJson(m_savedText, "The last save"));
}

void Account::Sync()
{
    if (!m_isOpen || m_isSynced)
        return;
    // First, so that a full disk is not tried again in every frame.
    m_lastSync = m_clock.Now();
    SaveOf(m_teamId).WriteSafeCopy(m_savedText);
    if (fs::exists(m_folder / kInstallationFile))
        Flush(m_folder / kInstallationFile);
    Flush(m_folder);
    m_isSynced = true;
}

bool Account::IsSyncDue() const
{
    return m_isOpen && !m_isSynced && m_clock.Now() - m_lastSync >= kSecondsBetweenSyncs;
}

void Account::LockFolder()
{
    if (!m_lock.Take(m_folder))
        Stop("The game is already running on the saves in " + m_folder.string() +
             "\nClose that one, or name another folder with --data.");
}

void Account::Stop(const std::string& reason) const
{
    m_client.Log(QSDK_LOG_FOR_PLAYER, reason);
    throw BackendError(reason);
}

SaveFile Account::SaveOf(Text teamId) const
{
    if (!IsTeamId(teamId))
        throw Error(Quoted(teamId) + " is not a team id");
    return SaveFile(m_folder / kTeamsFolder / (std::string(teamId) + ".json"));
}

json::value Account::ReadOrRestore(const SaveFile& save) const
try {
    SaveFile::Found found = save.Read();
    if (found.origin == save.Path())
        return std::move(found.team);

    const fs::path aside = save.Restore(json::serialize(found.team));
    m_client.Log(QSDK_LOG_FOR_PLAYER,
                 "Your save was damaged or missing, so the game goes on from its newest sound copy.\n"
                 "The last few minutes of play may be lost.\nThe copy: " +
                     found.origin.string() + (aside.empty() ? "" : "\nThe damaged save: " + aside.string()));
    return std::move(found.team);
} catch (const std::exception& error) {
    Stop(error.what());
}

void Account::ResumeClock()
{
    const Edit kit = m_team["KitData"];
    if (!kit.Has("SavedAt"))
        return;
    const int64_t savedAt = kit["SavedAt"].Int();
    m_clock.Resume({savedAt, kit["SavedAtOnDevice"].Int(savedAt)});
    // The next start counts from here, even if this one saves nothing else.
    if (const Clock::Reading now = m_clock.Read(); now.time != now.onDevice) {
        kit["SavedAtOnDevice"].Set(now.onDevice);
        Commit();
    }
}

// A damaged one is as good as none: the team is found without it, and any id will do.
json::value Account::ReadInstallation() const
try {
    const fs::path file = m_folder / kInstallationFile;
    return Unseal(ReadFile(file).value_or("{}"), file);
} catch (const NewerVersion& error) {
    Stop(error.what());
} catch (const Error&) {
    return json::object();
}

void Account::WriteInstallation(Text key, Text value)
{
    LockFolder();
    json::value installation = ReadInstallation();
    json::value& member = installation.get_object()[key];
    if (std::exchange(member, json::value(value)) != json::value(value))
        ReplaceFile(m_folder / kInstallationFile, Seal(json::serialize(installation)));
}

void Account::Load(json::value document)
{
    m_savedText = json::serialize(document);
    m_document->root = std::move(document);
    m_savedRevision = ++m_document->revision;
    m_snapshot.reset();
}

} // namespace kit

#pragma once

#include "kit/core/Node.h"
#include "kit/session/Client.h"
#include "kit/session/Clock.h"
#include "kit/session/SaveFile.h"

namespace kit {

// It plays beside the player's real team, and must not take that one's place at the next start.
constexpr Text kOfflineTeam = "offline_team";

// The save folder: one file for the installation, a save for each team, and the document of the team that is open. Only
// one process at a time may open a team or write there.
class Account {
public:
    Account(std::filesystem::path folder, Clock&, const Client&);

    // The installation's values are "" until they are set.
    std::string InstallationId() const;
    void SetInstallationId(Text);
    // Makes one if there is none.
    std::string EnsureInstallationId();
    // The team that the next start opens. If the installation no longer tells, it is the one that was saved last.
    std::string RememberedTeam() const;
    void RememberTeam(Text id);

    const std::string& TeamId() const { return m_teamId; }
    // Closes the open team if it is another one.
    void SelectTeam(Text id);
    // Reads the team's save, or makes one if it never had any. A damaged one gives way to its newest sound copy.
    // Without any, and for a save of a newer version, it throws and leaves the files as they are. The player is told of
    // all three.
    void OpenTeam(Text id);
    std::string CreateTeam();
    void CloseTeam();
    // From now on the team is as good as deleted: if the game ends before it says so, the next start does it.
    void OrderDeletion();
    // Erases the save with all copies. The document can be read until the next team is opened.
    void DeleteTeam();
    void FinishDeletion();
    bool HasTeam(Text id) const;
    // As they were last saved. A damaged one is left out: it must not keep the player from another.
    std::vector<Node> SavedTeams() const;
    // "" for an unknown code.
    std::string FindTeamByCode(Text privateCode) const;

    bool IsOpen() const { return m_isOpen; }
    Edit Team() const { return m_team; }
    // The document as it is now, for as long as anyone holds it.
    SharedJson Snapshot();

    // Neither costs anything while the document is unchanged.
    void Commit();
    void RollBack();
    // Renews the copy that outlasts a power cut, unless that is up to date.
    void Sync();
    bool IsSyncDue() const;

private:
    void LockFolder();
    [[noreturn]] void Stop(const std::string& reason) const;
    SaveFile SaveOf(Text teamId) const;
    json::value ReadOrRestore(const SaveFile&) const;
    void ResumeClock();
    json::value ReadInstallation() const;
    void WriteInstallation(Text key, Text value);
    void Load(json::value document);

    std::filesystem::path m_folder;
    FolderLock m_lock;
    Clock& m_clock;
    const Client& m_client;
    std::string m_teamId;
    bool m_isOpen = false;

    std::shared_ptr<Document> m_document = std::make_shared<Document>("Team");
    Edit m_team{m_document};
    // Undoing reads this text again, so a command that succeeds pays for no copy.
    std::string m_savedText = "null";
    uint64_t m_savedRevision = 0;
    SharedJson m_snapshot;
    bool m_isSynced = true;
    int64_t m_lastSync = 0;
};

} // namespace kit

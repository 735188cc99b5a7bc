#pragma once

#include "kit/core/Node.h"
#include "kit/session/Clock.h"

#include <filesystem>

namespace kit {

// The save folder: one file for the installation, one for each team, and the document of the team that is open.
class Account {
public:
    Account(std::filesystem::path folder, Clock&);

    // The installation's two values are "" until they are set.
    std::string InstallationId() const;
    void SetInstallationId(Text);
    // Makes one if there is none.
    std::string EnsureInstallationId();
    // The team that the next start opens.
    std::string RememberedTeam() const;
    void RememberTeam(Text id);

    const std::string& TeamId() const { return m_teamId; }
    // Closes the open team if it is another one.
    void SelectTeam(Text id);
    // Reads the team's save, or makes one if it never had any. Throws for a damaged one, and leaves it as it is.
    void OpenTeam(Text id);
    std::string CreateTeam();
    void CloseTeam();
    // Puts the save aside under another name. The document can be read until the next team is opened.
    void DeleteTeam();
    bool HasTeam(Text id) const;
    // "" for an unknown code.
    std::string FindTeamByCode(Text privateCode) const;

    bool IsOpen() const { return m_isOpen; }
    Edit Team() const { return m_team; }
    // The document as it is now, for as long as anyone holds it.
    SharedJson Snapshot();

    // Neither costs anything while the document is unchanged.
    void Commit();
    void RollBack();
    void Sync() const;

private:
    std::filesystem::path FileOf(Text teamId) const;
    json::value ReadInstallation() const;
    void WriteInstallation(Text key, Text value);
    void Load(json::value document, std::string text);

    std::filesystem::path m_folder;
    Clock& m_clock;
    std::string m_teamId;
    bool m_isOpen = false;

    std::shared_ptr<Document> m_document = std::make_shared<Document>("Team");
    Edit m_team{m_document};
    // Undoing reads this text again, so a command that succeeds pays for no copy.
    std::string m_savedText = "null";
    uint64_t m_savedRevision = 0;
    SharedJson m_snapshot;
};

} // namespace kit

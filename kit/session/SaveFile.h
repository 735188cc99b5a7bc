#pragma once

#include "kit/session/Files.h"

namespace kit {

// Such a save is no damage, and nothing may take its place.
struct NewerVersion : Error {
    using Error::Error;
};

// {"Checksum": of all the text after this member, "Version": 1, "Content": the document}. Later versions must begin the
// same way, or this one would take their saves for damaged.
std::string Seal(Text document);
// Throws for damage, or NewerVersion. A bare document is taken as it is: saves once had no seal, and a save that is
// edited by hand drops it.
json::value Unseal(Text, const std::filesystem::path& origin);

// A team's save and its two copies, from the newest to the oldest:
//
//     <id>.json        replaced by every command
//     <id>.json.old    what that was before
//     <id>.json.safe   the last one that was flushed, which no command replaces
class SaveFile {
public:
    struct Found {
        json::value team;
        std::filesystem::path origin;
    };

    explicit SaveFile(std::filesystem::path);
    // The team of the folder that was saved last, or "".
    static std::string LastTeamIn(const std::filesystem::path& folder, Text butNot);

    const std::filesystem::path& Path() const { return m_path; }
    bool Exists() const;
    // The newest that is sound. If none is, the error names each with its fault. Changes nothing.
    Found Read() const;

    void Write(Text team) const;
    // Makes what was written last outlast a power cut.
    void WriteSafeCopy(Text team) const;
    // Takes the place of a damaged save. Answers where that is kept, or nothing if it was missing.
    std::filesystem::path Restore(Text team) const;
    // With all copies, the damaged ones included. What the player has put beside them stays.
    void Erase() const;

private:
    std::filesystem::path Damaged(int number) const;
    std::filesystem::path With(Text ending) const;

    std::filesystem::path m_path;
};

} // namespace kit

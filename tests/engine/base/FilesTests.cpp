/*
 * Checks file access below a TemporaryFolder that each test creates for itself, including what is
 * left on disk after a failure. The interrupted writes run in child processes through EXPECT_EXIT,
 * while the parent inspects the result. DeleteFolder takes a second path, the boundary that a
 * deletion must not leave.
 */
#include "engine/base/Files.h"
#include "engine/base/TemporaryFolder.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(Files, AWriteMakesItsFoldersAndReplacesTheWholeFile)
{
    const TemporaryFolder folder;
    const Files::Path path = folder / "a/b/save";
    const Bytes large(200'000, 0);
    Files::WriteBytes(path, large);
    EXPECT_EQ(Files::ReadBytes(path), large);
    // The short text must leave nothing of the 200,000 bytes, and ReadText drops the byte order
    // mark. The listing then shows that no helper file stays beside the target.
    Files::WriteText(path, "\xEF\xBB\xBFnew");
    EXPECT_EQ(Files::ReadText(path), "new");
    EXPECT_THAT(Files::List(folder / "a/b"), ElementsAre(path));
    EXPECT_NEAR(Files::LastWriteTime(path).UnixSeconds(), std::time(nullptr), 60);

    Files::Delete(path);
    Files::Delete(path);
    EXPECT_FALSE(Files::Exists(path));
}

TEST(Files, AWriteThatFailsOrIsKilledHalfWayLeavesTheOldContent)
{
    const TemporaryFolder folder;
    const Files::Path path = folder / "save";
    Files::WriteText(path, "old");
    // Has to run in a child process, or the lowered limit would stay in force for later tests.
    // Writing 2000 bytes against a limit of 1000 raises SIGXFSZ: if it is ignored, the write fails
    // and leads to exit code 3; otherwise the handler kills the process in mid-write.
    const auto writeBeyondTheLimit = [&](sighandler_t onLimit) {
        const rlimit limit{1000, 1000};
        setrlimit(RLIMIT_FSIZE, &limit);
        std::signal(SIGXFSZ, onLimit);
        try {
            Files::WriteText(path, std::string(2000, 'x'));
        } catch (const FileError&) {
            std::_Exit(3);
        }
    };

    EXPECT_EXIT(writeBeyondTheLimit(SIG_IGN), testing::ExitedWithCode(3), "");
    EXPECT_THAT(Files::List(folder.Path()), ElementsAre(path));
    EXPECT_EXIT(writeBeyondTheLimit([](int) { std::raise(SIGKILL); }), testing::KilledBySignal(SIGKILL), "");
    // After the kill only the content is checked, since a killed process cannot clean up.
    EXPECT_EQ(Files::ReadText(path), "old");
}

TEST(Files, ErrorsNameThePath)
{
    const TemporaryFolder folder;
    const auto namesThePath = ThrowsMessage<FileError>(HasSubstr(folder.Path().string()));
    EXPECT_THAT([&] { Files::ReadText(folder / "missing"); }, namesThePath);
    EXPECT_THAT([&] { Files::LastWriteTime(folder / "missing"); }, namesThePath);
    EXPECT_THAT([&] { Files::ReadBytes(folder.Path()); }, namesThePath);
    EXPECT_THAT([&] { Files::WriteText(folder.Path(), "text"); }, namesThePath);
    EXPECT_THAT([&] { Files::Delete(folder.Path()); }, namesThePath);
    EXPECT_THAT(Files::List(folder / "missing"), testing::IsEmpty());
}

TEST(Files, DeletingAFolderNeverReachesOutsideTheGivenOne)
{
    const TemporaryFolder folder;
    Files::WriteText(folder / "game/cache/file", "");
    Files::WriteText(folder / "game2/photos/file", "");
    std::filesystem::create_directory_symlink(folder / "game2", folder / "game/link");

    // game2 starts with the same letters as game, so comparing plain text would accept it. Others
    // leave through .. or a symbolic link, and the empty one is the parent of the boundary.
    for (const char* outside : {"", "game2", "game/../game2", "game/missing/../../game2", "game/link/photos"})
        EXPECT_THROW(Files::DeleteFolder(folder / outside, folder / "game"), FileError) << outside;
    EXPECT_THROW(Files::DeleteFolder(folder / "game2", ""), FileError);
    Files::DeleteFolder(folder / "game/cache", folder / "game/");
    EXPECT_FALSE(Files::FolderExists(folder / "game/cache"));
    // The boundary itself may be deleted. The link inside it goes, but its target stays.
    Files::DeleteFolder(folder / "game", folder / "game");
    EXPECT_FALSE(Files::FolderExists(folder / "game"));
    EXPECT_TRUE(Files::Exists(folder / "game2/photos/file"));
}

} // namespace
} // namespace engine

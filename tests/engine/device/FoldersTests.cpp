#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Folders, DeleteRefusesAllButTheWritableFolders)
{
    Stage stage;
    stage.WriteContent("keep/me.txt", "");
    const Files::Path cache = Folders::Cache();
    std::filesystem::create_directory_symlink(Folders::Packaged(), cache / "link");

    for (const Files::Path& outside : {Files::Path(), Folders::Packaged(), cache / "..", cache / "../../content/keep",
                                       cache / "link/keep", Files::Path(cache.string() + "2")})
        EXPECT_THROW(Folders::Delete(outside), FileError) << outside;

    Files::WriteText(Folders::Persistent() / "a/b.txt", "");
    Folders::Delete(Folders::Persistent() / "a");
    Folders::Delete(cache);
    EXPECT_FALSE(Files::FolderExists(cache));
    EXPECT_TRUE(Files::FolderExists(Folders::Cache()));
    EXPECT_TRUE(Files::List(Folders::Persistent()).empty());
    EXPECT_TRUE(Files::Exists(Folders::Packaged() / "keep/me.txt"));
}

} // namespace
} // namespace engine

/*
 * Reads texts by a name in the streaming folder or by a file address, and keeps a failed read
 * apart from an empty file.
 */
#include "client/common/FileUtil.h"
#include "engine/device/Folders.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace {

TEST(FileUtil, AFailedReadIsNoneAndAnEmptyFileIsNot)
{
    Stage stage;
    stage.WriteContent("empty.txt", "");
    stage.WriteContent("../streaming/news/today.txt", "Play ball");
    // LoadText is given a full address here, while the streaming variant takes a path relative to
    // its own folder.
    const std::string address = "file://" + Folders::Packaged().string();

    EXPECT_EQ(FileUtil::LoadStreamingAssetsText("news/today.txt"), "Play ball");
    EXPECT_EQ(FileUtil::LoadStreamingAssetsText("missing.txt"), std::nullopt);
    EXPECT_EQ(FileUtil::LoadText(address + "/empty.txt"), "");
    EXPECT_EQ(FileUtil::LoadText(address + "/missing.txt"), std::nullopt);
}

} // namespace

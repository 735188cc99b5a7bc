#include "engine/base/Files.h"
#include "engine/device/FileRequest.h"
#include "engine/device/Folders.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(FileRequest, RequestsAreServedInOrderAndAnsweredInTheNextFrame)
{
    Stage stage;
    const Files::Path path = Folders::Persistent() / "saves/state.json";
    const FileRequest tooEarly = FileRequest::Read(path);
    FileRequest::Write(path, "old");
    const FileRequest write = FileRequest::Write(path, "\xEF\xBB\xBFnew");
    const FileRequest read = FileRequest::Read(path);
    const FileRequest belowAFile = FileRequest::Write(path / "child", "");
    EXPECT_FALSE(tooEarly.IsDone());

    stage.Frame();
    EXPECT_TRUE(write.Succeeded());
    EXPECT_EQ(read.Text(), "new");
    for (const FileRequest& failed : {tooEarly, belowAFile}) {
        EXPECT_TRUE(failed.IsDone());
        EXPECT_FALSE(failed.Succeeded());
        EXPECT_THAT(failed.ErrorText(), testing::HasSubstr("state.json"));
    }
}

TEST(FileRequest, WritesThatAreOpenAtTheEndAreCarriedOut)
{
    Stage stage;
    const Files::Path path = Folders::Persistent() / "count";
    for (int i = 1; i <= 20; ++i)
        FileRequest::Write(path, std::to_string(i));
    stage.Restart();
    EXPECT_EQ(Files::ReadText(path), "20");
}

} // namespace
} // namespace engine

#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "engine/device/Preferences.h"
#include "tests/support/Soak.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

Files::Path StoreFile()
{
    return Folders::EngineFile("preferences.json");
}

TEST(Preferences, EveryKindSurvivesARestart)
{
    Stage stage;
    Preferences::SetInt("int", -7);
    Preferences::SetInt("ticks", INT64_MAX);
    Preferences::SetBool("bool", true);
    Preferences::SetFloat("tenth", 0.1f);
    Preferences::SetFloat("whole", 3);
    Preferences::SetText("text", "\"é\"\n");
    Preferences::SetText("broken", "a\xFF");
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    stage.Restart();

    EXPECT_EQ(Preferences::GetInt("int"), -7);
    EXPECT_EQ(Preferences::GetInt64("ticks"), INT64_MAX);
    EXPECT_TRUE(Preferences::GetBool("bool"));
    EXPECT_EQ(Preferences::GetFloat("tenth"), 0.1f);
    EXPECT_EQ(Preferences::GetFloat("whole"), 3);
    EXPECT_EQ(Preferences::GetText("text"), "\"é\"\n");
    EXPECT_EQ(Preferences::GetText("broken"), "a\uFFFD");
    EXPECT_FALSE(Preferences::Has("gone"));
}

TEST(Preferences, FallbacksStandInAndAreNotStored)
{
    Stage stage;
    Preferences::SetInt("two", 2);
    Preferences::SetInt("huge", int64_t{1} << 40);

    EXPECT_TRUE(Preferences::GetBool("absent", true));
    EXPECT_FALSE(Preferences::GetBool("two", true));
    EXPECT_EQ(Preferences::GetInt("huge", 5), 5);
    EXPECT_EQ(Preferences::GetText("two", "none"), "none");
    EXPECT_EQ(Preferences::GetFloat("absent", 0.5f), 0.5f);
    EXPECT_FALSE(Preferences::Has("absent"));
}

TEST(Preferences, ADamagedFileIsSetAsideOnce)
{
    for (const char* damaged : {"{\"Music\": 1", "[]"}) {
        Stage stage;
        Files::WriteText(StoreFile(), damaged);
        EXPECT_FALSE(Preferences::Has("Music"));
        stage.Restart();
        EXPECT_FALSE(Preferences::Has("Music"));
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("preferences.json.damaged")));
        EXPECT_EQ(Files::ReadText(StoreFile().string() + ".damaged"), damaged);
    }
}

TEST(Preferences, AFailedSaveIsReportedAndTriedAgain)
{
    Stage stage;
    Files::CreateFolder(StoreFile());
    Preferences::SetInt("level", 3);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("preferences.json")));
    EXPECT_EQ(Preferences::GetInt("level"), 3);

    std::filesystem::remove(StoreFile());
    Preferences::SetInt("level", 3);
    stage.Restart();
    EXPECT_EQ(Preferences::GetInt("level"), 3);
}

TEST(PreferencesSoak, AProcessKilledWhileWritingLeavesTheOldOrTheNewValue)
{
    Stage stage;
    const std::string values[] = {std::string(200'000, 'a'), std::string(200'000, 'b')};
    Preferences::SetText("key", values[0]);

    for (int round = 0; round < SoakCount(8); ++round) {
        const pid_t writer = fork();
        ASSERT_GE(writer, 0);
        for (int i = 0; writer == 0; ++i)
            Preferences::SetText("key", values[i % 2]);
        usleep((round % 8 + 1) * 7'000);
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);

        stage.Restart();
        const std::string value = Preferences::GetText("key");
        ASSERT_TRUE(value == values[0] || value == values[1]);
    }
}

} // namespace
} // namespace engine

/*
 * Checks which source a setting comes from: the tuning of this run, then the values stored by the
 * last run, then the defaults. Sample reads three settings, ApplyTuning overrides them, and
 * Stage::Restart starts a new run on the same disk.
 */
#include "client/rules/core/tuning/GameTuningData.h"
#include "client/session/GameSettings.h"
#include "engine/base/Files.h"
#include "engine/data/Json.h"
#include "engine/device/Folders.h"
#include "engine/device/Preferences.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;

constexpr const char* kHeartbeatKey = "Settings_PvpClientConfig_HeartbeatTimeout";

// The seconds before a reboot, the heartbeat's timeout and the swing limit.
std::tuple<float, double, int> Sample()
{
    const GameSettings::SettingsFields& settings = GameSettings::Settings();
    return {settings.MaximumAllowedSecondsBeforeReboot(), settings.PvpClientConfig().HeartbeatTimeout.TotalSeconds(),
            settings.PvpClientConfig().AttackerSwingLimit};
}

void ApplyTuning()
{
    GameServer::GameTuningData game{.MaximumAllowedSecondsBeforeReboot = 300, .PvpClientConfig = GameServer::kNew};
    // A float holds 2.5 exactly, so the comparisons with a double further down are exact.
    game.PvpClientConfig->HeartbeatTimeout = 2.5f;
    game.PvpClientConfig->AttackerSwingLimit = 8;
    GameSettings::OverrideSettings(game);
}

TEST(GameSettings, TheTuningComesBeforeTheLastRunAndThatBeforeTheDefaults)
{
    Stage stage;
    EXPECT_THAT(Sample(), FieldsAre(180, 20, 5));
    Preferences::SetFloat(kHeartbeatKey, 9);
    // The settings were already read in this run, so a value written straight into the preferences
    // shows only after the restart.
    EXPECT_THAT(Sample(), FieldsAre(180, 20, 5));

    stage.Restart();
    // Only the heartbeat was stored; the other two still come from the defaults.
    EXPECT_THAT(Sample(), FieldsAre(180, 9, 5));
    ApplyTuning();
    EXPECT_THAT(Sample(), FieldsAre(300, 2.5, 8));

    stage.Restart();
    // No tuning was applied in this run: these are the values that the last override stored.
    EXPECT_THAT(Sample(), FieldsAre(300, 2.5, 8));
}

TEST(GameSettings, TheyAreOnDiskAtOnceAndADamagedFileGivesTheDefaults)
{
    Stage stage;
    ApplyTuning();
    const Files::Path file = Folders::EngineFile("preferences.json");
    const std::string saved = Files::ReadText(file);
    EXPECT_EQ(Json::Parse(saved).At(kHeartbeatKey).AsNumber(), 2.5);
    EXPECT_THAT(Json::Parse(saved).Members(), SizeIs(12));

    // Half of the file cannot be parsed, so all values fall back to the defaults, and the error
    // names the file with .damaged added.
    Files::WriteText(file, saved.substr(0, saved.size() / 2));
    stage.Restart();
    EXPECT_THAT(Sample(), FieldsAre(180, 20, 5));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("preferences.json.damaged")));
}

} // namespace

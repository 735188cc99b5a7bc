/*
 * Plays vibrations on a local vibrator that records them, and compares the record with the
 * expected effects. The abilities given to the vibrator stand for modern, old and motorless
 * devices or for none at all. Haptic feedback depends on a switch and on these abilities, while
 * the direct calls adapt to an old system by leaving amplitudes out.
 */
#include "client/common/haptics/AndroidVibration.h"
#include "client/common/haptics/HapticPlugin.h"
#include "engine/base/Enum.h"
#include "platform/vibrator/LocalVibrator.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace Haptic {
namespace {

using platform::LocalVibrator;
using Effects = std::vector<LocalVibrator::Effect>;
using OneShot = LocalVibrator::OneShot;
using Waveform = LocalVibrator::Waveform;

constexpr LocalVibrator::Abilities kModern{.apiLevel = 26, .hasMotor = true, .defaultAmplitude = 77};
constexpr LocalVibrator::Abilities kOld{.apiLevel = 25, .hasMotor = true};

// The installed vibrator is owned elsewhere; the reference is good until the next Install replaces
// it.
const LocalVibrator& Install(std::optional<LocalVibrator::Abilities> abilities)
{
    LocalVibrator::Install(std::make_unique<LocalVibrator>(abilities));
    return static_cast<LocalVibrator&>(LocalVibrator::Current());
}

TEST(Haptics, ImpactsAndTheErrorVibrateWhileTheSwitchIsOn)
{
    Stage stage;
    const LocalVibrator& vibrator = Install(kModern);
    HapticPlugin::Generate(FeedBackType::ImpactHeavy);
    // While the switch is off not even the preparation takes place, as it would be logged.
    EXPECT_TRUE(stage.LogEntries().empty());

    VibrationSettings::IsEnabled = true;
    for (const FeedBackType type : EnumValues<FeedBackType>())
        HapticPlugin::Generate(type);
    VibrationSettings::IsEnabled = false;
    HapticPlugin::Generate(FeedBackType::ImpactHeavy);

    // All feedback types were generated, but only the three impacts and the error have an effect.
    // The heavy impact after switching off adds none.
    EXPECT_EQ(vibrator.Played(),
              (Effects{OneShot{50, 51}, OneShot{50, 128}, OneShot{50, 255}, Waveform{{0, 50, 25, 50}, {}, -1}}));
    // The preparation is logged once, not for each feedback.
    EXPECT_EQ(stage.LogEntries().size(), 2u);
}

TEST(Haptics, OtherDevicesStaySilent)
{
    // Each case fails for another reason: no vibrator, an API level of 25 where 26 is needed, and
    // a device without a motor. The last log line tells which.
    const std::pair<std::optional<LocalVibrator::Abilities>, std::string> cases[] = {
        {std::nullopt, "Initialise platform=Linux"},
        {kOld, "Use modern API:False, Supports vibration:True"},
        {LocalVibrator::Abilities{.apiLevel = 30}, "Use modern API:True, Supports vibration:False"},
    };
    for (const auto& [abilities, lastLine] : cases) {
        Stage stage;
        const LocalVibrator& vibrator = Install(abilities);
        VibrationSettings::IsEnabled = true;
        HapticPlugin::Generate(FeedBackType::ImpactLight);
        EXPECT_EQ(vibrator.Played(), Effects{});
        EXPECT_THAT(stage.LogEntries().back().text, testing::HasSubstr(lastLine));
    }
}

TEST(Haptics, ImmediateVibrationsLoseTheirAmplitudesOnAnOldSystem)
{
    // Without a given amplitude the modern device uses its default of 77. The old one plays the
    // same timings and the same repeat index without amplitudes.
    const std::pair<std::optional<LocalVibrator::Abilities>, Effects> cases[] = {
        {kModern, {OneShot{20, 77}, Waveform{{5, 10}, {0, 200}, 1}}},
        {kOld, {OneShot{20}, Waveform{{5, 10}, {}, 1}}},
        {std::nullopt, {}},
    };
    for (const auto& [abilities, expected] : cases) {
        Stage stage;
        const LocalVibrator& vibrator = Install(abilities);
        AndroidVibration::CreateOneShot(20);
        AndroidVibration::CreateWaveform({5, 10}, {0, 200}, 1);
        AndroidVibration::Cancel();
        EXPECT_EQ(vibrator.Played(), expected);
        // With no vibrator there is nothing to cancel, and the call must pass quietly.
        EXPECT_EQ(vibrator.Cancellations(), abilities ? 1 : 0);
    }
}

} // namespace
} // namespace Haptic

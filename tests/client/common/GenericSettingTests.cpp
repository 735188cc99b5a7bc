/*
 * Checks settings that read the preferences once, keep the value and tell listeners about changes.
 */
#include "client/common/GenericSetting.h"
#include "engine/device/Preferences.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <cmath>

namespace {

TEST(GenericSetting, LooksAtTheStoreOnceInARunAndNeverWritesItsDefault)
{
    Stage stage;
    const BoolSetting music("Music", true);
    EXPECT_TRUE(music.IsEnabled());
    EXPECT_FALSE(Preferences::Has("Music"));

    // Written behind the setting's back, so it goes unnoticed until the restart. Then the stored 2
    // is read, which does not count as enabled.
    Preferences::SetInt("Music", 2);
    EXPECT_TRUE(music.IsEnabled());
    stage.Restart();
    EXPECT_FALSE(music.IsEnabled());
}

TEST(GenericSetting, TellsOfTheFirstWriteAndOfEveryChange)
{
    Stage stage;
    FloatSetting volume("Volume", 1);
    std::vector<float> told;
    volume.onValueChanged.Add([&](float value) { told.push_back(value); });
    // The first 1 equals the default but is still told. The second 1 and the second NAN are no
    // changes, although NAN never equals itself.
    for (const float value : {1.0f, 1.0f, NAN, NAN, 0.5f})
        volume.Set(value);
    EXPECT_THAT(told, testing::ElementsAre(1, testing::IsNan(), 0.5f));
    EXPECT_EQ(Preferences::GetFloat("Volume"), 0.5f);
}

} // namespace

#include "engine/base/Error.h"
#include "engine/device/Screen.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(Screen, TellsOfEachRealChangeOfSize)
{
    Stage stage;
    std::vector<Vector2> sizes;
    Screen::OnSizeChanged().Add([&] { sizes.push_back(Screen::Size()); });

    Screen::SetResolution(1080, 1920);
    Screen::SetOrientation(ScreenOrientation::PortraitUpsideDown);
    Screen::SetOrientation(ScreenOrientation::LandscapeRight);
    Screen::SetOrientation(ScreenOrientation::LandscapeLeft);
    Screen::SetResolution(1280, 720);
    EXPECT_THROW(Screen::SetResolution(0, 720), ArgumentError);
    EXPECT_THAT(sizes, testing::ElementsAre(Vector2{1920, 1080}, Vector2{1280, 720}));
}

TEST(Screen, TheSafeAreaNeverOutlastsItsResolution)
{
    Stage stage;
    const Rect belowTheNotch{{0, 0}, {1080, 1800}};
    Screen::SetSafeArea(belowTheNotch);
    EXPECT_EQ(Screen::SafeArea(), belowTheNotch);
    Screen::SetResolution(720, 1280);
    EXPECT_EQ(Screen::SafeArea(), (Rect{{0, 0}, {720, 1280}}));
}

} // namespace
} // namespace engine

#include "engine/assets/Theme.h"
#include "engine/controls/Button.h"
#include "engine/controls/EventSystem.h"
#include "engine/core/Clock.h"
#include "engine/device/InputScript.h"
#include "engine/display/Display.h"
#include "engine/text/Text.h"
#include "engine/ui/Box.h"
#include "engine/ui/Image.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

struct PiecesTest : Test {
    Stage stage{Stage::Content::Shipped};
};

TEST_F(PiecesTest, NoTextOfTheSamplesSpillsOrHasToShrink)
{
    for (const std::string sample : {"PieceSheet", "SamplePopup"}) {
        const Ref<SceneObject> screen = OpenCanvas(R"({"template": ")" + sample + R"("})");
        stage.Frame();
        const std::vector<Ref<Text>> texts = screen->GetComponentsInChildren<Text>();
        EXPECT_GT(texts.size(), 30);
        for (const Ref<Text>& text : texts)
            EXPECT_TRUE(!text->Overflows() && text->ShownFontSize() == text->FontSize()) << text->GetText();
        screen->DestroyNow();
    }
}

TEST_F(PiecesTest, ADialogGrowsInAPausedGameAndKeepsTapsFromWhatLiesUnderIt)
{
    Clock::SetTimeScale(0);
    stage.Add<EventSystem>();
    OpenCanvas(R"({"name": "Under", "template": "Button", "at": "BottomLeft"}, {"template": "Dialog"})");
    std::string taps;
    for (const std::string name : {"Under", "okButton", "closeButton"})
        At<Button>(name)->onClick.Add([&taps, name] { taps += name + " "; });

    std::vector<float> scales;
    for (int frame = 0; frame < 20; ++frame, stage.Frame())
        scales.push_back(At<Transform>("panel")->LocalScale().x);
    EXPECT_FLOAT_EQ(scales.front(), 0.8f);
    EXPECT_THAT(scales, Contains(Gt(1)));
    EXPECT_EQ(scales.back(), 1);

    InputScript().Tap(Vector2{50, 50}).Tap("okButton").Tap("closeButton").Play();
    ASSERT_TRUE(stage.RunUntil([] { return !InputScript::IsPlaying(); }));
    EXPECT_EQ(taps, "okButton closeButton ");
}

TEST_F(PiecesTest, APieceOfSeveralGraphicsIsSetInOnePlace)
{
    OpenCanvas(R"({"template": "Ribbon"}, {"template": "PageButton", "#selected": {"active": true}})");
    At<Box>("Ribbon")->SetColor(Theme::ColorOf("@pink"));
    At<Text>("PageButton/label")->SetText("Clubs");
    At<Image>("PageButton/icon")->SetSprite(At<Image>("Ribbon/leftTail/fill")->GetSprite());
    stage.Frame();

    EXPECT_EQ(At<Box>("Ribbon/band")->GetColor(), Theme::ColorOf("@pink"));
    EXPECT_EQ(At<Image>("Ribbon/leftTail/fill")->GetColor(), At<Box>("Ribbon/band")->LipColor());
    const Ref<SceneObject> selected = Scenes::FindObject("selected");
    EXPECT_EQ(selected->GetComponentInChildren<Text>()->GetText(), "Clubs");
    EXPECT_EQ(selected->GetComponentInChildren<Image>()->GetSprite(), At<Image>("PageButton/icon")->GetSprite());
}

TEST_F(PiecesTest, ADialogOverABusyScreenTakesFewDrawCalls)
{
    OpenCanvas(R"({"template": "SamplePopup"})");
    stage.Run(1);
    EXPECT_LE(Display::Measure(540, 960).drawCalls, 20);
}

} // namespace
} // namespace engine

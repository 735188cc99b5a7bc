#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/controls/EventSystem.h"
#include "engine/core/Clock.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

struct OnlookerTest : Test {
    OnlookerTest() { stage.Add<EventSystem>(); }

    static std::string ButtonSaying(const std::string& name, const std::string& text, const std::string& more = "")
    {
        return R"({"name": ")" + name + R"(", "size": [300, 100], "Graphic": {}, "Button": {}, )" + more +
               R"("children": [{"name": "Label", "at": "Fill", "Text": ")" + text + R"("}]})";
    }

    void NoteTapsOf(const std::string& name)
    {
        At<Button>(name)->onClick.Add([this, name] { taps.push_back(name); });
    }

    Stage stage{Stage::Content::Shipped};
    std::vector<std::string> taps;
};

TEST_F(OnlookerTest, ReadsWholeWordsWithoutCaseOrMarkup)
{
    OpenCanvas(R"({"name": "A", "size": [900, 200], "Text": "<color=red>Victory!</color><br>You win 1,250 coins."})");
    stage.Frame();

    for (const char* words : {"Victory!", "VICTORY", "victory! you", "1,250", "<size=9>coins</size>"})
        EXPECT_TRUE(stage.Sees(words)) << words;
    for (const char* words : {"Victor", "250", "1", "red", "coin"})
        EXPECT_FALSE(stage.Sees(words)) << words;
}

TEST_F(OnlookerTest, DoesNotReadWhatNobodyCouldSee)
{
    OpenCanvas(R"(
        {"name": "A", "size": [200, 80], "Text": "faded", "CanvasGroup": {"alpha": 0}},
        {"name": "B", "size": [200, 80], "Text": "outside", "offset": [2000, 0]},
        {"name": "C", "size": [200, 80], "RectClip": {}, "children": [
            {"name": "Row", "size": [200, 80], "offset": [0, -300], "Text": "scrolled"}]},
        {"name": "D", "size": [200, 80], "offset": [0, 400], "Text": "behind"},
        {"name": "Panel", "size": [300, 200], "offset": [0, 400], "Box": {}},
        {"name": "E", "size": [200, 80], "offset": [0, -600], "Text": "dimmed"},
        {"name": "Dimmer", "at": "Fill", "Graphic": "#00000080"})");
    stage.Frame();

    EXPECT_THAT(Onlooker().Texts(), ElementsAre(Field(&Onlooker::SeenText::text, "dimmed")));
}

TEST_F(OnlookerTest, ATapWaitsUntilItsControlIsFreeAndUsable)
{
    OpenCanvas(ButtonSaying("Other", "Play again", R"("offset": [0, 300], )") + "," + ButtonSaying("Start", "Play"));
    const Ref<SceneObject> popup = OpenCanvas(R"({"name": "Dimmer", "at": "Fill", "TouchArea": {}, "Button": {}})");
    for (const char* name : {"Other", "Start", "Dimmer"})
        NoteTapsOf(name);

    InputScript::FromJson(R"([{"tapText": "PLAY"}, {"tapText": "#Canvas/Other"}])").Play();
    stage.Run(1);
    At<Button>("Start")->SetInteractable(false);
    popup->Destroy();
    stage.Run(1);
    EXPECT_THAT(taps, IsEmpty());

    At<Button>("Start")->SetInteractable(true);
    stage.Run(1);
    EXPECT_THAT(taps, ElementsAre("Start", "Other"));
}

TEST_F(OnlookerTest, AStepThatWaitsInVainDescribesTheScreenAndEndsTheScript)
{
    OpenCanvas(ButtonSaying("Start", "Play"));
    NoteTapsOf("Start");

    internal::CaptureStdout();
    InputScript::FromJson(R"([{"untilText": "Victory!"}, {"tapText": "Play"}])").Play();
    ASSERT_TRUE(stage.RunUntil(InputScript::HasFailed, 61));
    EXPECT_GE(Clock::RealTime(), 60);
    stage.Run(1);

    EXPECT_THAT(taps, IsEmpty());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("'Victory!'")));
    EXPECT_THAT(internal::GetCapturedStdout(), AllOf(HasSubstr("text \"Play\"  Canvas/Start/Label  (540, 960)"),
                                                     HasSubstr("control  Canvas/Start  (540, 960)")));
}

TEST_F(OnlookerTest, AStoryScrollsToWhatItLooksForAndEndsAtItsOwnLine)
{
    OpenCanvas(R"({"name": "List", "at": "Fill", "TouchArea": {}, "RectClip": {}, "ScrollView": {}, "children": [
        {"id": "content", "at": "TopAcross", "size": 6000, "children": [)" +
               ButtonSaying("Far", "Claim", R"("offset": [0, -1500], )") + "]}]}");
    NoteTapsOf("Far");
    stage.Frame();
    ASSERT_FALSE(stage.CanTap("Claim"));

    stage.ScrollTo("Claim");
    stage.Tap("Claim");
    EXPECT_THAT(taps, ElementsAre("Far"));
    EXPECT_THAT([&] { stage.See("Claimed", 1); }, ThrowsMessage<Error>(HasSubstr("OnlookerTests.cpp:")));
}

} // namespace
} // namespace engine

#include "engine/controls/DropDown.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "tests/engine/controls/ControlsTest.h"

namespace engine {
namespace {

struct DropDownTest : ControlsTest {
    DropDownTest()
    {
        OpenCanvas(R"({"id": "sort", "name": "Sort", "size": [400, 80], "Text": {},
            "RectClip": {},
            "DropDown": {"captionText": "#sort", "options": [{"text": "Level"}, {"text": "Cost"}, {"text": "Name"}]}})");
        dropDown = At<DropDown>("Sort");
        dropDown->onValueChanged.Add([this](int value) { log += std::to_string(value); });
    }

    std::string Caption() const { return At<Text>("Sort")->GetText(); }

    Ref<DropDown> dropDown;
};

TEST_F(DropDownTest, OnlyPickingAnotherEntryRaisesTheEvent)
{
    EXPECT_EQ(Caption(), "Level");
    for (const char* pick : {"Sort/List/View/Options/2", "Sort/List/View/Options/2", "Sort"}) {
        Tap("Sort");
        ASSERT_TRUE(dropDown->IsOpen());
        stage.Run(0.5);
        Tap(pick);
        stage.Run(0.5);
        EXPECT_FALSE(dropDown->IsOpen());
    }
    EXPECT_EQ(TakeLog(), "2");
    EXPECT_EQ(Caption(), "Name");
}

TEST_F(DropDownTest, CodeChoosesWithOrWithoutTheEventAndChangesTheOptions)
{
    dropDown->SetValue(9);
    dropDown->SetValueQuietly(1);
    dropDown->SetOptions({{"Stufe"}, {"Kosten"}});
    EXPECT_EQ(Caption(), "Kosten");
    dropDown->ClearOptions();
    Tap("Sort");
    EXPECT_FALSE(dropDown->IsOpen());
    EXPECT_EQ(Caption(), "");
    dropDown->SetOptions({{"Kick"}});
    EXPECT_EQ(Caption(), "Kick");
    EXPECT_EQ(TakeLog(), "2");
}

TEST_F(DropDownTest, AnEntryWithoutATextIsRestedOnButNotListed)
{
    dropDown->SetOptions({{"Promote"}, {}, {"Kick"}});
    dropDown->SetValueQuietly(1);
    Tap("Sort");
    EXPECT_EQ(At<Transform>("Sort/List/View/Options")->Owner()->ChildCount(), 2);
    Tap("Sort/List/View/Options/2");
    EXPECT_EQ(TakeLog(), "2");
}

TEST_F(DropDownTest, ALongListAtTheBottomOpensUpwardAtTheChosenEntryAndClosesWhenHidden)
{
    dropDown->SetOptions(std::vector<DropDownOption>(30, {"Entry", CreateAsset<Sprite>(CreateAsset<Texture>())}));
    dropDown->SetValueQuietly(20);
    dropDown->GetRectTransform()->SetAnchoredPosition({0, -900});
    Play(InputScript().Tap("Sort").Tap("Options/18"));
    EXPECT_EQ(TakeLog(), "18");

    dropDown->Open();
    dropDown->Owner()->SetActive(false);
    EXPECT_EQ(dropDown->Owner()->ChildCount(), 0);
}

} // namespace
} // namespace engine

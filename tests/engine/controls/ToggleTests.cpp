#include "engine/controls/Toggle.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/controls/ControlsTest.h"

namespace engine {
namespace {

struct ToggleTest : ControlsTest {
    ToggleTest()
    {
        OpenCanvas(R"({"id": "group", "name": "Group", "ToggleGroup": {}, "children": [
            {"name": "A", "TouchArea": {}, "Toggle": {"group": "#group", "checkMark": "#mark"},
             "children": [{"id": "mark", "name": "Mark", "Graphic": {}}]},
            {"name": "B", "offset": [200, 0],
             "TouchArea": {}, "Toggle": {"group": "#group"}}]})");
        a = At<Toggle>("A");
        b = At<Toggle>("B");
        for (const Ref<Toggle>& toggle : {a, b})
            toggle->onValueChanged.Add([this, toggle](bool on) { log += toggle->Name() + (on ? "+" : "-"); });
    }

    Ref<Toggle> a;
    Ref<Toggle> b;
};

TEST_F(ToggleTest, RaisesOneEventForEachChangeByCodeOrTapAndNoneWhenQuiet)
{
    const Ref<ToggleGroup> group = At<ToggleGroup>("Group");
    const struct {
        std::function<void()> act;
        std::string events;
        Ref<Toggle> chosen;
    } steps[] = {
        {[&] { stage.Frame(); }, "", {}},
        {[&] { a->SetOn(true); }, "A+", a},
        {[&] { a->SetOn(true); }, "", a},
        {[&] { Tap("B"); }, "A-B+", b},
        {[&] { Tap("B"); }, "", b},
        {[&] { a->SetOnQuietly(true); }, "", a},
        {[&] { a->SetOn(false); }, "A-", {}},
        {[&] { group->allowSwitchOff = true, Tap("B"), Tap("B"); }, "B+B-", {}},
        {[&] { b->SetInteractable(false), Tap("B"); }, "", {}},
        {[&] { a->SetOn(true), a->Owner()->SetActive(false), b->SetOn(true); }, "A+A-B+", b},
    };
    const Ref<Graphic> mark = At<Graphic>("Mark");
    for (const auto& step : steps) {
        SCOPED_TRACE(&step - steps);
        step.act();
        EXPECT_EQ(TakeLog(), step.events);
        EXPECT_EQ(group->Chosen(), step.chosen);
        EXPECT_EQ(a->IsOn(), step.chosen == a);
        EXPECT_EQ(b->IsOn(), step.chosen == b);
        EXPECT_EQ(mark->IsEnabled(), a->IsOn());
    }
}

TEST_F(ToggleTest, OutsideAGroupItIsFreeAndJoiningOneTurnsTheOtherOff)
{
    b->SetOn(true);
    b->SetGroup(nullptr);
    a->SetOn(true);
    Tap("B"), Tap("B");
    EXPECT_EQ(TakeLog(), "B+A+B-B+");
    b->SetGroup(a->Group());
    EXPECT_EQ(TakeLog(), "A-");
}

TEST_F(ToggleTest, AHandlerThatRefusesTheChangeLeavesOnlyOneOn)
{
    a->SetOn(true);
    a->onValueChanged.Add([this](bool) { a->SetOnQuietly(true); });
    TakeLog();
    Tap("B");
    EXPECT_EQ(TakeLog(), "A-");
    EXPECT_TRUE(a->IsOn());
    EXPECT_FALSE(b->IsOn());
}

TEST_F(ToggleTest, AChoiceMadeBeforeTheFirstShowingReplacesTheAuthoredOne)
{
    const Ref<SceneObject> tabs = OpenCanvas(R"({"id": "tabs", "active": false, "ToggleGroup": {},
        "children": [{"Toggle": {"group": "#tabs"}},
                     {"Toggle": {"group": "#tabs", "isOn": true}}]})")
                                      ->Child(0);
    const Ref<Toggle> chosen = tabs->Child(0)->GetComponent<Toggle>();
    chosen->SetOn(true);
    tabs->SetActive(true);
    EXPECT_TRUE(chosen->IsOn());
    EXPECT_FALSE(tabs->Child(1)->GetComponent<Toggle>()->IsOn());
}

} // namespace
} // namespace engine

#include "client/spare/SkewedImage.h"
#include "client/spare/SmallWidgets.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/framework/widgets/Toggles.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "tests/client/ui/framework/WidgetTest.h"

namespace {

using Widgets = WidgetTest;

float ShareOf(const ProgressWidget& widget)
{
    return widget.bar->Size().x / widget.bar->Owner()->Parent()->GetRectTransform()->Size().x;
}

TEST_F(Widgets, BothBarsFillByTheShareAndKeepItWhenTheyAreResized)
{
    const struct {
        int x, y;
        float share;
        const char* text;
    } cases[] = {{3, 4, 0.75f, "3/4"}, {9, 4, 1, "9/4"}, {-1, 4, 0, "-1/4"}, {5, 0, 0, "5/0"}, {0, 0, 0, "0/0"}};
    for (const char* piece : {R"({"template": "Progress"})", R"({"template": "SliderProgress"})"}) {
        const auto widget = Show<ProgressWidget>(piece);
        for (const auto& [x, y, share, text] : cases) {
            widget->SetProgress(x, y);
            widget->GetRectTransform()->SetSize(Axis::Horizontal, 300 + 10 * x);
            EXPECT_FLOAT_EQ(ShareOf(*widget), share) << piece << text;
            EXPECT_EQ(widget->progressText->GetText(), text);
        }
        widget->progressTextAsPercent = true;
        widget->SetOffset(10);
        widget->SetProgress(0, 30);
        EXPECT_EQ(widget->progressText->GetText(), "25%");
    }
}

TEST_F(Widgets, AMaskedBarSlidesItsLayersAlsoIfTheyWereSetBeforeItShowed)
{
    const auto bar = Show<ProgressBar>(R"({"active": false, "size": 200, "RectClip": {},
        "ProgressBar": {"rightToLeft": true}, "children": [{"id": "bar"}, {"id": "upgradeDeltaBar"}]})");
    bar->SetProgress(1, 4);
    bar->SetBarUpgradeDelta(2, 4);
    bar->Owner()->SetActive(true);
    EXPECT_EQ(bar->bar->AnchoredPosition().x, 150);
    EXPECT_EQ(bar->upgradeDeltaBar->AnchoredPosition().x, 100);
}

TEST_F(Widgets, ABarCountsUpAndSaysOnceThatItIsFull)
{
    const auto bar = Show<ProgressBar>(R"({"template": "Progress"})");
    int full = 0;
    bar->SetProgress(30, 100);
    EXPECT_NEAR(bar->AnimateProgress(80, 100, 2, [&] { ++full; }), 1, 0.001f);
    stage.Run(0.5);
    EXPECT_EQ(bar->progressText->GetText(), "44/100");
    stage.Run(0.6);
    EXPECT_EQ(bar->progressText->GetText(), "80/100");
    EXPECT_EQ(full, 0);

    EXPECT_EQ(bar->AnimateProgress(300, 100, 2, [&] { ++full; }), 2);
    stage.Run(2.1);
    EXPECT_EQ(full, 1);
    EXPECT_EQ(bar->AnimateProgress(1, 0, 2), 0);
}

TEST_F(Widgets, ASliderReplaysItsLastUnitsAndEndsAnEarlierAnimation)
{
    const auto slider = Show<ProgressSlider>(R"({"template": "SliderProgress"})");
    slider->SetProgress(0.5f);
    slider->AnimateProgress(100, 100, 10, [] { FAIL(); });
    std::vector<float> steps;
    slider->AnimateProgress(-20, 100, 5, {}, [&](ProgressSlider& each) { steps.push_back(each.progress); });
    stage.Run(6);
    EXPECT_NEAR(steps.front(), 0.3f, 0.01f);
    EXPECT_EQ(slider->progressText->GetText(), "50/100");
}

TEST_F(Widgets, ATapOnASliderReachesTheButtonAroundIt)
{
    int taps = 0;
    Show<Button>(R"({"name": "Card", "Button": {}, "children": [{"template": "SliderProgress"}]})")->onClick.Add([&] {
        ++taps;
    });
    stage.Play(InputScript().Tap("Canvas/Card"));
    EXPECT_EQ(taps, 1);
}

TEST_F(Widgets, TabsShowOnePanelAndReportOnlyThePlayersChanges)
{
    const auto tabs = Show<TabSystem>(R"({"at": "Fill", "children": [{"template": "TabBar", "children": [
        {"template": "TabButton", "Tab": {"controlledPanel": "#a"}, "#label": {"Text": "Cards"}},
        {"template": "TabButton", "Tab": {"controlledPanel": "#b"}, "#label": {"Text": "Gear"}},
        {"template": "TabButton", "#label": {"Text": "Bats"}}]},
        {"id": "a", "Text": "Nine"}, {"id": "b", "Text": "Helmet"}]})");
    std::vector<std::pair<int, int>> switches;
    tabs->onTabSwitched.Add([&](int tab, int previous) { switches.emplace_back(tab, previous); });
    stage.See("Nine");
    EXPECT_FALSE(stage.Sees("Helmet"));

    stage.Tap("Gear");
    stage.Tap("Gear");
    stage.See("Helmet");
    EXPECT_FALSE(stage.Sees("Nine"));

    tabs->DisableTab(1);
    EXPECT_EQ(tabs->CurrentTabIndex(), 0);
    tabs->DisableTab(0);
    EXPECT_EQ(tabs->CurrentTabIndex(), 2) << "the first that still shows";
    EXPECT_EQ(switches, (std::vector{std::pair{1, 0}}));
    EXPECT_FALSE(tabs->GetTab(3));
}

TEST_F(Widgets, AStepperStopsAtItsEnds)
{
    const auto stepper = Show<TabSelectOptionsWidget>(R"({"template": "OptionStepper"})");
    Texts chosen;
    stepper->SetTabCallback([&](const std::string& id) { chosen.push_back(id); });
    stepper->AddOption("open", "Open");
    stepper->AddOption("closed", "Closed");
    stepper->SetSelectedIndex("unknown");
    stage.See("Open");
    EXPECT_FALSE(stepper->previousButton->IsInteractable());

    stage.Tap("#nextButton");
    stepper->Next();
    stage.See("Closed");
    EXPECT_EQ(chosen, Texts{"closed"});

    stepper->RemoveOption("closed");
    stage.See("Open");
    EXPECT_FALSE(stepper->nextButton->IsInteractable());
}

TEST_F(Widgets, ASwitchSlidesAlsoInAPause)
{
    const auto toggle = Show<OffOnToggle>(R"({"name": "Sound", "template": "OnOffSwitch"})");
    std::vector<bool> raised;
    toggle->onValueChange.Add([&](bool on) { raised.push_back(on); });
    toggle->SetInitialState(false);
    EXPECT_EQ(toggle->selector->GetTransform()->Position(), toggle->offPosition->Position());

    Clock::SetTimeScale(0);
    stage.Tap("#Sound");
    stage.Frame(10);
    EXPECT_EQ(raised, (std::vector{false, true})) << "once when it starts";
    EXPECT_EQ(toggle->selector->GetTransform()->Position(), toggle->onPosition->Position());
    EXPECT_EQ(toggle->bg->GetColor(), toggle->visualData->onColorBg);
}

TEST_F(Widgets, FollowersOfAToggleNoticeQuietChangesOnlyIfForced)
{
    const auto toggle = Show<Toggle>(R"({"name": "All", "Toggle": {}, "Graphic": {}, "children": [{"id": "hint"}],
        "ToggleValueChangeColor": {"toggle": "#", "targetGraphic": "#", "onColor": "red", "offColor": "blue"},
        "ToggleObjectEnable": {"toggle": "#", "selectedObjects": ["#hint"], "reversedControl": true, "forceUpdate": true}})");
    stage.Frame();
    toggle->SetOn(true);
    EXPECT_FALSE(canvas->FindChild("All/hint")->IsActiveSelf());
    toggle->SetOnQuietly(false);
    stage.Frame();
    EXPECT_TRUE(canvas->FindChild("All/hint")->IsActiveSelf());
    EXPECT_EQ(Find<Graphic>("All")->GetColor(), Colors::kRed);
}

TEST_F(Widgets, APipShowsOnlyACountAboveZero)
{
    const auto pip = Show<PipWidget>(R"({"children": [{"template": "Pip"}]})");
    pip->Setup(12);
    stage.See("12");
    pip->Setup(0);
    EXPECT_FALSE(pip->Owner()->IsActiveSelf());
}

TEST_F(Widgets, ASwapperFadesFromOneImageToTheNextAndRound)
{
    const auto swapper = Show<ImageSwapper>(R"({"ImageSwapper": {"images": ["#a", "#b"]},
        "children": [{"id": "a", "Image": "coin"}, {"id": "b", "Image": "gem"}]})");
    for (const Vector2 alphas : {Vector2{1, 0}, Vector2{0, 1}, Vector2{1, 0}}) {
        stage.Run(2);
        EXPECT_EQ((Vector2{swapper->images[0]->Alpha(), swapper->images[1]->Alpha()}), alphas);
        stage.Run(2);
    }
}

TEST_F(Widgets, ABounceGoesOnFromWhereItWasHiddenAndKeepsItsGround)
{
    const auto bounce = Show<Bounce>(R"({"offset": [0, 50], "Bounce": {}})");
    const auto height = [&] { return bounce->GetTransform()->LocalPosition().y - 50; };
    stage.Run(0.2);
    const float hiddenAt = height();
    EXPECT_GT(hiddenAt, 5);
    bounce->SetEnabled(false);
    stage.Run(0.2);
    EXPECT_EQ(height(), hiddenAt);

    bounce->SetEnabled(true);
    std::vector<float> heights;
    for (int frame = 0; frame < 150; ++frame) {
        stage.Frame();
        heights.push_back(height());
    }
    EXPECT_NEAR(std::ranges::min(heights), 0, 1);
    EXPECT_NEAR(std::ranges::max(heights), 10, 1);
}

TEST_F(Widgets, TheTabKeyMovesRightThenDownAndStaysAtTheLast)
{
    Show(R"({"name": "Form", "TabInputHandler": {}, "children": [
        {"name": "First", "size": 100, "Button": {}},
        {"name": "Right", "size": 100, "offset": [200, 0], "Button": {}},
        {"name": "Below", "size": 100, "offset": [200, -600], "Button": {}}]})");
    Find<Button>("Form/First")->Select();
    for (const char* selected : {"Right", "Below", "Below"}) {
        stage.Play(InputScript().Press(Key::Tab));
        EXPECT_EQ(EventSystem::Current()->Selected()->Name(), selected);
    }
}

TEST_F(Widgets, AnOverrideThatIsAppliedTwiceIsStillUndoneAtOnce)
{
    const auto shader = Show<OverrideShader>(R"({"name": "Buy", "template": "Button", "look": "Greyable"})");
    const auto label = Find<Text>("Buy/label");
    shader->ApplyOverride(true);
    shader->ApplyOverride(true);
    EXPECT_EQ(Find<Graphic>("Buy")->GetMaterial()->Name(), "Greyed");
    EXPECT_EQ(label->GetColor(), shader->overrideTextColor);

    shader->ApplyOverride(false);
    EXPECT_FALSE(Find<Graphic>("Buy")->GetMaterial());
    EXPECT_EQ(label->GetColor(), Colors::kWhite);
    label->Owner()->DestroyNow();
    shader->ApplyOverride(true);
}

TEST_F(Widgets, ASkewMovesTheCornersAndWithoutOffsetsChangesNothing)
{
    const auto image = Show<Image>(R"({"size": [200, 100], "Image": {"type": "Sliced"}})");
    const Ref<Sprite> sprite = CreateAsset<Sprite>(CreateAsset<Texture>(64, 64));
    sprite->border = {8, 20, 12, 4};
    image->SetSprite(sprite);
    for (const bool fillsCentre : {true, false}) {
        image->SetFillCenter(fillsCentre);
        stage.Frame();
        const std::vector<Vertex> plain = image->Vertices().vertices;
        VertexList mesh = image->Vertices();
        const auto skew = image->Owner()->AddComponent<SkewedImage>();
        skew->ChangeMesh(mesh);
        for (size_t i = 0; i < plain.size(); ++i)
            EXPECT_LT(Distance(mesh.vertices[i].position, plain[i].position), 0.01f) << i;

        skew->Offset_TL = skew->Offset_TR = {75, 0};
        skew->ChangeMesh(mesh);
        EXPECT_EQ(mesh.vertices[9].position.XY(), (Vector2{-25, 50}));
        EXPECT_LT(Distance(mesh.vertices[1].position.XY(), Vector2{-88, -34}), 0.01f) << "20 along the slanted edge";
        skew->DestroyNow();
    }
}

} // namespace

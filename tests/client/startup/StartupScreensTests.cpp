#include "client/session/Tuning.h"
#include "client/startup/LoadingScreenTuning.h"
#include "client/startup/LoadingTips.h"
#include "client/startup/SplashScreen.h"
#include "client/startup/StartupLoadingUI.h"
#include "engine/assets/SceneLoader.h"
#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/controls/Slider.h"
#include "engine/core/Scene.h"
#include "engine/core/SimulatedDate.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "tests/support/GameStage.h"

#include <gmock/gmock.h>

#include <set>

namespace {

using namespace GameEvents;

// The first scene without its managers, so that the test plays the boot.
struct FirstScene : testing::Test, Stage {
    FirstScene()
        : Stage(Content::Shipped)
    {
        SceneLoader::Load(0);
        splash = Scenes::FindComponent<SplashScreen>();
        splash->singletonInstance = nullptr;
        splash->HideLogo();
        screen = Scenes::FindComponent<StartupLoadingUI>();
    }

    Ref<SplashScreen> splash;
    Ref<StartupLoadingUI> screen;
    LoadingEvent loading{LoadingStep::BOOTFLOW_START};
};

TEST_F(FirstScene, TheSplashFollowsTheSeason)
{
    const std::pair<const char*, const char*> cases[] = {
        {"2025-02-28", "splash_winter"}, {"2025-03-01", "splash_spring"}, {"2025-06-01", "splash_summer"},
        {"2025-08-31", "splash_summer"}, {"2025-09-01", "splash_fall"},   {"2025-12-01", "splash_winter"}};
    for (const auto& [date, picture] : cases) {
        Clock::MoveSimulatedDate(DateTime::Parse(date) - Clock::UtcNow());
        splash->SetSeasonalSplashScreen();
        EXPECT_EQ(splash->splashImage->GetSprite()->Name(), picture) << date;
    }
}

TEST_F(FirstScene, TheBarCreepsWithinAStepCountsTheBundlesAndHidesForAQuestion)
{
    EventManager::Raise(loading);
    Frame(151);
    EXPECT_TRUE(Sees("1%"));
    Frame(1000);
    EXPECT_EQ(screen->progressBar->Value(), 4);

    loading.SetCurrentStep(LoadingStep::WAIT_FOR_ASSET_BUNDLE);
    EventManager::Raise(BundleTotalEvent(5));
    EventManager::Raise(BundleFinishEvent());
    EventManager::Raise(BundleFinishEvent());
    Frame(2);
    EXPECT_TRUE(Sees("60%"));

    for (const auto& [step, isShown] : {std::pair(LoadingStep::WAIT_FOR_STARTUP_UI, false),
                                        {LoadingStep::WAIT_FOR_FMOD, true},
                                        {LoadingStep::COMPLETE, false}}) {
        loading.SetCurrentStep(step);
        Frame(2);
        EXPECT_EQ(screen->progressBar->IsActiveAndEnabled(), isShown);
    }
}

TEST(StartupLoadingUI, TheBarHasGoneWhenANewcomerIsAskedForATeam)
{
    GameStage game(Player::New);
    game.Tap("Accept");
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("New Team"); }));
    EXPECT_FALSE(Scenes::FindComponent<StartupLoadingUI>()->progressBar->IsActiveAndEnabled());
}

TEST_F(FirstScene, TheNotesComeFromThePoolOfThePlayersDay)
{
    screen->loading_notes_localize_ids = {{"PAGE_HOME"}, {"PAGE_CLUBS"}, {"PAGE_STORE"}};
    EventManager::Raise(loading);
    Frame();
    for (const auto& [days, note] : {std::pair(0, "Home"), {1, "Clubs"}, {9, "Store"}, {-30, "Home"}}) {
        const std::string before = screen->noteText->GetText();
        Clock::MoveSimulatedDate(TimeSpan::FromDays(days));
        Stage::Run(1);
        EXPECT_EQ(screen->noteText->GetText(), before);
        Stage::Run(3.05);
        EXPECT_EQ(screen->noteText->GetText(), note);
    }
}

TEST(LoadingTips, TheFirstMatchesHaveTheirOrderAndLaterOnesDrawFromThePool)
{
    Stage stage;
    const Ref<LoadingScreenTuning> tips = CreateAsset<LoadingScreenTuning>();
    tips->loadingscreens = {{"tips/a.template"}, {"other/b"}, {"c"}};
    tips->displayOrder = {1, 0};
    tips->excludeFromRandomPool = {1};
    tips->OnLoaded();

    EXPECT_EQ(tips->GetLoadingScreenForMatchIndex(0), 1);
    std::set<int> drawn;
    for (int match = 2; match < 40; ++match)
        drawn.insert(tips->GetLoadingScreenForMatchIndex(match));
    EXPECT_THAT(drawn, testing::ElementsAre(0, 2));
    EXPECT_EQ(tips->GetLoadingScreenIndexByName("a"), 0);
    EXPECT_EQ(tips->GetLoadingScreenIndexByName("other/b"), -1);
}

TEST(LoadingTips, AnInfoButtonOpensItsTipAndOnlyOneShowsAtATime)
{
    GameStage game(Player::Calm);
    Instantiate(Templates::Parse(R"({"look": "Canvas", "Canvas": {"sortOrder": 50}, "children": [
        {"template": "Button", "LoadingTipInfoButton": "loading_xp", "#label": {"Text": "Why?"}}]})"));
    game.Tap("Why?");
    game.See("raises your team level");

    LoadingTipPopupScreen::Show("loading_batting");
    game.See("blue doors");
    game.Run(1);
    EXPECT_EQ(LoadingTipPopupScreen::Instance()->tipContentParent->Owner()->ChildCount(), 1);
    EXPECT_EQ(LoadingTipPopupScreen::Instance()->tipContentParent->Owner()->Parent()->GetTransform()->LocalScale().x,
              1);
    game.Tap("OK");
    game.SeeNo("blue doors");
    EXPECT_THROW(LoadingTipPopupScreen::Show("loading_nothing"), LookupError);
}

} // namespace

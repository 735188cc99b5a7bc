#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/ui/crates/progress/ProgressRewards.h"
#include "client/ui/crates/progress/RewardPanel.h"
#include "client/ui/crates/progress/TrophyInfoPanelWidget.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/crates/slots/FreeCrateUI.h"
#include "client/ui/crates/slots/HomeRunCrateUI.h"
#include "client/ui/crates/slots/MatchWinCratePanel.h"
#include "client/ui/crates/slots/OpenMatchWinCratePopupScreen.h"
#include "client/ui/crates/slots/WinTrackWidget.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/worlds/WorldUnlockedScreen.h"
#include "engine/base/Format.h"
#include "engine/core/Scene.h"
#include "engine/core/Transform.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/text/Text.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/LocalService.h"
#include "tests/support/Progression.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

using namespace GameServer;
using SlotState = CrateFunctions::MatchWinSlotState;
using Video = platform::LocalAdNetwork::Video;
using testing::ElementsAre;

namespace {

constexpr auto kSilver = "matchwin_silver_1";

struct CrateStage : GameStage {
    explicit CrateStage(const std::vector<std::string>& slots = {}, Player player = Player::Calm)
        : GameStage(player)
    {
        Results::SetSlots(*this, slots);
    }

    // On a sheet of its own, so that the story does not depend on the screen that holds it.
    template<class Widget>
    Ref<Widget> Show(const std::string& templateName)
    {
        return Results::ShowWidgets(R"({"template": ")" + templateName + "\"}")->GetComponentInChildren<Widget>();
    }

    static int64_t Coins() { return State()->Currency().GetBalance("Regular"); }
    static int64_t Gems() { return State()->Currency().GetBalance("Premium"); }
    static SlotState Slot(int index) { return State()->Crates().GetMatchWinSlotState(index, ServerTime::UtcNow()); }
    static void Hit(int homeRuns)
    {
        State()->ExecuteCommand(CommandApi::Debug_IncrementHomeRunCrateProgress{.amount = homeRuns});
    }

    void SeeReveal()
    {
        EXPECT_TRUE(RunUntil([] { return MenuManager::GetTopMenu() == OpenCrateScreen::Instance(); }, 10));
    }
};

TEST(CrateSlots, TakeACrateThroughItsTimerToTheReveal)
{
    CrateStage game({kSilver, kSilver});
    OpenMatchWinCratePopupScreen::Show(0);
    game.Tap("3h");
    game.SeeNo("Silver Crate");
    game.Show<MatchWinCratePanel>("MatchWinCrates")->SetupScreen();
    game.See("2h 59m");
    game.See("Waiting");

    game.Wait(TimeSpan::FromHours(3));
    game.See("Unlock", 2);
    const int64_t coins = game.Coins();
    game.Tap("Open");
    game.SeeReveal();
    EXPECT_EQ(game.Slot(0), SlotState::Empty);
    EXPECT_GT(game.Coins(), coins);
}

// The popup's button that opens a crate for gems lies over some of the slots.
TEST(CrateSlots, SpendNothingOnADoubleTap)
{
    CrateStage game({kSilver, kSilver, kSilver, kSilver});
    Results::StartTimer(0);
    HubScreen::Show();
    game.Run(1);
    std::vector<Vector2> slots;
    for (const Onlooker::SeenControl& control : Onlooker().Controls())
        if (control.tapPlace && control.object->Name() == "slotBackground")
            slots.push_back(*control.tapPlace);
    ASSERT_EQ(slots.size(), 4u);
    const int64_t gems = game.Gems();
    for (const double pause : {0.2, 0.6}) {
        for (const Vector2 slot : slots) {
            game.Play(InputScript().Tap(slot).Wait(pause).Tap(slot).Wait(1));
            EXPECT_TRUE(MenuManager::GetTopMenu() == OpenMatchWinCratePopupScreen::Instance());
            game.PressBack();
            game.Run(1);
        }
    }
    EXPECT_EQ(game.Gems(), gems);
}

TEST(CrateSlots, SkipTheWaitOnlyForThoseWhoCanPay)
{
    CrateStage game({kSilver});
    Results::StartTimer(0);
    const int64_t gems = game.Gems();
    game.State()->ExecuteCommand(CommandApi::Debug_GrantCurrency{.currency = {{"Premium", 11 - gems}}});
    ASSERT_EQ(game.Gems(), 11);
    OpenMatchWinCratePopupScreen::Show(0);
    game.See("12");
    game.Tap("Open now");
    game.See("Need More Gems?");
    game.PressBack();
    EXPECT_EQ(game.Slot(0), SlotState::Started);
    EXPECT_EQ(game.Gems(), 11);

    game.Wait(TimeSpan::FromMinutes(91));
    game.Tap("6");
    game.SeeReveal();
    EXPECT_EQ(game.Slot(0), SlotState::Empty);
}

TEST(CrateSlots, NeitherStartNorOpenOffline)
{
    CrateStage game({kSilver});
    const auto tapOffline = [&](const char* button) {
        OpenMatchWinCratePopupScreen::Show(0);
        game.Run(1);
        NetworkConnectionManager::Instance()->IncrementConnectionFailureCounter();
        game.Tap(button);
        game.See(Localization::Get("NETWORK_ERROR_DIALOG_TITLE"));
        game.PressBack();
    };
    const int64_t gems = game.Gems();
    tapOffline("3h");
    EXPECT_EQ(game.Slot(0), SlotState::ReadyToStart);

    Results::StartTimer(0);
    tapOffline("Open now");
    EXPECT_EQ(game.Slot(0), SlotState::Started);
    EXPECT_EQ(game.Gems(), gems);
}

TEST(CrateSlots, AddCardsAndThenStartEarlierForWatchedVideos)
{
    CrateStage game({kSilver});
    Video& video = Local<platform::LocalAdNetwork>().video;
    OpenMatchWinCratePopupScreen::Show(0);
    video = Video::ClosedEarly;
    game.Tap("More cards");
    game.Run(3);
    EXPECT_EQ(game.State()->Crates().GetMatchWinCrateExtraAddedCards(0), 0);

    video = Video::Watched;
    game.See("x5");
    game.Tap("More cards");
    game.See("2h 30m");
    game.See("x7");
    EXPECT_EQ(game.State()->Crates().GetMatchWinCrateExtraAddedCards(0), 2);
    game.Tap("2h 30m");
    game.See("2h 29m");
    EXPECT_EQ(game.Slot(0), SlotState::Started);
}

TEST(CrateSlots, OfferNoVideoToSaveAFewSeconds)
{
    CrateStage game({"matchwin_silver_free"});
    OpenMatchWinCratePopupScreen::Show(0);
    game.See("5s");
    game.Tap("More cards");
    game.SeeNo("More cards");
    Local<platform::LocalAdNetwork>().video = Video::None;
    game.Tap("5s");
    EXPECT_EQ(game.Slot(0), SlotState::Started);
}

TEST(CrateSlots, QueueBehindTheRunningOneDuringADailyOffer)
{
    CrateStage game({kSilver, kSilver});
    game.State()->ExecuteCommand(CommandApi::DailyRewardsCommands::DEBUG_StartDailyRewards{.iap_id = "daily_trainer"});
    Results::StartTimer(0);
    OpenMatchWinCratePopupScreen::Show(1);
    game.Tap("Queue 3h");
    game.See("In line 1/1");
    EXPECT_EQ(game.Slot(1), SlotState::Queued);
    game.Tap("Unqueue");
    game.See("Queue 3h");
}

TEST(CrateSlots, TheNextInLineStartsUnderThePlayersEyes)
{
    CrateStage game({kSilver, kSilver});
    game.State()->ExecuteCommand(CommandApi::DailyRewardsCommands::DEBUG_StartDailyRewards{.iap_id = "daily_trainer"});
    Results::StartTimer(0);
    game.State()->ExecuteCommand(CommandApi::DailyRewardsCommands::AddCrateToQueue{.slot_index = 1});
    game.Show<MatchWinCratePanel>("MatchWinCrates")->SetupScreen();
    game.See("Unqueue");
    game.Wait(TimeSpan::FromHours(4));
    game.SeeNo("Unqueue", 3);
    EXPECT_EQ(game.Slot(0), SlotState::ReadyToOpen);
    EXPECT_EQ(game.Slot(1), SlotState::Started);
}

TEST(CrateSlots, GiveAndShowTheirCrateOnceWhereverTheGameStops)
{
    std::optional<int64_t> coinsAfterwards;
    for (const int frames : {120, 0, 1, 2, 4}) {
        SCOPED_TRACE(frames);
        CrateStage game({kSilver});
        const int64_t coins = game.Coins();
        Results::StartTimer(0);
        game.Wait(TimeSpan::FromHours(4));
        const auto panel = game.Show<MatchWinCratePanel>("MatchWinCrates");
        panel->SetupScreen();
        panel->GetMatchWinCrateSlotByIndex(0)->OnForceOpenButton();
        game.Frame(frames);

        game.Restart();
        game.SeeReveal();
        ASSERT_TRUE(Progression::Collect(game));
        game.Restart();
        game.Run(3);
        EXPECT_FALSE(MenuManager::IsActive(OpenCrateScreen::Instance()));
        EXPECT_EQ(game.Slot(0), SlotState::Empty);
        EXPECT_GT(game.Coins(), coins);
        EXPECT_EQ(game.Coins(), coinsAfterwards.value_or(game.Coins()));
        coinsAfterwards = game.Coins();
    }
}

// Then the slots hear of the opened crate only when its reveal already covers them.
TEST(CrateSlots, KeepTimeWhenAMessageLiesOverTheWaitForAnothersCrate)
{
    CrateStage game({kSilver, kSilver});
    Results::StartTimer(0);
    game.Wait(TimeSpan::FromHours(3));
    Results::StartTimer(1);
    HubScreen::Show();
    game.See("2h 59m");
    Scenes::FindComponent<MatchWinCratePanel>()->GetMatchWinCrateSlotByIndex(0)->OnForceOpenButton();
    GenericPopupScreen::Show("A Message", "", false, false);
    game.SeeReveal();
    HubScreen::Show();
    game.See("2h 59m");
    game.Wait(TimeSpan::FromHours(1));
    game.See("1h 59m", 2);
}

TEST(FreeCrate, OpensAndComesBackWhenItsTimeIsUp)
{
    CrateStage game;
    game.Show<Component>("FreeCrate");
    game.Tap("Free Crate");
    game.SeeReveal();
    ASSERT_FALSE(game.State()->Crates().CanOpenFreeCrate());
    game.See("3h");
    game.Tap("Free Crate");
    game.See("Your next free crate comes when the clock runs out!");
    game.SeeNo("Your next free crate", 5);
    game.Tap("Free Crate");
    game.See("Your next free crate");

    game.Wait(TimeSpan::FromHours(9));
    game.SeeNo("3h", 2);
    EXPECT_FALSE(game.Sees("Your next free crate"));
    EXPECT_EQ(game.State()->Crates().GetCrateCurrentQueueSize("Free"), 2);
}

TEST(FreeCrate, WaitsForItsNextCheckWhenTheRulesHaveNoRoomForOne)
{
    CrateStage game;
    game.State()->ExecuteCommand(CommandApi::Crates::OpenFreeCrate());
    ASSERT_FALSE(game.State()->Crates().CanOpenFreeCrate());
    FakeAnswer("is_crate_slot_available", "false");
    ASSERT_FALSE(FreeCrateUI::CrateAddCheck("Free").isSlotAvailable);
    game.Show<FreeCrateUI>("FreeCrate");
    game.Run(3);
    EXPECT_FALSE(game.Sees("3h"));

    FakeAnswer("is_crate_slot_available", "true");
    game.See("3h", 2);
}

TEST(FreeCrate, IsAddedAndAnnouncedByItsIndicator)
{
    CrateStage game({}, Player::Rich);
    while (game.State()->Crates().CanOpenFreeCrate())
        game.State()->ExecuteCommand(CommandApi::Crates::OpenFreeCrate());
    Results::ShowWidgets(R"({"FreeCrateIndicator": {}, "children": [
        {"id": "badgeObject", "look": "Label", "size": 300, "Text": "A gift"}]})");
    game.SeeNo("A gift", 1);

    game.Wait(TimeSpan::FromHours(5));
    game.See("A gift", 2);
    EXPECT_TRUE(game.State()->Crates().CanOpenFreeCrate());
}

TEST(HomeRunCrate, FillsPipByPipAndOpensWhenFull)
{
    CrateStage game;
    game.Hit(2);
    game.See("1/10");
    game.See("2/10");
    game.Tap("Home Runs");
    game.See("Home runs in matches fill this crate!");
    EXPECT_EQ(game.State()->Crates().GetHomeRunCrateProgress(), 2);

    game.Hit(20);
    game.See("9/10");
    game.SeeNo("9/10", 2);
    game.Tap("Home Runs");
    game.SeeReveal();
    EXPECT_FALSE(game.State()->Crates().CanOpenHomeRunCrate());
}

TEST(HomeRunCrate, EmptiesItsPipsForTheNextCrate)
{
    CrateStage game;
    const Ref<SceneObject> crate = Scenes::FindComponent<HomeRunCrateUI>()->Owner();
    const auto shown = crate->GetComponentInChildren<ProgressText>(Inactive::Include);
    // Once while the pips still fill, and once after the last.
    for (const double seconds : {3, 12}) {
        game.Hit(10);
        game.Run(seconds);
        ASSERT_NE(shown->GetText(), "0/10");

        game.State()->ExecuteCommand(CommandApi::Crates::OpenHomeRunCrate());
        game.Wait(TimeSpan::FromSeconds(5));
        game.State()->ExecuteCommand(CommandApi::Crates::AddHomeRunCrate());
        game.Run(3);
        EXPECT_EQ(shown->GetText(), "0/10");
    }
}

TEST(WinTrack, CountsWinsSellsItsCrateAndResets)
{
    CrateStage game;
    const auto track = game.Show<WinTrackWidget>("WinTrack");
    track->Init(game.State(), 1);
    game.See("2 more wins");
    RulesStage::WinMatch();
    track->Init(game.State(), 1);
    game.See("One more win");

    game.Wait(game.State()->Crates().GetTimeUntilWinTracksReset() + TimeSpan::FromSeconds(5));
    game.SeeNo("One more win", 2);
    EXPECT_EQ(game.State()->Crates().GetWinTrackProgress(1), 0);

    const int64_t gems = game.Gems();
    game.Tap("20");
    game.Tap("Open");
    game.SeeReveal();
    EXPECT_LT(game.Gems(), gems);
}

TEST(WinTrack, KeepsOneTimerHoweverOftenItIsSetUp)
{
    CrateStage game;
    const auto track = game.Show<WinTrackWidget>("WinTrack");
    for (int i = 0; i < 3; ++i) {
        track->Init(game.State(), 1);
        game.Run(0.3);
    }

    const auto timer = track->Owner()->GetComponentsInChildren<Text>().front();
    ASSERT_THAT(timer->GetText(), testing::StartsWith("Resets in"));
    int ticks = 0;
    for (int step = 0; step < 20; ++step) {
        timer->SetText("");
        game.Run(0.1);
        ticks += !timer->GetText().empty();
    }
    EXPECT_EQ(ticks, 2);
}

TEST(RewardMilestone, PaysOnceItsVideosAreWatchedAndTheHeaderFollows)
{
    CrateStage game;
    game.State()->ExecuteCommand(CommandApi::RefreshChainVideoRewards());
    const auto milestone = game.Show<RewardMeterMilestone>("RewardMilestone");
    milestone->Setup(game.State(), {PrizeDisplay::RewardType::Regular, "", 60, true}, false, 1, 0, true);
    int64_t coins = game.Coins();
    game.Tap("X60");
    game.Run(2);
    EXPECT_EQ(game.Coins(), coins);

    for (int video = 0; video < 3; ++video)
        game.State()->ExecuteCommand(CommandApi::ClaimNextChainVideoReward{.rewardIndex = video});
    coins = game.Coins();
    for (int tap = 0; tap < 2; ++tap) {
        game.Tap("X60");
        game.Run(4);
        EXPECT_EQ(game.Coins(), coins + 60);
    }
    Results::RemoveWidgets(game);
    game.See(Format("{0:#,##0}", coins + 60));
}

TEST(TrophyInfoPanel, CountsArrivingTrophiesAndAnnouncesTheNextWorld)
{
    CrateStage game;
    const auto panel = game.Show<TrophyInfoPanelWidget>("TrophyInfoPanel");
    const auto win = [&](int64_t trophies) {
        game.State()->ExecuteCommand(CommandApi::Debug_GrantCurrency{.currency = {{"Trophy", trophies}}});
        return game.State()->Currency().GetBalance("Trophy");
    };
    panel->SetupWidget();
    game.See("36/100");
    panel->AnimateTrophies({}, win(12), 36);
    EXPECT_FALSE(game.Sees("48/100"));
    game.See("52 more");
    game.See("48/100");

    panel->UpdateProgress(2, win(60));
    EXPECT_TRUE(game.RunUntil([] { return !!MenuManager::GetTopMenu().As<WorldUnlockedScreen>(); }, 4));
}

TEST(RewardPanel, PresentsEachCurrencyAndDropsThoseItDoesNotKnow)
{
    CrateStage game;
    const auto panel = game.Show<RewardPanel>("RewardPanel");
    const Ref<Component> owner = panel->Owner()->Parent()->GetComponent<Transform>();
    int claims = 0;
    int closes = 0;
    const auto onClaimed = [&] {
        ++claims;
        panel->TryPresent(owner);
    };
    panel->Initialize(
        {{.currency = {{"Premium", 5}, {"Regular", 100}}}, {.currency = {{"Buttons", 3}, {"Regular", 1}}}}, onClaimed,
        [&] { ++closes; });
    panel->TryPresent(owner);

    for (const char* position : {"Reward 1 of 2", "Reward 1 of 2", "Reward 2 of 2"}) {
        game.See(position);
        game.Tap("Claim");
    }
    game.Run(3);
    EXPECT_EQ(claims, 3);
    EXPECT_EQ(closes, 1);
    EXPECT_THAT(game.TakeErrors(), ElementsAre("Invalid currency type Buttons"));
}

} // namespace

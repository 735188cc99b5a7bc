#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKCallbacks.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/EventUnlockedScreen.h"
#include "client/ui/modes/boss/BossHuntProgressBar.h"
#include "client/ui/modes/boss/ClanBossHuntScreen.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "engine/base/Strings.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/Absence.h"
#include "tests/support/BossHunts.h"
#include "tests/support/FullDisk.h"
#include "tests/support/LocalService.h"
#include "tests/support/Progression.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <iostream>

namespace {

using enum GameServer::OpsTuningType;

class BossHuntStory : public testing::Test, public MatchStage {
protected:
    using MatchStage::Run;

    BossHuntStory()
        : MatchStage(Player::Rich)
    {}

    static int64_t Coins() { return State()->Currency().GetBalance("Regular"); }
    static int Health() { return State()->BossHunt().GetCurrentBossHealth(false); }

    void TapTheHubsTileOf(GameServer::OpsTuningType kind)
    {
        AwaitHunt(*this, kind);
        HubScreen::Show();
        // Yesterday's quests may have paid something.
        while (RunUntil([&] { return CanTap("Collect"); }, 2))
            Tap("Collect");
        // Of the tiles, only its own has that long to go.
        Tap(kind == ClanBossHunt ? "3d 23h" : "2d 23h");
    }

    void ClaimCrate()
    {
        Tap("Claim");
        WatchTheReveal();
    }

    void WatchTheReveal()
    {
        ASSERT_TRUE(RunUntil([] { return MenuManager::GetTopMenu() == OpenCrateScreen::Instance(); }));
        ASSERT_TRUE(Progression::Collect(*this));
    }

    // From left to right, as fractions of the bar.
    static std::vector<float> ShownMarkers()
    {
        std::vector<float> places;
        for (const auto& marker :
             MenuManager::GetTopMenu()->Owner()->GetComponentsInChildren<BossHuntRewardItemWidget>())
            places.push_back(marker->progressValue);
        std::ranges::sort(places);
        return places;
    }
};

TEST_F(BossHuntStory, LeadsFromTheHubOverASecondChanceToACrateThoughTheEventEndsMeanwhile)
{
    Local<platform::LocalAdNetwork>().video = platform::LocalAdNetwork::Video::Watched;
    TapTheHubsTileOf(BossHunt);
    Tap("Join the Hunt");
    Tap("Select");
    Tap("Let's Go!");
    See("10,000/10,000");
    EXPECT_EQ(ShownMarkers(), (std::vector{0.25f, 0.5f, 1.0f}));

    const int64_t coins = Coins();
    const Ref<BossHuntField> field = StartHuntMatch(*this);
    EXPECT_EQ(Coins(), coins - Before().matchCost.At("Regular"));
    Local<platform::LocalAdNetwork>().video = platform::LocalAdNetwork::Video::None;
    See("Second Chance", 90);
    Frame(2);
    EXPECT_FALSE(CanTap("Watch"));
    Local<platform::LocalAdNetwork>().video = platform::LocalAdNetwork::Video::Watched;
    Tap("Watch");
    Tap("Continue");
    Run(0.1);
    EXPECT_TRUE(field->GetActiveMinions().size() <= 1 && match->currentBatter);

    batter.timingError = 0;
    ASSERT_TRUE(RunUntil([&] { return field->GetBoss()->CurrentHealth < 10'000; }));
    batter.timingError.reset();
    field->GetBoss()->Damage(field->GetBoss()->CurrentHealth - 7400);
    Wait(TimeSpan::FromDays(3));
    PlayToEnd();

    See("The hunt goes on");
    See("2,400 more damage to the next crate");
    See("Claim", 30);
    EXPECT_TRUE(Sees("You missed out on"));
    EXPECT_TRUE(Sees("2,600/10,000"));
    ClaimCrate();
    Tap("Continue");
    EXPECT_EQ(Health(), 7400);
    See("Time's Up!");
    Tap("OK");
    Run(1);
    EXPECT_EQ(MenuManager::GetTopMenu(), ModeSelectScreen::Instance());
}

TEST_F(BossHuntStory, ABeatenBossPaysEveryCrateOnceAndCannotBeHuntedAgain)
{
    EnterHunt(*this, BossHunt);
    StartHuntMatch(*this)->GetBoss()->Damage(99'999);
    PlayToEnd();
    See("Defeated");
    PressBack();
    See("Total damage");
    EXPECT_FALSE(CanTap("#plusButton")) << "whoever left now would find no way on";
    for (int crate = 0; crate < 3; ++crate) {
        See("Claim", 30);
        ClaimCrate();
    }
    Tap("Continue");
    See("0/10,000");
    EXPECT_FALSE(CanTap("HUNT!"));
    EXPECT_TRUE(ShownMarkers().empty());
}

TEST_F(BossHuntStory, DamageThatCannotBeSavedCountsOnceTheDiskHasRoom)
{
    EnterHunt(*this, BossHunt);
    StartHuntMatch(*this)->GetBoss()->Damage(2600);
    OnAFullDisk(*this, [&] { match->RaiseForfeitEvent(); });
    EXPECT_EQ(Health(), 7400);
}

TEST_F(BossHuntStory, TheResultsAndTheirCrateWaitForAPlayerWhoIsAwayForHours)
{
    EnterHunt(*this, BossHunt);
    StartHuntMatch(*this)->GetBoss()->Damage(2600);
    match->RaiseForfeitEvent();
    ASSERT_TRUE(RunUntil([&] { return !match; }));
    StayAway(*this, TimeSpan::FromHours(4));
    See("2,600/10,000", 30);
    See("Claim", 30);
    ClaimCrate();
}

TEST_F(BossHuntStory, TheCratesThatAreLeftWhenTheGameClosesAreRevealedAtTheHub)
{
    using enum GameServer::PendingRewardType;
    const auto unseen = [] { return State()->PendingRewards().GetPendingRewardsByType(NoType | Support); };
    EnterHunt(*this, BossHunt);
    StartHuntMatch(*this)->GetBoss()->Damage(99'999);
    PlayToEnd();
    See("Claim", 30);
    ClaimCrate();
    See("Claim", 30);
    EXPECT_EQ(unseen().size(), 2);

    Restart();
    // Yesterday's quests may have paid a crate, too.
    EXPECT_GE(unseen().size(), 2);
    for (size_t left = unseen().size(); left > 0; --left)
        WatchTheReveal();
    EXPECT_THAT(unseen(), testing::IsEmpty());
}

TEST_F(BossHuntStory, TheDamageCountsThoughTheGameIsClosedAtTheSecondChance)
{
    EnterHunt(*this, BossHunt);
    StartHuntMatch(*this)->GetBoss()->Damage(2600);
    See("Second Chance", 90);
    Restart();
    EXPECT_EQ(Health(), 7400);
}

TEST_F(BossHuntStory, WhoNeverHitTheBossHasMissedOutOnNothing)
{
    EnterHunt(*this, BossHunt);
    StartHuntMatch(*this);
    match->RaiseForfeitEvent();
    See("Total damage", 30);
    See("Continue", 30);
    EXPECT_FALSE(Sees("You missed out on"));
}

TEST_F(BossHuntStory, WhatTheRulesRefuseIsSaidAndCostsNothing)
{
    TapTheHubsTileOf(BossHunt);
    Tap("Join the Hunt");
    Tap("Select");
    Wait(TimeSpan::FromDays(3));
    Tap("Let's Go!");
    See("Rain Delay");
    Tap("OK");

    EnterHunt(*this, BossHunt);
    Run(1);
    const int64_t coins = Coins();
    Wait(TimeSpan::FromDays(3));
    BossHuntScreen::Instance()->OnClickGoHunt();
    See("Rain Delay");
    EXPECT_EQ(Coins(), coins);
    Tap("OK");
    See("Time's Up!");
}

TEST_F(BossHuntStory, MissingCoinsAreOfferedAndTheMatchStartsOnceTheyAreBought)
{
    EnterHunt(*this, BossHunt);
    RulesStage::Do("Debug_GrantCurrency", "Regular", std::to_string(20 - Coins()));
    Tap("HUNT!");
    See("Short of Coins");
    EXPECT_EQ(Coins(), 20);
    Tap("#buyButton");
    Join(1);
    EXPECT_TRUE(match->BossHuntField);
    EXPECT_EQ(Coins(), 0);
}

TEST_F(BossHuntStory, TheFeaturedBatIsBoughtOnTheWayAndAddsItsBonusToTheMatch)
{
    EnterHunt(*this, BossHunt);
    const int owned = State()->Bats().GetBatCount("comet_bat");
    Tap("Get");
    Tap("#currencyButton");
    Run(1);
    Tap("#buyButton");
    WatchTheReveal();
    Tap("Use This Bat");
    PressBack();
    ASSERT_GT(State()->Bats().GetBatCount("comet_bat"), owned);
    See(Format("You have {0}", State()->Bats().GetBatCount("comet_bat")));
    EXPECT_EQ(StartHuntMatch(*this)->GetBoss()->HitBonusDamageAmount, 100);
}

TEST_F(BossHuntStory, ABossWithoutHealthHasAnEmptyBar)
{
    EnterHunt(*this, BossHunt);
    const auto bar = BossHuntScreen::Instance()->Owner()->GetComponentsInChildren<BossHuntProgressBarWidget>().at(0);
    bar->SetProgress(0, 0, false);
    EXPECT_EQ(bar->healthProgressBar->GetCurrentProgress(), 0);
    Run(bar->AnimateProgress(0) + 0.5);
    EXPECT_EQ(bar->healthProgressBar->GetCurrentProgress(), 0);
    See("0/0");
}

TEST(ClubHunt, IsAnnouncedOnlyOnceTheTeamMayJoinClubs)
{
    GameStage game(Player::Calm);
    RulesStage::PlayUntilAllIsOpen();
    // The events of his first weeks count as seen.
    game.Wait(TimeSpan::FromDays(31));
    const GameServer::OpScheduler schedule({}, {});
    game.Wait(GameServer::OpScheduler::GetEventTimeLeftToStart(schedule.GetNextUpcomingEventMode(ClanBossHunt)) +
              TimeSpan::FromSeconds(1));
    const GameServer::OpEventInfo hunt = schedule.GetActiveEventMode(ClanBossHunt);
    ASSERT_FALSE(game.State()->Clubs().IsUnlocked());
    EXPECT_FALSE(EventUnlockedScreen::AttemptShowEventUnlockedScreen(game.State(), hunt, false));

    RulesStage::Do("Debug_AddTeamXP", 5000);
    ASSERT_TRUE(game.State()->Clubs().IsUnlocked());
    EXPECT_TRUE(EventUnlockedScreen::AttemptShowEventUnlockedScreen(game.State(), hunt, false));
}

TEST_F(BossHuntStory, TheClubsHuntLeadsFromTheHubToItsRewardsEachOnceAlsoAfterItsEnd)
{
    TapTheHubsTileOf(ClanBossHunt);
    Tap("Join the Hunt");
    Tap("OK");
    See("Boss 1 of 5");
    Tap("#rewardsButton");
    See("Play 1 game to claim");
    PressBack();

    StartHuntMatch(*this)->GetBoss()->Damage(99'999);
    PlayToEnd();
    See("Defeated");
    See("Continue", 30);
    EXPECT_FALSE(Sees("more damage"));
    Tap("Continue");
    See("Boss 2 of 5");
    Tap("#rewardsButton");
    See("Boss 1: Defeated");
    ClaimCrate();
    EXPECT_EQ(State()->BossHunt().GetClanClaimedRewards(), 1);

    // The list goes with the hunt.
    Wait(TimeSpan::FromDays(4));
    See("Time's Up!");
    PressBack();
    Run(1);
    EXPECT_EQ(MenuManager::GetTopMenu(), ModeSelectScreen::Instance());
    // The hub holds its news back in the first matches.
    while (Tutorial::IsSkippingPopups())
        RulesStage::WinMatch();
    RulesStage::Do("ViewedBossHuntEventUnlocked", "GameMode");
    const int64_t before = Coins();
    HubScreen::Show();
    for (int popup = 0; popup < 10 && !Sees("Here is what you had not claimed yet!"); ++popup) {
        Run(1.5);
        if (const Ref<Menu> top = MenuManager::GetTopMenu();
            top != HubScreen::Instance() && top != MessageRewardScreen::Instance())
            MenuManager::CloseTopMenu();
    }
    See("Here is what you had not claimed yet!");
    ClaimCrate();
    EXPECT_GT(Coins(), before);
}

TEST_F(BossHuntStory, TheClubsScreenBearsWhateverStateIsPushed)
{
    const std::string key = EnterHunt(*this, ClanBossHunt).modeKey;
    Run(1);
    const std::pair<const char*, const char*> cases[] = {
        {R"({"EventKey": "KEY", "TotalContributions": [20000]})", "Boss 2 of 5"},
        {R"({"EventKey": "another", "TotalContributions": [20000, 20000]})", "Boss 1 of 5"},
        {R"({"EventKey": "KEY", "TotalContributions": [20000, 20000, 1]})", "19,999/20,000"},
        {R"({"EventKey": "KEY", "TotalContributions": [-5],
             "ContributionRecord": [{"UserId": "a stranger", "Contribution": 7}]})",
         "20,000/20,000"},
        {R"({"EventKey": "KEY", "TotalContributions": [9223372036854775807, 20000, 20000, 20000, 20000, 20000]})",
         "Boss 5 of 5"},
    };
    for (const auto& [state, shown] : cases) {
        const std::string broadcast = R"({"id": "clan_boss_hunt", "payload": )" + Replace(state, "KEY", key) + "}";
        QSDKCallbacks::Vireo_Event_Broadcast(JSONNode::ParseJSON(broadcast), 0, "");
        See(shown);
    }
    EXPECT_FALSE(CanTap("HUNT!"));
    See("You Did It!");
}

// Each run is one match of the same hunt, which begins anew when its boss is beaten.
TEST_F(BossHuntStory, SoakEveryMatchOfAHumanBatterEnds)
{
    batter.timingError = 0.04f;
    for (int run = 0; run < SoakCount(1); ++run) {
        if (Health() == 0) {
            RulesStage::Do("Debug_ClearBossHuntState");
            EnterHunt(*this, BossHunt);
        }
        const int before = Health();
        const double start = Clock::GameTime();
        StartHuntMatch(*this, run + 1);
        RulesStage::Do("DismissBossHuntSecondChanceAd");
        ASSERT_TRUE(RunUntil([&] { return !match; }, 600)) << "seed " << run + 1;
        const double seconds = Clock::GameTime() - start;
        Run(1);
        std::cout << Format("run {0}: {1:0} s, health {2} to {3}\n", run + 1, seconds, before, Health());
        BossHuntScreen::Show();
    }
}

} // namespace

#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "engine/controls/ScrollView.h"
#include "tests/support/Progression.h"
#include "tests/support/Purchases.h"

#include <gtest/gtest.h>

using namespace Progression;

namespace {

GameServer::SeasonPassFunctions Pass()
{
    return GameStage::State()->SeasonPass();
}

void OpenTrackWith(GameStage& game, int tickets)
{
    OpenThePass(tickets);
    SeasonPassScreen::Show();
    game.Run(1);
}

TEST(SeasonPass, CanOnlyBeLookedAtUntilEnoughGamesArePlayed)
{
    GameStage game(Player::Calm);
    game.See("Games to go: 2");
    game.Tap("#seasonPassWidget");
    game.See("With the Pass");
    for (const char* label : {"Claim", "Skip", "Get the Pass"})
        EXPECT_FALSE(game.Sees(label)) << label;
    SeasonPassScreen::OpenSeasonPassPurchaseScreen(nullptr);
    EXPECT_EQ(TopScreen(), "SeasonPassScreen");
}

TEST(SeasonPass, EachRewardOfBothTracksComesOnceAndTheBadgesCountDown)
{
    GameStage game(Player::Rich);
    SetBalance("SeasonTicket", 10);
    HubScreen::Show();
    const int challenges = game.State()->DailyQuests().GetAvailableSeasonPassQuestRewardTotal();
    EXPECT_EQ(Badge("seasonPassWidget"), 2 + challenges);
    const int64_t coins = Balance("Regular");

    game.Tap("#seasonPassWidget");
    for (int left = 2; left > 0; --left) {
        game.Run(1);
        EXPECT_EQ(Badge("rewardTab"), left);
        game.Tap("Claim");
        Collect(game);
    }
    EXPECT_FALSE(game.CanTap("Claim"));
    EXPECT_EQ(Badge("rewardTab"), 0);
    EXPECT_EQ(Balance("Regular"), coins + 100);
    EXPECT_TRUE(Pass().GetProgress()->PremiumRewards[0].Claimed);
    game.PressBack();
    EXPECT_EQ(Badge("seasonPassWidget"), challenges);
}

TEST(SeasonPass, TheFirstVisitBeginsWithTheWholeFirstReward)
{
    GameStage game(Player::Calm);
    OpenTrackWith(game, 20);
    const auto track = SeasonPassScreen::Instance()->Owner()->GetComponentInChildren<ScrollView>();
    EXPECT_EQ(track->NormalizedPosition().y, 1);
}

TEST(SeasonPass, AChallengesTicketsFillTheBarIntoTheNextTier)
{
    GameStage game(Player::Rich);
    RulesStage::Do("DEBUG_CompleteQuests", "SeasonPassDailyQuests");
    OpenTrackWith(game, 18);
    game.See("8/10");
    const int ready = Badge("challengesTab");
    game.Tap("Challenges");
    game.Tap("Claim");
    game.See("1/10");
    EXPECT_EQ(Balance("SeasonTicket"), 21);
    EXPECT_EQ(Badge("challengesTab"), ready - 1);
    EXPECT_EQ(Badge("rewardTab"), 4);
}

TEST(SeasonPass, AFinishedChallengeOfTheLowestListIsInSight)
{
    GameStage game(Player::Rich);
    for (const char* quests : {"SeasonPassDailyQuests", "SeasonPassWeeklyQuests"})
        RulesStage::Do("DEBUG_SetQuestsToZero", quests);
    RulesStage::Do("DEBUG_CompleteQuests", "SeasonPassQuests");
    OpenTrackWith(game, 0);
    game.Tap("Challenges");
    game.Run(1);
    game.Tap("Claim");
}

TEST(SeasonPass, ATierIsSkippedForGemsAndWithoutThemTheyAreOffered)
{
    GameStage game(Player::Rich);
    SetBalance("Premium", 60);
    OpenTrackWith(game, 14);
    game.Tap("Skip");
    game.See("Tickets to go: 6");
    game.Tap("#okButton");
    game.See("0/10");
    EXPECT_EQ(Balance("SeasonTicket"), 20);
    EXPECT_EQ(Balance("Premium"), 10);

    game.Tap("Skip");
    game.Tap("#okButton");
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "PremiumCurrencyOfferPopupScreen"; }, 3));
    EXPECT_EQ(Balance("SeasonTicket"), 20);
}

TEST(SeasonPass, BuyingItOpensThePremiumTrack)
{
    GameStage game(Player::Calm);
    OpenTrackWith(game, 10);
    EXPECT_EQ(Badge("rewardTab"), 1);
    game.Tap("Get the Pass");
    game.Tap("$4.99");
    PayInTheSheet(game);
    Collect(game);
    game.See("Pass Unlocked!");
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "SeasonPassScreen"; }, 10)) << TopScreen();
    EXPECT_EQ(Badge("rewardTab"), 2);
    EXPECT_FALSE(game.Sees("Get the Pass"));
}

TEST(SeasonPass, AtTheEndOfTheTrackOnlyTheRewardsAreLeft)
{
    GameStage game(Player::Rich);
    OpenTrackWith(game, 20);
    game.Tap("Challenges");
    SetBalance("SeasonTicket", 300);
    SeasonPassScreen::Show();
    game.See("Every tier reached!");
    game.See("With the Pass");
    EXPECT_FALSE(game.Sees("Challenges") || game.Sees("Skip"));
}

TEST(SeasonPass, ASeasonThatEndsUnderItsScreenStartsTheTrackAgainAndIsAnnouncedOnce)
{
    GameStage game(Player::Rich);
    ResumeNews(game);
    OpenTrackWith(game, 24);
    game.Tap("Skip");
    game.Wait(TimeSpan::FromDays(30));
    game.Tap("Let's Go!");
    EXPECT_FALSE(game.Sees("Skip a Tier"));
    game.See("0/10");
    EXPECT_FALSE(Pass().HasPurchasedSeasonPass());
    EXPECT_EQ(TopScreen(), "SeasonPassScreen");
    game.See("Get the Pass");

    game.PressBack();
    game.See("First Week");
    game.Tap("#claimButton");
    Collect(game);
    EXPECT_FALSE(game.RunUntil([&] { return game.Sees("Let's Go!"); }, 5));
}

TEST(SeasonPass, QuestsThatEndUnderItsScreenLeaveTheHeadersBadge)
{
    GameStage game(Player::Rich);
    RulesStage::Do("DEBUG_CompleteQuests", "ActiveDailyQuests");
    OpenTrackWith(game, 24);
    EXPECT_GE(Badge("questButton"), 3);
    game.Wait(TimeSpan::FromDays(7));
    game.Run(1);
    EXPECT_EQ(Badge("questButton"), 0);
}

TEST(SeasonPass, AnAnnouncementThatOutlivesItsSeasonClosesItselfAndNothingElse)
{
    GameStage game(Player::Rich);
    ResumeNews(game);
    SeasonPassStartedPopupScreen::Show();
    SeasonPassInfoPopupScreen::Show();
    game.Wait(TimeSpan::FromDays(30));
    game.Run(1);
    EXPECT_EQ(TopScreen(), "SeasonPassInfoPopupScreen");
    SeasonPassInfoPopupScreen::Close();
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(SeasonPass, WhoeverWaitsForTheExpiredPopupIsToldOnceHoweverItIsLeft)
{
    GameStage game(Player::Calm);
    int closes = 0;
    const std::function<void()> waysOut[] = {
        [&] { game.PressBack(); },
        [&] { game.Tap("Adjust Team"); },
        [] {
            RulesStage::Do("DEBUG_PurchaseSeasonPass");
            SeasonPassExpiredPopupScreen::Show();
        },
    };
    for (const auto& leave : waysOut) {
        const int before = closes;
        SeasonPassExpiredPopupScreen::Open([&] { ++closes; });
        game.Run(1);
        leave();
        EXPECT_EQ(closes, before + 1);
        EXPECT_EQ(TopScreen(), "HubScreen");
    }
}

} // namespace

#include "client/rules/economy/AchievementFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/progression/quests/AchievementsScreen.h"
#include "client/ui/progression/quests/DailyQuestScreen.h"
#include "client/ui/progression/quests/QuestGoal.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/base/Files.h"
#include "engine/data/Json.h"
#include "engine/device/Folders.h"
#include "engine/onlooker/Onlooker.h"
#include "platform/offerwall/LocalOfferwall.h"
#include "tests/support/LocalService.h"
#include "tests/support/Progression.h"
#include "tests/support/Tournaments.h"

#include <gmock/gmock.h>

using namespace Progression;
using GameServer::QuestData;

namespace {

TEST(Quests, TheNearestComeFirstAndTheClaimedLastAlsoWithATargetOfZero)
{
    const auto quest = [](const char* id, int count, int target, bool claimed = false) {
        return QuestData{.Id = id, .Count = count, .TargetCount = target, .Claimed = claimed};
    };
    std::string order;
    for (const QuestData& each : QuestGoal::SortQuests({quest("f", 5, 5, true), quest("e", 0, 0), quest("c", 1, 4),
                                                        quest("d", 2, 8), quest("b", 3, 4), quest("a", 3, 0)}))
        order += each.Id;
    EXPECT_EQ(order, "abcdef");
}

TEST(Quests, AGoalFinishedByPlayingCountsOnceOnTheBadgeAndPaysOnce)
{
    GameStage game(Player::Calm);
    const auto quests = game.State()->DailyQuests();
    const int ready = 2 + quests.GetAvailableDailyQuestRewardCount() + quests.GetAvailableWeeklyQuestRewardCount();
    EXPECT_EQ(Badge("questButton"), ready);
    const int64_t coins = Balance("Regular");
    const int64_t gems = Balance("Premium");

    game.Tap("#questButton");
    for (int left = 2; left > 0; --left) {
        game.Run(1);
        EXPECT_EQ(Badge("goalsTab"), left);
        game.Tap("Claim");
        Collect(game);
    }
    EXPECT_FALSE(game.CanTap("Claim"));
    EXPECT_EQ(Badge("questButton"), ready - 2);
    EXPECT_EQ(Balance("Regular"), coins + 100);
    EXPECT_EQ(Balance("Premium"), gems + 10);
}

TEST(Quests, TheDaysQuestsFillItsChestWhichOpensOnce)
{
    GameStage game(Player::Rich);
    RulesStage::Do("DEBUG_CompleteQuests", "ActiveDailyQuests");
    game.Tap("#questButton");
    game.Tap("Daily");
    for (const char* points : {"35/100", "70/100", "105/100"}) {
        EXPECT_FALSE(game.CanTap("#rewardButton"));
        game.Tap("Claim");
        game.See(points);
    }
    EXPECT_EQ(Badge("dailyTab"), 1) << "the chest";
    const int waiting = Badge("questButton");
    const int64_t gems = Balance("Premium");
    game.Tap("#rewardButton");
    Collect(game);
    game.See("Today's Chest");
    EXPECT_EQ(Badge("dailyTab"), 0);
    EXPECT_EQ(Badge("questButton"), waiting - 1);
    EXPECT_GE(Balance("Premium"), gems + 5);
    EXPECT_FALSE(game.CanTap("#rewardButton"));

    game.Wait(TimeSpan::FromDays(3));
    game.See("0/100");
    game.SeeNo("Goals");
    EXPECT_EQ(TopScreen(), "DailyQuestScreen");
}

TEST(Quests, ASlowDoubleTapOnAClaimDoesNotLeaveForTheNextQuest)
{
    GameStage game(Player::Rich);
    game.Tap("#questButton");
    game.Tap("Daily");
    game.See("Claim");
    game.Run(1);
    const Vector2 place = Onlooker().FindControl("Claim").value();
    // Two are ready.
    for (int tap = 0; tap < 3; ++tap) {
        game.Play(InputScript().Tap(place));
        game.Run(0.4);
    }
    EXPECT_EQ(TopScreen(), "DailyQuestScreen");
    game.Run(1);
    game.Play(InputScript().Tap(place));
    EXPECT_NE(TopScreen(), "DailyQuestScreen");
}

TEST(Quests, AClaimedWeeklyChestTakesATapAndGivesNothing)
{
    GameStage game(Player::Rich);
    SetBalance("WeeklyQuestPoint", 100);
    game.Tap("#questButton");
    game.Tap("Weekly");
    game.Tap("#rewardButton");
    Collect(game);
    const int64_t gems = Balance("Premium");
    game.Tap("#rewardButton");
    game.Run(2);
    EXPECT_EQ(TopScreen(), "DailyQuestScreen");
    EXPECT_EQ(Balance("Premium"), gems);
}

TEST(Quests, ALevelThatAQuestBringsIsCelebratedOnTheHub)
{
    GameStage game(Player::Calm);
    RulesStage::Do("DEBUG_CompleteQuests", "ActiveWeeklyQuests");
    const int level = game.State()->Cards().GetTeamLevel();
    game.Tap("#questButton");
    game.Tap("Weekly");
    while (game.State()->Cards().GetTeamLevel() == level) {
        game.Tap("Claim");
        Collect(game);
    }
    EXPECT_EQ(TopScreen(), "DailyQuestScreen");
    game.PressBack();
    EXPECT_TRUE(game.RunUntil([] { return TopScreen() == "TeamLevelScreen"; }, 3)) << TopScreen();
}

TEST(Quests, EachButtonLeadsToItsPlace)
{
    GameStage game(Player::Rich);
    game.Tap("#questButton");
    game.Tap("Go");
    EXPECT_EQ(TopScreen(), "ModeSelectScreen");

    const std::pair<const char*, const char*> places[] = {
        {"Store", "StoreScreen"},           {"Store_Bats", "StoreScreen"},   {"Store_Packs", "StoreScreen"},
        {"TeamLevel", "TeamLevelScreen"},   {"Gear", "RosterScreen"},        {"DailyLogin", "DailyLoginRewardsScreen"},
        {"SeasonPass", "SeasonPassScreen"}, {"Event", "ModeSelectScreen"},   {"HubScreen", "HubScreen"},
        {"ClubScreen", "ClubsScreen"},      {"Nowhere", "DailyQuestScreen"}, {"", "DailyQuestScreen"},
    };
    for (const auto& [key, screen] : places) {
        HubScreen::Show();
        game.Tap("#questButton");
        QuestGoal::GoTo(key);
        game.Run(1);
        EXPECT_EQ(TopScreen(), screen) << key;
    }
}

TEST(Quests, EveryShippedQuestLeadsSomewhere)
{
    GameStage game(Player::Rich);
    const Json rules = Json::Parse(Files::ReadText(Folders::Packaged() / "tuning/kitrules.json"));
    for (const auto& [name, set] : rules.At("Quests").Members()) {
        if (set.IsObject()) {
            for (const Json& quest : set.At("Pool").Items())
                EXPECT_TRUE(QuestGoal::GoTo(quest.At("ScreenEvent").AsText()))
                    << quest.At("Id").AsText() << " names a place that QuestDestinations.cpp lacks";
        }
    }
}

TEST(Quests, AStoresButtonLeadsToItsShelfWhereverTheStoreWasLeft)
{
    GameStage game(Player::Rich);
    const std::tuple<const char*, const char*, const char*> shelves[] = {
        {"Store_DailyOffers", "itemsTab", "Players"}, {"Store_Packs", "cardPacksTab", "Packs"},
        {"Store_Bats", "itemsTab", "Bats"},           {"Store_DailyGems", "offersTab", "Daily Gems"},
        {"Store_Premium", "currencyTab", "Gems"},     {"Store_Regular", "currencyTab", "Coins"},
    };
    for (const auto& [key, tab, shelf] : shelves) {
        HubScreen::Show();
        QuestGoal::GoTo(key);
        game.Run(2);
        const auto tabs = StoreScreen::Instance()->Owner()->GetComponentInChildren<TabSystem>();
        EXPECT_EQ(tabs->GetTab(tabs->CurrentTabIndex())->Owner()->Name(), tab) << key;
        EXPECT_TRUE(game.Sees(shelf)) << key;
    }
}

TEST(Quests, AnOfferwallThatDoesNotAnswerIsExcused)
{
    GameStage game(Player::Rich);
    Local<platform::LocalOfferwall>().SetNextReply("RequestContent", {.outcome = platform::StandIn::Outcome::Refused});
    QuestGoal::GoTo("Store_FreeRewards");
    game.See("No Offers");
}

TEST(Quests, AnEventsButtonLeadsToItsRulesThenToItsScreenAndToTheModesWhileAnotherRuns)
{
    GameStage game(Player::Rich);
    const auto placeOf = [&](const char* key) {
        HubScreen::Show();
        DailyQuestScreen::Show();
        QuestGoal::GoTo(key);
        game.Run(1);
        return TopScreen();
    };
    const auto season = TournamentSteps::WaitForEvent(game, GameServer::OpsTuningType::SeasonTournament);
    EXPECT_EQ(placeOf("BossHunt"), "ModeSelectScreen");
    EXPECT_EQ(placeOf("SeriesEvent"), "SeasonTournamentRulesPopupScreen");
    RulesStage::Do("CreateSeasonTournament", season.modeKey, "Rookie");
    EXPECT_EQ(placeOf("SeriesEvent"), "SeasonTournamentScreen");

    const auto hunt = TournamentSteps::WaitForEvent(game, GameServer::OpsTuningType::BossHunt);
    EXPECT_EQ(placeOf("SeriesEvent"), "ModeSelectScreen");
    EXPECT_EQ(placeOf("BossHunt"), "BossHuntRulesPopupScreen");
    RulesStage::Do("EnterBossHuntEvent", hunt.modeId, hunt.modeKey, "Rookie");
    EXPECT_EQ(placeOf("BossHunt"), "BossHuntScreen");
}

TEST(Quests, ClubsThatAreLockedSaySo)
{
    GameStage game(Player::Calm);
    QuestGoal::GoTo("ClubScreen");
    game.See("Clubs open at team level 5");
}

TEST(Quests, TheHintsLeadToTheFirstGoalAndThenToTheDailyTab)
{
    GameStage game(Player::Calm);
    RulesStage::WinMatch();
    RulesStage::WinMatch();
    RulesStage::Do("Debug_ResetCallouts");
    DailyQuestScreen::Show();
    game.See("This one is on the house");
    game.Tap("Claim");
    Collect(game);
    EXPECT_FALSE(game.CanTap("Weekly"));
    game.Tap("Daily");
    game.See("Finish quests to fill the bar");
}

TEST(Achievements, ThoseToClaimStandFirstAndAStepPaysOnceHoweverOftenTheScreenWasOpened)
{
    GameStage game(Player::Rich);
    const auto achievements = game.State()->Achievements();
    const int completed = achievements.GetCompletedAchievementsCount();
    const int64_t gems = Balance("Premium");
    AchievementsScreen::Show();
    game.PressBack();
    AchievementsScreen::Show();

    game.See("37 / 5");
    game.Tap("#claimButton");
    game.See("37 / 25");
    game.See(Format("{0} of {1} completed", completed + 1, achievements.GetAchievementsCount()));
    EXPECT_EQ(Balance("Premium"), gems + achievements.GetPremiumReward("matches", 0));
}

} // namespace

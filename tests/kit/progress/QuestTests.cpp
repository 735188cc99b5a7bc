#include "tests/kit/progress/Progress.h"

#include <set>

namespace kit::test {
namespace {

using namespace testing;

constexpr std::string_view kQuests = "dailyquests_manager";

Options WithDailyQuests(const json::value& pool)
{
    json::value tuning = R"({"kitrules": {"Quests": {"Daily": {"Count": 99, "Pool": []}}}})"_json;
    tuning.at_pointer("/kitrules/Quests/Daily/Pool") = pool;
    return {.tuning = tuning};
}

json::array DailyQuests(Kit& kit)
{
    return kit.Ask(kQuests, "get_active_daily_quests").as_array();
}

std::vector<int64_t> DailyCounts(Kit& kit)
{
    std::vector<int64_t> counts;
    for (const json::value& quest : DailyQuests(kit))
        counts.push_back(quest.at("Count").as_int64());
    return counts;
}

TEST(Quests, AWeekOfDailyQuestsOpensAChestEachDay)
{
    Kit kit;
    std::set<std::string> seen;
    for (int day = 0; day < 7; ++day) {
        SCOPED_TRACE(day);
        EXPECT_EQ(kit.Ask(kQuests, "get_active_daily_end_time"), kStartTime + (day + 0.5) * kDay);
        EXPECT_EQ(kit.Ask(kQuests, "get_active_weekly_end_time"), kStartTime + 6.5 * kDay);
        EXPECT_EQ(kit.Ask(kQuests, "is_first_time_quest_available"), day < 3 ? 1 : 0);
        EXPECT_THAT(DailyCounts(kit), ElementsAre(0, 0, 0));
        EXPECT_EQ(kit.Command("GrantDailyProgressReward", 4), kNoPendingReward);

        for (const json::value& quest : DailyQuests(kit)) {
            seen.emplace(quest.at("Id").as_string());
            kit.Command("IncrementQuestProgress", quest.at("Key"), quest.at("TargetCount"));
            Collect(kit, kit.Command("GrantDailyQuestReward", quest.at("Id")));
        }
        EXPECT_THAT(kit.Ask(kQuests, "get_daily_quest_progress"), Includes(R"({"Current": 105, "Target": 100})"_json));
        EXPECT_THAT(Collect(kit, kit.Command("GrantDailyProgressReward", 4)),
                    Includes(R"({"rewardId": "matchwin_silver_free", "currency": {"Energy": 3}})"_json));
        EXPECT_EQ(kit.Ask(kQuests, "get_daily_quest_progress").at_pointer("/Rewards/4/Claimed"), true);
        EXPECT_EQ(kit.Command("GrantDailyProgressReward", 4), kNoPendingReward);

        kit.SetBalance("WeeklyQuestPoint", 10);
        Travel(kit, kDay);
        EXPECT_EQ(kit.Ask(kQuests, "is_update_required", kit.Now()), 1);
        kit.Command("AttemptUpdateQuests");
        EXPECT_EQ(kit.Ask(kQuests, "is_update_required", kit.Now()), 0);
        EXPECT_EQ(kit.Balance("WeeklyQuestPoint"), day < 6 ? 10 : 0);
    }
    EXPECT_THAT(seen, SizeIs(Gt(3)));
}

TEST(Quests, AClaimRaisesTheXpAtOnceAndBringsTheRestWithThePost)
{
    Kit kit(WithDailyQuests(R"([{"Id": "win", "Key": "MatchesWon", "TargetCount": 1,
        "Rewards": {"Currency": {"XP": 60, "DailyQuestPoint": 45}}}])"_json));
    PlayFreeMatch(kit, 0, 1);
    PlayFreeMatch(kit, 1, 0, 0, "PRACTICE, BOT");
    EXPECT_EQ(kit.Command("GrantDailyQuestReward", "win"), kNoPendingReward);
    PlayFreeMatch(kit, 1, 0);
    EXPECT_EQ(kit.Ask(kQuests, "get_available_daily_rewards_count"), 1);
    EXPECT_EQ(kit.Ask(kQuests, "get_daily_quest_xp", "win"), 60);
    EXPECT_EQ(kit.Command("GrantWeeklyQuestReward", "win"), kNoPendingReward);

    const int64_t xp = kit.Balance("XP");
    const json::value claim = kit.Command("GrantDailyQuestReward", "win");
    EXPECT_EQ(kit.Balance("XP"), xp + 60);
    EXPECT_EQ(kit.Ask("cards_manager", "get_team_level"), 1);
    EXPECT_EQ(DailyQuests(kit)[0].at("Claimed"), true);
    EXPECT_EQ(Collect(kit, claim).at("currency"), R"({"DailyQuestPoint": 45})"_json);
    EXPECT_EQ(kit.Command("GrantDailyQuestReward", "win"), kNoPendingReward);

    EXPECT_EQ(kit.Command("GrantDailyProgressReward", 5), kNoPendingReward);
    EXPECT_EQ(Collect(kit, kit.Command("GrantDailyProgressReward", 4)).at("currency"),
              R"({"Regular": 40, "Energy": 3})"_json);
}

TEST(Quests, ReportsAddUpKeepTheBestOrCountOnceADay)
{
    Options options = WithDailyQuests(R"([
        {"Id": "gifts", "Key": "DonateClub", "TargetCount": 5},
        {"Id": "streak", "Key": "BossHitStreak", "TargetCount": 9},
        {"Id": "rank", "Key": "Rank", "TargetCount": 3, "StartValue": 10},
        {"Id": "visit", "Key": "Login", "TargetCount": 4},
        {"Id": "league", "Key": "MinLeaguePlacement_20", "TargetCount": 4},
        {"Id": "coins", "Key": "RegularEarned", "TargetCount": 99},
        {"Id": "later", "Key": "ClubJoin", "TargetCount": 1, "RequiredLevel": 3}])"_json);
    options.tuning.at_pointer("/kitrules/Quests/Daily").as_object()["Duration"] = 7 * kDay;
    Kit kit(options);
    for (const int value : {4, 6, 5}) {
        kit.Command("IncrementQuestProgress", "DonateClub", value);
        kit.Command("SetMaxQuestProgress", "BossHitStreak", value);
        kit.Command("SetMinQuestProgress", "Rank", value);
        kit.Command("IncrementQuestProgress", "Login", 1);
        kit.Command("IncrementQuestProgress", "MinLeaguePlacement_20", 1);
    }
    kit.Command("Debug_GrantCurrency", "Regular", "30");
    kit.Command("Debug_GrantCurrency", "Regular", "-10");
    EXPECT_THAT(DailyCounts(kit), ElementsAre(5, 6, 4, 1, 1, 30));
    EXPECT_EQ(kit.Ask(kQuests, "is_tracking_stat", "Rank"), 1);
    EXPECT_EQ(kit.Ask(kQuests, "is_tracking_stat", "DonateClub"), 0);

    Travel(kit, kDay);
    kit.Command("IncrementQuestProgress", "Login", 1);
    kit.Command("SetMinQuestProgress", "Rank", 3);
    EXPECT_THAT(DailyCounts(kit), ElementsAre(5, 6, 3, 2, 1, 30));
    EXPECT_EQ(kit.Ask(kQuests, "get_available_daily_rewards_count"), 2);
}

TEST(Quests, AMatchThatEndsAfterMidnightCountsForTheNewDay)
{
    Kit kit(WithDailyQuests(R"([{"Id": "runs", "Key": "HomeRuns", "TargetCount": 9}])"_json));
    PlayFreeMatch(kit, 3, 0, 3);
    Travel(kit, 13 * kHour);
    PlayFreeMatch(kit, 2, 0, 2);
    kit.Command("AttemptUpdateQuests");
    EXPECT_THAT(DailyCounts(kit), ElementsAre(2));
}

Options WithTwoQuestsForTheBar()
{
    return WithDailyQuests(R"([
        {"Id": "a", "Key": "A", "TargetCount": 1, "Rewards": {"Currency": {"DailyQuestPoint": 50, "XP": 1, "Fame": 1}}},
        {"Id": "b", "Key": "B", "TargetCount": 1, "Rewards": {"Currency": {"DailyQuestPoint": 50, "XP": 2, "Fame": 2}}}
    ])"_json);
}

TEST(Quests, WhatWasEarnedButNotClaimedIsPaidOnceAndInOneHoweverLongThePlayerStaysAway)
{
    Kit kit(WithTwoQuestsForTheBar());
    kit.Command("IncrementQuestProgress", "B", 1);
    kit.Command("IncrementQuestProgress", "MatchesWon", 2);
    kit.Wait(100 * kDay);
    kit.Relaunch();
    kit.Command("AttemptUpdateQuests");
    EXPECT_EQ(CollectAtHub(kit).at("currency"), R"({"Premium": 10, "Fame": 2})"_json) << "half a bar opens no chest";
    EXPECT_EQ(kit.Balance("XP"), 22);
    EXPECT_EQ(kit.Balance("DailyQuestPoint"), 0);
}

TEST(Quests, OneThatWasDoneIsPaidOnceWhenAnUpdateDropsIt)
{
    Kit kit(WithTwoQuestsForTheBar());
    kit.Command("IncrementQuestProgress", "A", 1);
    kit.Command("IncrementQuestProgress", "B", 1);
    Collect(kit, kit.Command("GrantDailyQuestReward", "a"));
    kit.InstallUpdate(R"({"kitrules": {"Quests": {"Daily": {"Pool": []}}}})"_json);
    EXPECT_EQ(CollectAtHub(kit).at("currency"), R"({"Fame": 2})"_json);
    EXPECT_EQ(kit.Balance("XP"), 3);
    EXPECT_EQ(kit.Balance("DailyQuestPoint"), 100);
}

TEST(Quests, AnotherTakesThePlaceOfOneThatAnUpdateDropsBeforeItIsDone)
{
    Kit kit(WithDailyQuests(
        R"([{"Id": "a", "Key": "A", "TargetCount": 9}, {"Id": "b", "Key": "B", "TargetCount": 9}])"_json));
    kit.Command("IncrementQuestProgress", "A", 4);
    kit.Command("IncrementQuestProgress", "B", 5);
    kit.InstallUpdate(R"({"kitrules": {"Quests": {"Daily": {"Pool": [
        {"Id": "b", "Key": "B", "TargetCount": 9}, {"Id": "c", "Key": "C", "TargetCount": 9}]}}}})"_json);
    EXPECT_THAT(DailyCounts(kit), ElementsAre(5, 0));
}

TEST(Quests, AClaimAfterMidnightFillsTheOldBarAndCostsNoOtherReward)
{
    Kit kit(WithTwoQuestsForTheBar());
    kit.Command("DEBUG_CompleteQuests", "ActiveDailyQuests");
    kit.Wait(12 * kHour);
    Collect(kit, kit.Command("GrantDailyQuestReward", "a"));
    EXPECT_EQ(kit.Balance("DailyQuestPoint"), 0);
    EXPECT_EQ(kit.Command("GrantDailyQuestReward", "b"), kNoPendingReward);
    EXPECT_THAT(CollectAtHub(kit), Includes(R"({"rewardId": "matchwin_silver_free", "currency": {"Energy": 3}})"_json));
    EXPECT_EQ(kit.Balance("XP"), 3);
    EXPECT_EQ(kit.Balance("Fame"), 3);
}

TEST(Quests, TheScreenOpensAfterSomeMatchesButTheFirstGoalsAreThereAtOnce)
{
    Kit kit;
    PlayFreeMatch(kit, 1, 0);
    EXPECT_EQ(kit.Ask(kQuests, "get_matches_required_for_daily_quest_screen"), 2);
    EXPECT_EQ(kit.Ask(kQuests, "is_daily_quest_available"), 0);
    kit.Command("DEBUG_CompleteQuests", "ActiveFirstDayQuests");
    for (const json::value goals = kit.Ask(kQuests, "get_active_first_day_quests");
         const auto& goal : goals.as_array()) {
        EXPECT_EQ(kit.Ask(kQuests, "get_first_day_quests_complete"), 0);
        Collect(kit, kit.Command("GrantFirstTimeQuestReward", goal.at("Id")));
    }
    EXPECT_EQ(kit.Ask(kQuests, "get_first_day_quests_complete"), 1);
    EXPECT_EQ(kit.Document("/GameData/User/CalloutState/GetLoginReward"), true);
    PlayFreeMatch(kit, 1, 0);
    PlayFreeMatch(kit, 1, 0);
    EXPECT_EQ(kit.Ask(kQuests, "is_daily_quest_available"), 1);
}

TEST(Quests, SeasonQuestsGiveTicketsAndEndWithTheirSeason)
{
    Kit kit({.tuning = {{"kitrules", {{"SeasonPass", {{"Start", kStartTime}, {"Duration", 10 * kDay}}}}}}});
    kit.Command("DEBUG_ForceCompleteAllSeasonPassChallenges");
    constexpr std::pair<const char*, const char*> kSets[] = {
        {"get_active_season_pass_day_quests", "GrantSeasonPassDayQuestReward"},
        {"get_active_season_pass_week_quests", "GrantSeasonPassWeekQuestReward"},
        {"get_active_season_pass_quests", "GrantSeasonPassSeasonQuestReward"}};
    for (const auto& [list, claim] : kSets)
        Collect(kit, kit.Command(claim, kit.Ask(kQuests, list).at_pointer("/0/Id")));
    EXPECT_EQ(kit.Balance("SeasonTicket"), 3 + 8 + 15);
    EXPECT_EQ(kit.Ask(kQuests, "get_available_season_rewards_count"), 4);
    kit.Command("DEBUG_ForceUpdateSeasonPass");
    EXPECT_EQ(kit.Ask(kQuests, "get_available_season_rewards_count"), 0);

    Travel(kit, 8 * kDay + kHour);
    kit.Command("AttemptUpdateQuests");
    const double end = kStartTime + 10 * kDay;
    const json::object last{{"has_additional_quests", 0}, {"end_time", end}};
    EXPECT_THAT(kit.Ask(kQuests, "get_seasonpass_update_info", kit.Now()),
                Includes({{"timeRemaining", end},
                          {"daily", {{"has_additional_quests", 1}, {"end_time", 23.0 * kHour}}},
                          {"weekly", last},
                          {"quests", last}}));
}

TEST(Quests, CheatsMoveTheCountsOfOneSet)
{
    Kit kit(WithDailyQuests(R"([{"Id": "up", "Key": "A", "TargetCount": 5},
        {"Id": "down", "Key": "B", "TargetCount": 3, "StartValue": 10}])"_json));
    const std::pair<const char*, std::vector<int64_t>> cheats[] = {
        {"DEBUG_AlmostFinishQuests", {4, 4}}, {"DEBUG_CompleteQuests", {5, 3}}, {"DEBUG_SetQuestsToZero", {0, 10}}};
    for (const auto& [cheat, counts] : cheats) {
        kit.Command(cheat, "ActiveDailyQuests");
        EXPECT_EQ(DailyCounts(kit), counts) << cheat;
        EXPECT_EQ(kit.Ask(kQuests, "get_available_weekly_rewards_count"), 0);
    }
}

// Does once each thing that the content's quests and achievements may ask for.
void DoEverything(Kit& kit)
{
    kit.Command("Debug_GrantBats", "maple_bat", 1);
    kit.EditSave(R"({"GameData": {"Bats": {"ActiveBat": "maple_bat"},
        "Cards": {"Owned": {"Catcher0": {"Duplicates": 10}}}}})"_json);
    PlayFreeMatch(kit, 1, 0, 1);
    kit.Command("LevelUpCard", "Catcher0");
    kit.Command("Debug_GrantCrate", "bronze", false);
    kit.Command("Debug_GrantCurrency", "Premium", "-1");
    for (const char* reportedByClient : {"Login", "DonateClub", "MinSeasonPlacement_20"})
        kit.Command("IncrementQuestProgress", reportedByClient, 1);
    kit.Command("SendAppRequest", "facebook", "Invite", "friend", "request-1");
    kit.Command("SendAppRequest", "facebook", "Gift", "friend", "request-2");
}

TEST(Quests, EveryQuestAndAchievementOfTheContentIsCountedBySomething)
{
    json::array pool;
    for (const json::value sets = Kit().Tuning("kitrules", "/Quests"); const auto& [name, set] : sets.as_object())
        if (set.is_object())
            for (json::value quest : set.at("Pool").as_array()) {
                quest.as_object().erase("RequiredLevel");
                quest.at("TargetCount") = 1;
                pool.push_back(quest);
            }

    Kit kit(WithDailyQuests(pool));
    DoEverything(kit);
    EXPECT_THAT(DailyQuests(kit), SizeIs(pool.size()));
    for (const json::value& quest : DailyQuests(kit))
        EXPECT_NE(quest.at("Count"), 0) << quest.at("Id") << " counts nothing that DoEverything does";
    for (const json::value ids = kit.Tuning("achievements", "/ActiveAchievements"); const auto& id : ids.as_array())
        EXPECT_EQ(kit.Ask("achievements_manager", "get_progress", id), 1) << id;
}

} // namespace
} // namespace kit::test

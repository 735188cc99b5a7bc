#include "tests/kit/events/Events.h"

namespace kit::test {
namespace {

using namespace testing;

// Three days and one of pause, from kStartTime.
Options WithContest(const char* root, json::value tuning, const char* key)
{
    const json::object rotation{
        {"Start", kStartTime}, {"Duration", 3 * kDay}, {"Interval", kDay}, {"Order", json::array(1, key)}};
    tuning.as_object()["Schedule"] = {{"ActiveSchedule", "default"},
                                      {"Schedules", json::object{{"default", rotation}}}};
    return {.tuning = json::object{{root, tuning}}};
}

Options WithMode(bool isCumulative = false)
{
    json::value modes = R"({"RequiredMatches": 0, "GameModes": {"pennant_race": {
        "DailyFreeEntriesCount": 1, "DailyMaxEntriesCount": 4, "RewardedVideo": 1,
        "EntryCost": {"Regular": 100}, "TicketCost": {"Premium": 10},
        "EventBatSecialPrices": {"maple_bat": {"Premium": 4}, "season_bat": {"Premium": 5}},
        "Thresholds": [{"Points": 50, "RewardCrateId": "gold"}, {"Points": 25, "RewardCrateId": "silver"},
                       {"Points": 10, "RewardCrateId": "bronze"}]}}})"_json;
    modes.at_pointer("/GameModes/pennant_race").as_object()["EnableCumulativeScores"] = isCumulative;
    return WithContest("gamemodes", modes, "pennant_race");
}

json::value ActiveMode(Kit& kit)
{
    return kit.Ask("game_modes_manager", "get_active_game_mode", kit.Now());
}

std::vector<std::string> PlayMode(Kit& kit, const json::value& id, int64_t score)
{
    kit.Command("StartGameModeMatch", id, "pennant_race");
    kit.Command("EndGameModeMatch", id, score);
    return PackagedCrates(kit, "FinishGameModeMatch");
}

TEST(GameModes, RunAndPauseByTheRotation)
{
    Kit kit(WithMode());
    EXPECT_THAT(ActiveMode(kit), Includes({{"Key", "pennant_race"},
                                           {"EndTime", kStartTime + 3 * kDay},
                                           {"ResetTimes", {kStartTime + kDay, kStartTime + 2 * kDay}}}));
    kit.Command("VisitedCurrentGameModeScreen");
    EXPECT_EQ(kit.Ask("game_modes_manager", "has_visited_current_game_mode", kit.Now()), 1);

    kit.Wait(3 * kDay);
    EXPECT_EQ(ActiveMode(kit),
              (json::object{{"IntervalStartTime", kStartTime + 3 * kDay}, {"IntervalEndTime", kStartTime + 4 * kDay}}));
    kit.Wait(kDay);
    EXPECT_EQ(kit.Ask("game_modes_manager", "has_visited_current_game_mode", kit.Now()), 0);
}

TEST(GameModes, ARotationThatDoesNotRepeatEnds)
{
    Options options = WithMode();
    options.tuning.at_pointer("/gamemodes/Schedule/Schedules/default").as_object()["Repeat"] = false;
    Kit kit(options);
    kit.Wait(3 * kDay);
    EXPECT_EQ(ActiveMode(kit), json::object());
}

TEST(GameModes, EntriesAreFreeThenTicketsThenPaidUpToTheDailyLimit)
{
    Kit kit(WithMode());
    const json::value id = ActiveMode(kit).at("Id");
    const json::value freeEntry = R"({"cost": {}})"_json;
    const auto start = [&] { return kit.Command("StartGameModeMatch", id, "pennant_race"); };
    const auto ask = [&](const char* method) { return kit.Ask("game_modes_manager", method, id, "pennant_race"); };
    kit.SetBalance("Regular", 0);
    kit.SetBalance("Premium", 15);

    start();
    start();
    EXPECT_EQ(ask("get_remaining_entries_available"), 3) << "the second could not be paid";
    EXPECT_EQ(ask("has_free_entry_available"), 0);

    kit.Command("GameModePremiumPurchaseTicket", "pennant_race");
    kit.Command("GameModePremiumPurchaseTicket", "pennant_race");
    EXPECT_EQ(kit.Balance("Premium"), 5);
    kit.Command("GetAdViewReward", "pennant_race");
    kit.Command("GetAdViewReward", "pennant_race");
    EXPECT_EQ(ask("get_remaining_free_entries_available"), 2);

    kit.SetBalance("Regular", 500);
    EXPECT_THAT((std::vector{start(), start(), start(), start()}),
                ElementsAre(freeEntry, freeEntry, R"({"cost": {"Regular": 100}})"_json, nullptr));
    EXPECT_EQ(kit.Balance("Regular"), 400);
    EXPECT_EQ(ask("has_entry_available"), 0);

    kit.Wait(kDay);
    EXPECT_EQ(kit.Ask("game_modes_manager", "can_reset_daily_entry_count", id, kit.Now()), 1);
    EXPECT_EQ(start(), freeEntry);
    EXPECT_EQ(kit.Ask("game_modes_manager", "can_reset_daily_entry_count", id, kit.Now()), 0);
    EXPECT_EQ(ask("get_remaining_entries_available"), 3);
}

TEST(GameModes, ATicketOutlastsARunThatEndsBeforeItIsUsed)
{
    Kit kit(WithMode());
    kit.SetBalance("Premium", 10);
    kit.Command("GameModePremiumPurchaseTicket", "pennant_race");
    kit.Wait(4 * kDay);
    const json::value id = ActiveMode(kit).at("Id");
    const auto free = [&] { return kit.Ask("game_modes_manager", "get_remaining_free_entries_available", id); };
    EXPECT_EQ(free(), 2);
    kit.Command("StartGameModeMatch", id, "pennant_race");
    kit.Command("StartGameModeMatch", id, "pennant_race");
    EXPECT_EQ(free(), 0);
}

TEST(GameModes, ATicketOfAnOlderSaveStaysGood)
{
    Kit kit(WithMode());
    kit.SetBalance("Premium", 10);
    kit.Command("GameModePremiumPurchaseTicket", "pennant_race");
    const std::string id(ActiveMode(kit).at("Id").as_string());
    const json::object run{{id, {{"Tickets", 1}}}};
    kit.EditSave({{"KitData", {{"GameModes", {{"Tickets", 0}, {"Runs", run}}}}}});
    ASSERT_TRUE(kit.Relaunch());
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_remaining_free_entries_available", id), 2);
}

TEST(GameModes, EachThresholdPaysOnceInARun)
{
    Kit kit(WithMode());
    const json::value id = ActiveMode(kit).at("Id");
    kit.Command("EndGameModeMatch", id, 99);
    EXPECT_THAT(PackagedCrates(kit, "FinishGameModeMatch"), IsEmpty()) << "no match was started";

    EXPECT_THAT(PlayMode(kit, id, 25), ElementsAre("silver", "bronze"));
    EXPECT_EQ(kit.Ask("game_modes_manager", "has_claimed_reward_index", id, 1), 1);
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_rewards_left_count", id), 1);
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_reward_indices_based_on_score", id, 30), "[1, 2]"_json);
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_reward_crate_ids_by_score", id, 50), R"(["gold"])"_json);
    EXPECT_THAT(PlayMode(kit, id, 50), ElementsAre("gold"));
    EXPECT_EQ(kit.Ask("game_modes_manager", "has_rewards_left", id), 0);

    kit.Command("DEBUG_ClearParticipatingGameModes");
    kit.Command("Debug_PlayGameMode", id, 10);
    EXPECT_THAT(PackagedCrates(kit, "FinishGameModeMatch"), ElementsAre("bronze"));

    for (int run = 0; run < 2; ++run) {
        kit.Wait(4 * kDay);
        EXPECT_THAT(PlayMode(kit, ActiveMode(kit).at("Id"), 10), ElementsAre("bronze"));
    }
    EXPECT_EQ(kit.Document("/GameData/GameModes/ParticipatingGameModes").as_object().size(), 3);
}

TEST(GameModes, AMatchThatWasOverCountsThoughTheProgramEndedBeforeItsResults)
{
    Kit kit(WithMode());
    const json::value id = ActiveMode(kit).at("Id");
    kit.Command("StartGameModeMatch", id, "pennant_race");
    kit.Command("DecideGameModeMatch", 12);
    kit.Relaunch();
    EXPECT_EQ(kit.Ask("game_modes_core", "get_high_score", id, kit.Now()), 12);
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"),
                Includes(R"([{"type": 32, "crateKey": "bronze"}])"_json));

    kit.Command("EndGameModeMatch", id, 60);
    EXPECT_THAT(PackagedCrates(kit, "FinishGameModeMatch"), IsEmpty()) << "it has been booked";

    kit.Command("StartGameModeMatch", id, "pennant_race");
    kit.Command("DecideGameModeMatch", 90);
    kit.Command("AbandonGameModeMatch");
    kit.Relaunch();
    EXPECT_EQ(kit.Ask("game_modes_core", "get_high_score", id, kit.Now()), 12);
    EXPECT_THAT(PlayMode(kit, id, 60), ElementsAre("gold", "silver"));
}

TEST(GameModes, TheScoreStandsForADayOrForTheWholeRun)
{
    for (const bool isCumulative : {false, true}) {
        Kit kit(WithMode(isCumulative));
        const json::value id = ActiveMode(kit).at("Id");
        const auto score = [&] { return kit.Ask("game_modes_core", "get_high_score", id, kit.Now()); };
        PlayMode(kit, id, 8);
        PlayMode(kit, id, 5);
        EXPECT_EQ(score(), 8);

        kit.Wait(kDay);
        EXPECT_EQ(score(), isCumulative ? 8 : 0);
        PlayMode(kit, id, 9);
        EXPECT_EQ(score(), 9);
    }
}

TEST(GameModes, SellTheirBatsAndUseThemUp)
{
    Kit kit(WithMode());
    const json::value seasonBat = kit.Tuning("bats", "/SeasonBatSchedule/Schedules/default/Order/0");
    const auto buy = [&](const json::value& bat) {
        return kit.Command("PurchaseSpecialBatOffer", bat, "GameMode").at("Success");
    };
    kit.SetBalance("Premium", 12);

    EXPECT_THAT((std::vector{buy("no_bat"), buy("maple_bat"), buy(seasonBat), buy("maple_bat")}),
                ElementsAre(false, true, true, false));
    EXPECT_EQ(kit.Balance("Premium"), 3);

    kit.EditSave(R"({"GameData": {"Bats": {"ActiveBat": "maple_bat"}}})"_json);
    PlayMode(kit, ActiveMode(kit).at("Id"), 0);
    EXPECT_EQ(kit.Ask("bats_manager", "get_last_used_bat"), "maple_bat");
    EXPECT_EQ(kit.Ask("bats_manager", "get_bat_count", "maple_bat"), 0);
}

TEST(Race, WinsHomeRunsBatsAndChallengesEarnFameUntilItEnds)
{
    Kit kit(WithContest("metagames", R"({"Settings": {"MinGP": 0}, "Metagames": {"big_swing_race": {
        "BatBonuses": {"maple_bat": [7.0, 3.0]},
        "ScoreRewards": {"Wins": 10, "HomeRuns": 1, "DoubleHomeRuns": 2, "TripleHomeRuns": 4, "GrandSlams": 8},
        "Tiers": [{"Challenges": {"Wins": 2, "DoubleHomeRuns": 2},
                   "Rewards": {"Currency": {"Regular": 5}, "Score": 100}}]}}})"_json,
                        "big_swing_race"));
    kit.EditSave(R"({"GameData": {"Bats": {"Owned": {"maple_bat": 1}}}})"_json);
    const auto ask = [&](const char* method) { return kit.Ask("metagame_manager", method, "big_swing_race"); };
    const auto fameOf = [](const json::value& answer) { return answer.at_pointer("/rewards/currency/Fame"); };
    const std::string run = ask("get_uid").as_string().c_str();
    EXPECT_EQ(ask("get_active_metagame"), "big_swing_race");
    EXPECT_EQ(ask("get_metagame_data").at(run).at_pointer("/MatchData/Wins"), 0);

    // Three own home runs, one a grand slam. The statistics count the opponent's grand slam too.
    StartEventMatch(kit, "");
    const json::value won = kit.Command("EndMatch", R"({"opponentMatchStats": {"score": 4}, "userMatchStats": {
        "score": 7, "battersStats": {"Catcher0": {"cardId": "Catcher0", "stats": [3, 3, 0, 0, 0, 3, 7, 0, 1, 0, 0, 0]}}}})",
                                        R"({"SingleHomeRuns": 1, "DoubleHomeRuns": 1, "GrandSlams": 2})");
    EXPECT_EQ(fameOf(won), 10 + 1 + 2 + 8 + 100);
    EXPECT_EQ(ask("get_metagame_data").at(run).at("MatchData"),
              R"({"Wins": 1, "HomeRuns": 1, "DoubleHomeRuns": 1, "TripleHomeRuns": 0, "GrandSlams": 1})"_json);

    StartEventMatch(kit, "", "maple_bat");
    EXPECT_EQ(fameOf(EndEventMatch(kit, 0, 1)), 3);
    EXPECT_EQ(won.at("challengeCoins"), 5);

    kit.Wait(3 * kDay);
    StartEventMatch(kit, "");
    EndEventMatch(kit, 1, 0);
    EXPECT_EQ(ask("is_metagame_active"), 0);
    EXPECT_EQ(ask("get_score"), 124.0);
    kit.Wait(kDay);
    EXPECT_EQ(ask("get_score"), 0.0);
    EXPECT_EQ(ask("get_active_time_remaining"), 3.0 * kDay);
}

TEST(Race, AMatchThatOutlastsItStillCountsAndTheStandingsWaitForIt)
{
    Kit kit(WithContest("metagames", R"({"Settings": {"MinGP": 0}, "Metagames": {"big_swing_race": {
        "EnableLeaderboard": true, "ScoreRewards": {"Wins": 10}, "Tiers": []}}})"_json,
                        "big_swing_race"));
    const auto final = [&] { return kit.Request("GetMetagameLeaderboard", 0).node.at("Prev"); };
    StartEventMatch(kit, "");
    EndEventMatch(kit, 1, 0);
    StartEventMatch(kit, "");
    kit.Wait(3 * kDay);
    EXPECT_EQ(final(), nullptr);
    EndEventMatch(kit, 1, 0);
    EXPECT_THAT(final(), Includes(R"({"MyTeam": {"score": 20}})"_json));
}

TEST(Race, TheOpponentsHomeRunsAreNotCreditedToThePlayer)
{
    struct Batter {
        int homeRuns, runsBattedIn;
    };
    const auto side = [](Batter batter) {
        const json::object row{{"stats", json::array{0, 0, 0, 0, 0, batter.homeRuns, batter.runsBattedIn}}};
        return json::object{{"score", batter.runsBattedIn}, {"battersStats", json::object{{"Catcher0", row}}}};
    };
    const struct {
        Batter own, opponent;
        const char* ofBothSides;
        const char* credited;
    } cases[] = {
        {{1, 1}, {1, 2}, R"({"DoubleHomeRuns": 1})", R"({"HomeRuns": 1, "DoubleHomeRuns": 0})"},
        {{1, 3}, {1, 3}, R"({"TripleHomeRuns": 1})", R"({"HomeRuns": 1, "TripleHomeRuns": 0})"},
        {{1, 2},
         {1, 3},
         R"({"DoubleHomeRuns": 1, "TripleHomeRuns": 1})",
         R"({"DoubleHomeRuns": 1, "TripleHomeRuns": 0})"},
        {{1, 3},
         {1, 2},
         R"({"DoubleHomeRuns": 1, "TripleHomeRuns": 1})",
         R"({"DoubleHomeRuns": 0, "TripleHomeRuns": 1})"},
        {{2, 3}, {0, 5}, R"({"DoubleHomeRuns": 1})", R"({"HomeRuns": 1, "DoubleHomeRuns": 1})"},
    };
    for (const auto& [own, opponent, ofBothSides, credited] : cases) {
        Kit kit(WithContest("metagames", R"({"Settings": {"MinGP": 0}})"_json, "big_swing_race"));
        StartEventMatch(kit, "");
        const json::object report{{"userMatchStats", side(own)}, {"opponentMatchStats", side(opponent)}};
        kit.Command("EndMatch", json::serialize(report), ofBothSides);
        const json::value runs = kit.Ask("metagame_manager", "get_metagame_data", "big_swing_race");
        EXPECT_THAT(runs.as_object().begin()->value().at("MatchData"), Includes(json::parse(credited))) << report;
    }
}

TEST(Race, SellsItsBatsOnlyWhileItRuns)
{
    Kit kit(WithContest("metagames", R"({"Metagames": {"big_swing_race": {
        "EventBatSecialPrices": {"maple_bat": {"Premium": 3}}}}})"_json,
                        "big_swing_race"));
    const auto buy = [&] { return kit.Command("PurchaseSpecialBatOffer", "maple_bat", "Metagame").at("Success"); };
    kit.SetBalance("Premium", 10);
    EXPECT_EQ(buy(), true);
    kit.Wait(3 * kDay);
    EXPECT_EQ(buy(), false);
    EXPECT_EQ(kit.Balance("Premium"), 7);
    EXPECT_EQ(kit.Ask("bats_manager", "get_bat_count", "maple_bat"), 1);
}

} // namespace
} // namespace kit::test

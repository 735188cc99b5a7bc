#include "tests/kit/events/Events.h"

namespace kit::test {
namespace {

using namespace testing;

TEST(BatTournament, AWinWithAFeaturedBatPaysItsBonus)
{
    Kit kit(WithEvent("BatTournament", "bats", R"({"battournament": {"Tournaments": {"bats": {"BatBonusMapping": {
        "maple_bat": [{"Weight": 0, "Bonus": 1.0}, {"Weight": 1, "Bonus": 1.5}]}}}}})"_json));
    kit.EditSave(R"({"GameData": {"Bats": {"Owned": {"maple_bat": 2}}}})"_json);
    kit.Command("UpdateBatTournamentMode", RunningEventId(kit), "bats");
    EXPECT_THAT(kit.Ask("game_modes_core", "get", "ParticipatingBatTournament"),
                Includes(json::object{{"EventId", RunningEventId(kit)}}));
    EXPECT_EQ(kit.Ask("bats_manager", "get_active_event_participating_bats", kit.Now()), R"(["maple_bat"])"_json);

    EXPECT_EQ(StartEventMatch(kit, "bats").at_pointer("/matchInput/opType"), "BatTournament");
    const json::value plain = EndEventMatch(kit, 1, 0);
    EXPECT_EQ(plain.at("batTournamentData"), nullptr);
    StartEventMatch(kit, "bats", "maple_bat");
    EXPECT_EQ(EndEventMatch(kit, 0, 1).at("batTournamentData"), nullptr);

    StartEventMatch(kit, "bats", "maple_bat");
    const int64_t pot = plain.at_pointer("/rewards/currency/Regular").as_int64();
    const int64_t before = kit.Balance("Regular");
    const json::value won = EndEventMatch(kit, 1, 0);
    EXPECT_THAT(won.at("batTournamentData"),
                Includes({{"batId", "maple_bat"}, {"bonusCoins", pot * 3 / 2}, {"rewardGroup", 3}}));
    EXPECT_EQ(won.at_pointer("/rewards/currency/Regular"), pot * 5 / 2);
    EXPECT_EQ(kit.Balance("Regular"), before + pot * 5 / 2);
}

Options WithLadder()
{
    return WithEvent("EliminationTournament", "cup", R"({"eliminationtournament": {"Tournaments": {"cup": {
        "LossesAllowed": 1, "Difficulties": {
            "Rookie": {"RequiredTeamLevel": 0, "TournamentEntryCost": {"Regular": 200},
                       "BuyBackCosts": [{"Premium": 1}, {"Premium": 10}],
                       "Matches": [{"RewardCrate": "bronze"}, {"RewardCrate": "gold"}]},
            "Pro": {"RequiredTeamLevel": 5, "TournamentEntryCost": {}}}}}}})"_json);
}

json::value Ladder(Kit& kit)
{
    return kit.Ask("game_modes_core", "get_participating_game_mode", "EliminationTournament");
}

TEST(Elimination, TheLadderIsClimbedWithBuyBacks)
{
    Kit kit(WithLadder());
    kit.SetBalance("Regular", 400);
    for (const char* difficulty : {"Pro", "Unknown", "Rookie", "Rookie"})
        kit.Command("EnterEliminationTournament", difficulty);
    EXPECT_THAT(Ladder(kit), Includes({{"EventId", RunningEventId(kit)}, {"Difficulty", "Rookie"}}));

    EXPECT_EQ(StartEventMatch(kit, "cup").at("cost"), "{}"_json);
    EndEventMatch(kit, 1, 0);
    kit.Command("PlayCurrentEliminationTournament", 1);
    EXPECT_EQ(kit.Balance("Regular"), 200);
    EXPECT_EQ(kit.Balance("Trophy"), 0);
    EXPECT_EQ(kit.Post("EndMatch").at("rewardId"), "bronze");

    kit.SetBalance("Premium", 21);
    for (const int64_t gemsLeft : {20, 10, 0}) {
        kit.Command("PlayCurrentEliminationTournament", 0);
        EXPECT_EQ(StartEventMatch(kit, "cup"), nullptr);
        kit.Command("BuyBackEliminationTournament");
        kit.Command("BuyBackEliminationTournament");
        EXPECT_EQ(kit.Balance("Premium"), gemsLeft);
    }
    kit.Command("PlayCurrentEliminationTournament", 1);
    kit.Command("PlayCurrentEliminationTournament", 1);
    EXPECT_EQ(kit.Post("EndMatch").at("rewardId"), "gold");
    EXPECT_THAT(Ladder(kit), Includes(R"({"Wins": 2, "Losses": 0, "BuyBackCount": 3})"_json));
}

TEST(Elimination, AfterItsEndOnlyTheMatchThatBeganInTimeCounts)
{
    Kit kit(WithLadder());
    kit.SetBalance("Regular", 400);
    kit.Command("EnterEliminationTournament", "Rookie");
    EXPECT_NE(kit.Command("StartMatch", "Rivals", "match", "EVENT", 3, "default_bat", "cup", false), nullptr)
        << "A rung may be played in a world that is still closed";
    kit.Wait(7 * kDay);
    EndEventMatch(kit, 1, 0);
    kit.Command("PlayCurrentEliminationTournament", 1);
    EXPECT_EQ(kit.Post("EndMatch").at("rewardId"), "bronze");

    kit.Command("PlayCurrentEliminationTournament", 1);
    StartEventMatch(kit, "cup");
    EXPECT_EQ(EndEventMatch(kit, 1, 0).at("xpGained"), 0);
    kit.Command("PlayCurrentEliminationTournament", 1);
    EXPECT_EQ(kit.Post("EndMatch"), json::object());
    EXPECT_EQ(Ladder(kit).at("Wins"), 1);
}

TEST(Elimination, AWinThatTheProgramDidNotOutliveCountsAndItsCrateWaitsAtTheHub)
{
    for (const char* lastCommand : {"DecideMatch", "EndMatch"}) {
        Kit kit(WithLadder());
        kit.SetBalance("Regular", 400);
        kit.Command("EnterEliminationTournament", "Rookie");
        StartEventMatch(kit, "cup");
        kit.Command(lastCommand, R"({"userMatchStats": {"score": 1}, "opponentMatchStats": {"score": 0}})", "");
        kit.Relaunch();
        EXPECT_EQ(kit.Ask("match_manager", "get_match_input_op_key"), "") << "or the hub would count it again";
        EndEventMatch(kit, 1, 0);
        EXPECT_EQ(kit.Post("EndMatch"), json::object());
        EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"),
                    Includes(R"([{"type": 32, "crateKey": "bronze"}])"_json));
        kit.Relaunch();
        EXPECT_EQ(Ladder(kit).at("Wins"), 1);

        StartEventMatch(kit, "cup");
        EndEventMatch(kit, 1, 0);
        kit.Command("PlayCurrentEliminationTournament", 1);
        EXPECT_EQ(kit.Post("EndMatch").at("rewardId"), "gold");
    }
}

TEST(Elimination, WhoForfeitsIsOutUntilTheNextRun)
{
    Kit kit(WithLadder());
    kit.SetBalance("Regular", 400);
    const auto enterAndAskIfOut = [&] {
        kit.Command("EnterEliminationTournament", "Rookie");
        return kit.Ask("game_modes_manager", "has_forfeited_elimination_tournament");
    };
    enterAndAskIfOut();
    kit.Command("ForfeitEliminationTournament");
    kit.Command("PlayCurrentEliminationTournament", 1);

    EXPECT_EQ(Ladder(kit).at("Wins"), 0);
    EXPECT_EQ(enterAndAskIfOut(), 1);
    kit.Wait(10 * kDay);
    EXPECT_EQ(enterAndAskIfOut(), 0);
}

TEST(Elimination, TheFeeComesBackOnceIfANewCalendarLacksTheRun)
{
    Kit kit(WithLadder());
    kit.SetBalance("Regular", 200);
    kit.Command("EnterEliminationTournament", "Rookie");
    kit.Relaunch();
    EXPECT_EQ(kit.ClaimAtHub(), json::array()) << "it still runs";
    for (int update = 0; update < 2; ++update) {
        MoveEvent(kit);
        kit.ClaimAtHub();
        EXPECT_EQ(kit.Balance("Regular"), 200);
    }
}

TEST(Elimination, WhoIsOnALadderThatAnUpdateLacksGetsBackWhatHePaidAndMayEnterAgain)
{
    Kit kit(WithLadder());
    kit.SetBalance("Regular", 200);
    kit.SetBalance("Premium", 11);
    kit.Command("EnterEliminationTournament", "Rookie");
    for (const int64_t gemsLeft : {10, 0}) {
        kit.Command("PlayCurrentEliminationTournament", 0);
        kit.Command("BuyBackEliminationTournament");
        EXPECT_EQ(kit.Balance("Premium"), gemsLeft);
        if (gemsLeft > 0)
            kit.EditSave(R"({"KitData": {"Elimination": {"Paid": null}}})"_json); // as in an older save
    }
    StartEventMatch(kit, "cup");
    EndEventMatch(kit, 0, 1);

    json::value rules = kit.Tuning("eliminationtournament");
    json::value& ladders = rules.at_pointer("/Tournaments/cup/Difficulties");
    ladders = {{"New", ladders.at("Rookie")}, {"Rookie", nullptr}};
    kit.InstallUpdate({{"eliminationtournament", rules}});
    kit.ClaimAtHub();
    EXPECT_EQ(kit.Balance("Premium"), 11);
    EXPECT_EQ(kit.Balance("Regular"), 200);
    kit.Command("EnterEliminationTournament", "New");
    EXPECT_EQ(kit.Balance("Regular"), 0);
    kit.Relaunch();
    EXPECT_THAT(Ladder(kit), Includes(R"({"Difficulty": "New", "Losses": 0})"_json));
}

Options WithSeason()
{
    json::value tuning = R"({"seasontournaments": {
        "Seasons": {"series": {"Difficulty": {"Rookie": {
            "RequiredTeamLevel": 0, "EntryCost": {"Premium": 5}, "MatchCost": {"Regular": 7}, "Rounds": [
                {"TournamentId": "round", "Format": "Qualifier"}, {"TournamentId": "round", "Format": "Qualifier"},
                {"TournamentId": "round", "Format": "Season"}, {"TournamentId": "round", "Format": "Final"}]}}}},
        "LeagueChangeThreshold": {"top": [3, 8]},
        "Tournaments": {"round": {"NumTeams": 10, "MaxGames": 2, "Duration": 86400, "StartTime": 5,
                                  "PlaceRewards": [[1, "gold"], [-1, "bronze"]], "LeagueChangeThreshold": "top"}}}})"_json;
    return WithEvent("SeasonTournament", "series", tuning);
}

json::value WinAndFinish(Kit& kit, int64_t rank)
{
    StartEventMatch(kit, "series");
    const json::value id = EndEventMatch(kit, 1, 0).at_pointer("/opTournamentData/tournamentId");
    const std::string standings = json::serialize(json::array(1, {{"tournamentId", id}, {"finalRank", rank}}));
    EXPECT_EQ(kit.Command("FinalizeLeaderboards", standings).at("finalizationResults"), json::array()) << "too early";
    kit.Wait(kDay);
    EXPECT_EQ(kit.Ask("season_tournament_manager", "has_completed_tournaments", kit.Now()), 1);
    const json::value result = kit.Command("FinalizeLeaderboards", standings).at("finalizationResults").at(0);
    EXPECT_EQ(kit.Command("FinalizeLeaderboards", standings).at("finalizationResults"), json::array()) << "twice";
    return result;
}

TEST(SeasonTournament, MatchesCostAndCountUpToTheRoundsLimit)
{
    Kit kit(WithSeason());
    EXPECT_EQ(StartEventMatch(kit, "series"), nullptr) << "not entered";
    kit.SetBalance("Premium", 4);
    EXPECT_EQ(kit.Command("CreateSeasonTournament", "series", "Rookie"), nullptr);
    kit.SetBalance("Premium", 10);
    const std::string id = RunningEventId(kit) + "_round_0";
    const json::value entered = kit.Command("CreateSeasonTournament", "series", "Rookie");
    EXPECT_THAT(entered,
                Includes(R"({"cost": {"Premium": 5}, "leaderboards": [{"tournamentKey": "round"}, {}, {}]})"_json));
    EXPECT_EQ(kit.Command("CreateSeasonTournament", "series", "Rookie"), nullptr);

    EXPECT_EQ(StartEventMatch(kit, "series").at("cost"), R"({"Regular": 7})"_json);
    EXPECT_EQ(EndEventMatch(kit, 5, 2).at_pointer("/rewards/currency/Regular"), 14);
    StartEventMatch(kit, "series");
    EXPECT_THAT(EndEventMatch(kit, 1, 2).at("opTournamentData"), Includes(R"({
        "tournamentScore": 1002.0, "tournamentScoreChange": -1.0, "tournamentRecordChange": {"Wins": 0, "Losses": 1},
        "tournamentRecord": {"Wins": 1, "Losses": 1, "GoalsScored": 6, "GoalsConceded": 4}})"_json));
    StartEventMatch(kit, "series");
    EXPECT_THAT(EndEventMatch(kit, 9, 0).at("opTournamentData"),
                Includes({{"tournamentId", id}, {"tournamentScore", 1002.0}}));

    kit.Command("UpdateLeaderboardLastViewed", 4);
    EXPECT_EQ(kit.Ask("season_tournament_core", "get_last_viewed_tournament_id"), json::value(id));
    EXPECT_EQ(kit.Ask("season_tournament_core", "get_last_viewed_tournament_points"), 1002.0);
    EXPECT_EQ(kit.Ask("season_tournament_manager", "get_tournament_schedule", "round").at("StartTime"), "");
}

TEST(SeasonTournament, AFailedQualifierIsTriedAgainAndLeadsToTheFinal)
{
    Kit kit(WithSeason());
    kit.Command("CreateSeasonTournament", "series", "Rookie");
    EXPECT_EQ(WinAndFinish(kit, -1).at("finalRank"), 10);
    EXPECT_EQ(kit.Post("FinalizeLeaderboards").at("rewardId"), "bronze");
    EXPECT_EQ(kit.Ask("season_tournament_core", "has_failed_qualification_round"), 1);

    EXPECT_EQ(kit.Command("CreateSeasonTournament", "series", "Rookie").at("cost"), json::object()) << "paid before";
    EXPECT_THAT(WinAndFinish(kit, 3), Includes({{"tournamentStart", kStartTime + kDay}, {"leagueChange", 0}}));
    WinAndFinish(kit, 2);
    kit.Post("FinalizeLeaderboards");
    EXPECT_THAT(WinAndFinish(kit, 1),
                Includes({{"tournamentId", RunningEventId(kit) + "_round_2"}, {"leagueChange", 1}}));
    EXPECT_EQ(kit.Post("FinalizeLeaderboards").at("rewardId"), "gold");
    EXPECT_THAT(kit.Ask("season_tournament_core", "get_dict"), Includes(R"({
        "QualifiedRound": 0, "FailedQualificationRound": -1, "tournamentState": {"LeagueIndex": 1},
        "Rounds": [{"qualified": true}, {"qualified": true}, {"finalized": true}]})"_json));

    const json::value before = kit.Document();
    EXPECT_EQ(kit.Command("CreateSeasonTournament", "series", "Rookie"), nullptr) << "the qualifiers are over";
    EXPECT_EQ(kit.Document(), before);
}

TEST(SeasonTournament, OneThatANewCalendarLacksEndsAtOnceAndIsPaid)
{
    Kit kit(WithSeason());
    kit.Command("CreateSeasonTournament", "series", "Rookie");
    StartEventMatch(kit, "series");
    const json::value id = EndEventMatch(kit, 1, 0).at_pointer("/opTournamentData/tournamentId");
    kit.Relaunch();
    EXPECT_EQ(kit.Ask("season_tournament_manager", "has_completed_tournaments", kit.Now()), 0) << "it still runs";

    MoveEvent(kit);
    kit.Relaunch();
    EXPECT_EQ(kit.Command("CreateSeasonTournament", "series", "Rookie"), nullptr) << "a prize waits";
    kit.Command("FinalizeLeaderboards", json::serialize(json::array(1, {{"tournamentId", id}, {"finalRank", 1}})));
    EXPECT_EQ(kit.Post("FinalizeLeaderboards").at("rewardId"), "gold");
    const int64_t gems = kit.Balance("Premium");
    kit.ClaimAtHub();
    EXPECT_EQ(kit.Balance("Premium"), gems + 5) << "the fee, once";
    EXPECT_NE(kit.Command("CreateSeasonTournament", "series", "Rookie"), nullptr);
}

TEST(SeasonTournament, RoundsWhoseRulesAnUpdateLacksAreInNobodysWay)
{
    Kit kit(WithSeason());
    kit.SetBalance("Premium", 5);
    kit.Command("CreateSeasonTournament", "series", "Rookie");
    kit.EditSave(R"({"KitData": {"SeasonTournament": null}})"_json); // as in an older save
    StartEventMatch(kit, "series");
    EndEventMatch(kit, 1, 0);
    StartEventMatch(kit, "series");

    json::value rules = kit.Tuning("seasontournaments");
    rules.at("Tournaments") = {{"new", rules.at_pointer("/Tournaments/round")}, {"round", nullptr}};
    json::value& difficulties = rules.at_pointer("/Seasons/series/Difficulty");
    for (json::value& round : difficulties.at_pointer("/Rookie/Rounds").as_array())
        round.at("TournamentId") = "new";
    difficulties = {{"New", difficulties.at("Rookie")}, {"Rookie", nullptr}};
    kit.InstallUpdate({{"seasontournaments", rules}});
    EXPECT_NE(EndEventMatch(kit, 0, 1), nullptr) << "the hub books the match that was running";
    EXPECT_EQ(kit.Ask("season_tournament_manager", "get_current_tournament_ids"), json::array());
    kit.ClaimAtHub();
    EXPECT_EQ(kit.Balance("Premium"), 5);
    EXPECT_NE(kit.Command("CreateSeasonTournament", "series", "New"), nullptr);
    EXPECT_EQ(kit.Balance("Premium"), 0);
}

} // namespace
} // namespace kit::test

#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "client/rules/core/tuning/EnergyTuningData.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;
using namespace CommandApi::SeasonTournament;
using enum SeasonTournamentTuningData::RoundFormat;
using Preview = SeasonTournamentFunctions::Preview;

// The event has just begun: two qualifiers of a day each, then two rounds of two days.
struct Seasons : Test, RichPlayer {
    const SeasonTournamentFunctions seasons = api.SeasonTournament();
    const SeasonTournamentFunctions::SeasonTournament view = seasons.Season();
    const OpEventInfo event = WaitFor(OpsTuningType::SeasonTournament);
    const std::string& key = event.modeKey;
    SeasonTournamentFunctions::DifficultyData& pro = tuning->seasontournaments->Seasons.At(key).Difficulty.At("Pro");

    DateTime Day(double day) const { return event.startTime + TimeSpan::FromDays(day); }
    void WaitUntil(double day) { Wait(Day(day) - ServerTime::UtcNow()); }
    std::string Id(const std::string& ending) const { return event.modeId + "_" + ending; }

    void Enter()
    {
        api.ExecuteCommand(CreateSeasonTournament{.difficultyKey = "Pro", .tournamentTuningKey = key}).value();
    }

    void Play(MatchResult result, int matches)
    {
        for (int match = 0; match < matches; ++match)
            api.ExecuteCommand(CommandApi::Debug_PlayMatch{.result = result, .divisionIndex = 2, .opKey = key});
    }

    FinalizeLeaderboards::FinalizationResult Finalize() { return api.ExecuteCommand(FinalizeLeaderboards{}).at(0); }
};

TEST_F(Seasons, APlayerWhoWinsEveryMatchGoesThroughAllRoundsAndUpALeague)
{
    EXPECT_FALSE(seasons.IsUserEntered(event.modeId));
    Enter();
    EXPECT_TRUE(seasons.IsUserEntered(event.modeId));
    EXPECT_EQ(seasons.GetTournamentMatchEntryCost(), pro.MatchCost);
    EXPECT_EQ(seasons.GetMatchDivision(), 2);

    const struct {
        SeasonTournamentFunctions::RoundFormat format;
        std::string id;
        DateTime start;
        DateTime end;
        int matches;
        int leagueChange;
    } rounds[] = {{Qualifier, Id("pro_qualifier_0"), Day(0), Day(1), 5, 0},
                  {Season, Id("pro_season_1"), Day(2), Day(4), 10, 0},
                  {Final, Id("pro_final_2"), Day(4), Day(6), 5, 1}};
    for (int index = 0; const auto& [format, id, start, end, matches, leagueChange] : rounds) {
        SCOPED_TRACE(id);
        Wait(start - ServerTime::UtcNow());
        EXPECT_EQ(seasons.GetActiveRound(start), index);
        EXPECT_EQ(seasons.GetRoundFormat(-1), format);
        EXPECT_EQ(seasons.GetStartTimeForRound(format), start);
        EXPECT_EQ(seasons.GetEndTimeForActiveRound(), end);
        EXPECT_EQ(seasons.GetEndTimeForActiveRound(start, event), end);
        EXPECT_EQ(seasons.GetActiveTournamentLeaderboardId(start), id);
        EXPECT_EQ(seasons.GetLastQualifiedTournamentLeaderboardId(start), id);
        EXPECT_EQ(seasons.GetRoundIndexFromLeaderboarId(id), index);
        EXPECT_TRUE(seasons.IsEligibleForRound(start));
        EXPECT_EQ(seasons.IsEligibleForRound(Qualifier), format == Qualifier);
        EXPECT_EQ(seasons.IsEligibleForRound(Final), format == Final);
        EXPECT_FALSE(seasons.IsTournamentComplete(start));
        EXPECT_EQ(view.GetTimeRemaining(id), end - start);

        EXPECT_EQ(seasons.GetMatchesRemainingForRound(-1), matches);
        Play(MatchResult::Win, matches);
        EXPECT_EQ(seasons.GetMatchesRemainingForRound(index), 0);
        EXPECT_FALSE(seasons.ShouldFinalizeRound(start) || view.ShouldFinalize() || view.IsComplete(id));

        Wait(end - start);
        EXPECT_EQ(seasons.ShouldFinalizeRound(end), index);
        EXPECT_TRUE(view.ShouldFinalize() && view.IsComplete(id) && !view.IsActive(id) && view.IsActive(id, start));
        const auto result = Finalize();
        EXPECT_EQ(result.finalRank, 1);
        EXPECT_EQ(result.leagueChange, leagueChange);
        EXPECT_EQ(result.finalLeaderboard->sortedTable.at(0)->points, matches * 1010);
        EXPECT_GT(result.finalLeaderboard->sortedTable.at(1)->points, 0);
        ++index;
    }
    EXPECT_TRUE(seasons.IsTournamentComplete(Day(6)));
    EXPECT_EQ(seasons.GetUserQualifiedRound(), 0);
    EXPECT_EQ(view.GetLeagueKeyByIndex(view.GetLeagueIndex()), "season_bronze");
}

TEST_F(Seasons, ALostQualifierEndsTheSeasonAtTheRankThatTheBoardShowedAlsoAfterARestart)
{
    Enter();
    Play(MatchResult::Loss, 1);
    const auto shown = view.ComputeTournamentStandings(Day(2), "", true);
    WaitUntil(3);
    Restart();

    EXPECT_EQ(Finalize().finalRank, shown->GetRank(shown->userEntry));
    EXPECT_TRUE(seasons.HasFailedQualificationRound());
    EXPECT_TRUE(seasons.IsTournamentComplete(Day(1)));
    EXPECT_FALSE(seasons.IsUserQualified() || seasons.IsEligibleForRound(Day(3)));
    EXPECT_EQ(seasons.GetLastQualifiedTournamentLeaderboardId(Day(3)), Id("pro_qualifier_0"));
}

TEST_F(Seasons, TheViewReadsTheKitsAnswersAndBearsItsSilence)
{
    Enter();
    Play(MatchResult::Win, 2);
    api.ExecuteCommand(UpdateLeaderboardLastViewed{});
    const std::string id = Id("pro_qualifier_0");
    const std::vector<std::string> ids{id, Id("pro_season_1"), Id("pro_final_2")};
    ExpectAnswers(*this,
                  {
                      ASK(view.GetCurrentTournamentIds() == ids, "true", "false"),
                      ASK(view.GetActiveTournament(), id, ""),
                      ASK(view.GetStartTime(ids[1]) == Day(2) && view.GetEndTime(ids[1]) == Day(4), "true", "false"),
                      ASK(view.GetTournamentTuningId(ids[1]), "pro_season", ""),
                      ASK(view.GetMaxGames(ids[1]), "10", "0"),
                      ASK(view.GetTournament("pro_final")->PlaceRewards,
                          "[[1,series_champion],[5,event_pack_big],[-1,gold]]", "[]"),
                      ASK(view.GetRewardForRank("pro_final", 2), "event_pack_big", ""),
                      ASK(view.GetLeagueChangeThreshold("pro_season"), "[15,50]", "[0,0]"),
                      ASK(view.GetLeagueCount(), "5", "0"),
                      ASK(view.GetLeagueClientAssetId(2), "league_silver", ""),
                      ASK(view.GetFinalizationBufferTime() == 0, "true"),
                      ASK(view.GetLastViewedTournamentId(), id, ""),
                      ASK(view.GetLastViewedTournamentTime() == Day(0), "true", "false"),
                      ASK(view.GetLastViewedLeaderboardPoints() == 2020, "true", "false"),
                      ASK(view.GetLastViewedLeaderboardRecord().RecordStr, "2-0", "0-0"),
                      ASK(view.ComputeTournamentStandings(Day(1), id, true) != nullptr, "true", "false"),
                      ASK(view.ComputeTournamentStandings(Day(1), "unknown", true) != nullptr, "false"),
                      ASK(seasons.IsUserQualified() || seasons.IsTournamentComplete(Day(0.5)), "false"),
                      ASK(seasons.GetMatchesPlayedForRound(0), "2", "LookupError"),
                      ASK(seasons.GetRoundFormat(3), "LookupError"),
                  });
}

TEST_F(Seasons, TheEntrysScoringModeDecidesWhatASimulatedGameIsWorth)
{
    tuning->energy->CoinRewards = {50, 100, 180};
    FakeAnswer("get_tournament_data byRecord", R"({"scoringMode": "MatchRecord"})");
    FakeAnswer("get_tournament_data byCoins", R"({"scoringMode": "CoinsWon"})");
    const auto byRecord = view.GetPointsForMatchResultFunction("byRecord");
    const auto byCoins = seasons.Season().GetPointsForMatchResultFunction("byCoins");
    EXPECT_EQ(byRecord(MatchResult::Win, 3, 2), 1003);
    EXPECT_EQ(byRecord(MatchResult::Draw, -2, 2), -2);
    EXPECT_EQ(byCoins(MatchResult::Win, 3, 2), 180);
    EXPECT_EQ(byCoins(MatchResult::Draw, -2, 2), 0);
    EXPECT_THROW(view.GetPointsForMatchResultFunction("unknown"), LookupError);
}

TEST_F(Seasons, TheRankMovesTheLeagueWithinTheLadder)
{
    FakeAnswer("get_league_change_threshold", "[3, 10]");
    for (const auto& [league, leagues, rank, change] : {std::tuple{2, 4, 3, 1},
                                                        {2, 4, 4, 0},
                                                        {2, 4, 10, 0},
                                                        {2, 4, 11, -1},
                                                        {3, 4, 1, 0},
                                                        {0, 4, 11, 0},
                                                        {0, 0, 1, 1}}) {
        FakeAnswer("get_league_index", std::to_string(league));
        FakeAnswer("get_league_count", std::to_string(leagues));
        EXPECT_THAT(view.ComputeLeagueChange("pro_final", rank), FieldsAre(change, league + change))
            << "rank " << rank << " in league " << league;
    }
}

TEST_F(Seasons, AValidatedSeasonHasOnlyTheQualifierThatRuns)
{
    SeasonTournamentStateData state{.tournamentState = {.tournaments = {{"old", {}}}, .LeagueIndex = 3}};
    const auto created = seasons.CreateSeasonTournament(Day(1.5), key, "Pro", false, true, state);

    EXPECT_EQ(created.StartTime, Day(0));
    EXPECT_EQ(created.cost, pro.EntryCost);
    EXPECT_THAT(created.leaderboards,
                ElementsAre(FieldsAre(Id("pro_qualifier_0"), "pro_qualifier"),
                            FieldsAre(Id("pro_season_1"), "pro_season"), FieldsAre(Id("pro_final_2"), "pro_final")));
    const SeasonTournamentSubStateData& boards = state.tournamentState;
    EXPECT_THAT(boards.tournaments, SizeIs(3));
    EXPECT_EQ(boards.LeagueIndex, 3);
    EXPECT_EQ(boards.GetStartTime(""), Day(1));
    EXPECT_THAT(boards.tournaments.At(Id("pro_season_1")),
                FieldsAre("pro_season", Day(1.5).WholeUnixSeconds(), 2, api.Trophies().GetMaxTrophyCount(), Day(2),
                          TimeSpan::FromDays(2), Day(4), 10, 0, _, SeasonTournamentEntry::ScoringMode::MatchRecord));
    EXPECT_FALSE(state.HasQualified() || state.HasFailedQualificationRound());
}

TEST_F(Seasons, ARefusedCreationSaysWhyAndChangesNothing)
{
    SeasonTournamentStateData state{.Rounds = {{}}, .ActiveSeasonId = "before"};
    const auto create = [&](std::string eventKey) {
        return [&, eventKey] { seasons.CreateSeasonTournament(Day(0), eventKey, "Pro", true, state); };
    };
    const auto refusal = [](std::string text) { return ThrowsMessage<InvalidCommandException>(StrEq(text)); };

    EXPECT_THAT(create("other"), refusal("other is not active ops game mode!"));
    pro.Rounds.clear();
    EXPECT_THAT(create(key), Throws<LookupError>());
    pro.EntryCost = pro.EntryCost * 1'000'000;
    EXPECT_THAT(create(key), refusal("Cannot afford " + key + " Entry Fee!"));
    Enter();
    EXPECT_THAT(create(key), refusal("User already participating " + event.modeId));
    EXPECT_THAT(state, FieldsAre(_, SizeIs(1), 0, 0, "", "", "before"));
}

TEST_F(Seasons, EveryFacadeAnswersFromAPreviewWhileItLasts)
{
    Enter();
    {
        const Preview outer(seasons, Day(0), key, "Pro");
        std::make_unique<Preview>(seasons, Day(0), key, "Rookie").reset();
        const SeasonTournamentFunctions another = api.SeasonTournament();
        EXPECT_FALSE(another.IsUserEntered(event.modeId));
        EXPECT_EQ(another.GetTournamentLeaderboardIdForRound(3, {}), Id("pro_final_3"));
        EXPECT_EQ(another.GetActiveRoundType(Day(2)), Season);
        // The first qualifier runs, so the next one is meant.
        EXPECT_EQ(another.GetStartTimeForRound(Qualifier), Day(1));
    }
    EXPECT_TRUE(seasons.IsUserEntered(event.modeId));
    EXPECT_THAT(seasons.GetRounds(), SizeIs(3));
}

TEST_F(Seasons, NoErrorLeavesAPreviewBehind)
{
    const auto askTooMuch = [&] {
        const Preview preview(seasons, Day(0), key, "Pro");
        seasons.GetRoundFormat(9);
    };
    EXPECT_THROW(askTooMuch(), LookupError);
    EXPECT_FALSE(seasons.HasUnregisteredTournament());

    pro.Rounds.clear();
    EXPECT_THROW(seasons.StartUnregisteredTournament(Day(0), key, "Pro"), LookupError);
    EXPECT_FALSE(seasons.HasUnregisteredTournament());
}

TEST_F(Seasons, AQualifierIsOverOnlyAfterItsLastMoment)
{
    EXPECT_EQ(seasons.GetNumberOfQualifyingRounds(key, "Pro"), 2);
    for (const auto& [day, over] : {std::pair{0.0, 0}, {1, 0}, {1.1, 1}, {3, 2}, {99, 2}})
        EXPECT_EQ(seasons.GetCurrentQualifyingRoundIndex(Day(day), key, "Pro"), over) << day;
}

TEST_F(Seasons, PrizesAndLevelsComeFromTheTuning)
{
    tuning->seasontournaments->Seasons.At(key).Difficulty.At("Rookie").RequiredTeamLevel = 12;
    tuning->seasontournaments->Tournaments.At("pro_final") = {
        .NumTeams = 5, .PlaceRewards = {{1, "A"}, {3, "B"}, {2, "never"}, {-1, "C"}}};
    ExpectAnswers(*this, {
                             ASK(seasons.GetFinalPrizeCrates(key, "Pro"), "[A,B,B,C,C]"),
                             ASK(seasons.GetTopPrizeCrate(key, "Pro"), "A"),
                             ASK(seasons.GetRequiredTeamLevelToUnlockEvent(key), "5", "-1"),
                             ASK(seasons.GetVisualKey(key), "season_series"),
                             ASK(seasons.GetFinalPrizeCrates(key, "unknown"), "[]"),
                             ASK(seasons.GetTopPrizeCrate("unknown", "Pro"), ""),
                             ASK(seasons.GetRequiredTeamLevelForDifficulty(key, "unknown"), "0"),
                             ASK(seasons.GetVisualKey("unknown"), ""),
                             ASK(seasons.GetTournamentEntryCost(key, "unknown"), "LookupError"),
                         });
}

TEST_F(Seasons, WithoutARunningEventTheHubsQuestionsHaveQuietAnswers)
{
    const auto expectQuiet = [&](const char* situation, const OpEventInfo& shown) {
        SCOPED_TRACE(situation);
        const DateTime now = ServerTime::UtcNow();
        EXPECT_EQ(seasons.GetActiveRound(now), 0);
        EXPECT_EQ(seasons.GetActiveRoundType(now), Qualifier);
        EXPECT_EQ(seasons.GetEndTimeForActiveRound(now, shown), now);
        EXPECT_EQ(seasons.GetCurrentQualifyingRoundIndex(now, shown.modeKey, "Pro"), 0);
        EXPECT_EQ(seasons.GetLastQualifiedTournamentLeaderboardId(now), "");
        EXPECT_FALSE(seasons.ShouldFinalizeRound(now) || view.IsActive("") || view.HasLeaderboardTeamInfo(""));
    };

    expectQuiet("no event", {});
    EXPECT_FALSE(seasons.IsUserEntered(""));
    EXPECT_EQ(seasons.GetRequiredTeamLevelToUnlockEvent(""), -1);

    Enter();
    WaitUntil(7);
    expectQuiet("over without a match played", event);
    EXPECT_TRUE(seasons.IsTournamentComplete({}));

    const Preview preview(seasons, Day(7), key, "Rookie");
    expectQuiet("far ahead", {key, "next", event.modeType, Day(23), Day(29)});
    EXPECT_EQ(seasons.GetStartTimeForRound(Final), Day(27));
}

TEST_F(Seasons, TheStoredRoundsKnowTheirTimes)
{
    const auto state = ParamExtensions::Convert<SeasonTournamentStateData>(JSONNode::ParseJSON(R"({"tournamentState": {
        "ActiveTournamentId": "a",
        "tournaments": {"a": {"StartTime": "2040-01-01T00:00:00Z", "Duration": "01:00:00", "EndTime": 2208992400}}}})"));
    SeasonTournamentSubStateData boards = state.tournamentState;
    const DateTime start = DateTime::FromParts({.year = 2040});
    const DateTime end = start + boards.tournaments.At("a").Duration;

    EXPECT_EQ(boards.GetEndTime(""), end);
    EXPECT_TRUE(boards.IsActive("a", start) && !boards.IsActive("a", end) && !boards.IsActive("", start));
    EXPECT_TRUE(boards.IsComplete("", end) && !boards.IsComplete("", end - TimeSpan::FromTicks(1)));
    EXPECT_EQ(boards.GetTimeRemaining("a", {}), end - ServerTime::UtcNow());
    EXPECT_EQ(boards.GetTimeRemaining("unknown", start), TimeSpan::FromTicks(-1));
    EXPECT_EQ(boards.GetStartTime("unknown"), DateTime::Min());
    EXPECT_FALSE(boards.HasCompletedTournaments());
    boards.tournaments.Add("b", {.EndTime = Day(0)});
    EXPECT_TRUE(boards.HasCompletedTournaments());
}

} // namespace
} // namespace GameServer

#include "kit/social/Leagues.h"

#include "kit/core/Rule.h"
#include "kit/shared/Contests.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Placing.h"
#include "kit/shared/Rewards.h"
#include "kit/social/Board.h"
#include "kit/social/Inbox.h"

#include <algorithm>
#include <cmath>

namespace kit {
namespace {

constexpr Text kWeekly = "Weekly";

// {"Prev"}, and {"Current"} for the week or {"Division"} for a contest.
auto StateOf(auto& game, Text kind)
{
    return game.Kit("League")[kind];
}

// Keeps the round as the previous one, and answers what all result messages tell.
json::object CloseRound(Game& game, Text kind, const Round& round, int64_t rank, const Edit& division)
{
    const Node rules = LeagueRules(game, kind);
    StateOf(game, kind)["Prev"].Set(round);
    division.Set(DivisionAfter(rules, round.division, rank));
    return {{"EventId", round.id},
            {"FinalPlacing",
             {{"Score", round.OwnScore()},
              {"Rank", rank},
              {"Division", round.division},
              {"PromoteRank", rules["PromoteRank"]},
              {"DemoteRank", rules["DemoteRank"]}}}};
}

json::object DescribeLeague(const Game& game, Text kind, const std::optional<Round>& current, int64_t now)
{
    const Node rules = LeagueRules(game, kind);
    json::object league{{"Prev", nullptr}, {"Current", nullptr}};
    if (const Node stored = StateOf(game, kind)["Prev"]; stored.Exists()) {
        const Round previous = Round::FromJson(stored);
        league["Prev"] = DescribeBoard(game, rules, previous, previous.End());
    }
    if (current)
        league["Current"] = DescribeBoard(game, rules, *current, now);
    return league;
}

Round CurrentWeek(const Game& game)
{
    const Week week = WeekAt(game, game.RealNow());
    return {"weekly_" + std::to_string(week.start),
            week.start,
            {week.end},
            game.Data("WeeklyLeagueIndex").Int(),
            {StateOf(game, kWeekly)["Current"]["Scores"][0].Int(0)}};
}

json::value WeeklyPrize(const Game& game, int64_t division, int64_t rank)
{
    const Node tuning = game.Tuning("tournaments");
    const Node league = tuning["Tournaments"][tuning["TournamentsByLeague"][division]["Key"].Text()];
    const std::string crate = PrizeForPlace(league["PlaceRewards"], rank);
    return crate.empty() ? json::value() : json::object{{"crateKey", crate}};
}

void CloseFinishedWeek(Game& game)
{
    const Edit played = StateOf(game, kWeekly)["Current"];
    if (!played.Exists() || game.RealNow() < Round::FromJson(played).End())
        return;

    const Round round = Round::FromJson(played);
    const int64_t rank = FinalRank(game, LeagueRules(game, kWeekly), round);
    played.Erase();
    json::object result = CloseRound(game, kWeekly, round, rank, game.Data("WeeklyLeagueIndex"));
    result["Rewards"] = WeeklyPrize(game, round.division, rank);
    AddMessage(game, {"TeamLeaderboardReward", result, "INBOX_WEEKLY_LEAGUE"});
}

// A win scores the trophies that it is worth, also in a world that has no more of them to give.
void ScoreWin(Game& game, const MatchEnded& match)
{
    if (match.result != MatchEnded::Win || !match.input["shouldTrackTrophies"].Bool())
        return;
    CloseFinishedWeek(game);
    Round round = CurrentWeek(game);
    round.ownScores.front() += game.Tuning("rank")["TrophyRewards"][match.world][MatchEnded::Win].Int();
    StateOf(game, kWeekly)["Current"].Set(round);
}

json::object WeeklyLeague(Game& game)
{
    CloseFinishedWeek(game);
    return DescribeLeague(game, kWeekly, CurrentWeek(game), game.RealNow());
}

// An update may have dropped the highest leagues.
void LeaveDroppedLeague(Game& game)
{
    const int64_t highest = LeagueRules(game, kWeekly)["MaxDivision"].Int();
    const Edit week = StateOf(game, kWeekly);
    for (const Edit& league : {game.Data("WeeklyLeagueIndex"), week["Current"]["Division"], week["Prev"]["Division"]})
        if (league.Int(0) > highest)
            league.Set(highest);
}

void ShiftLeague(Game& game, int64_t steps)
{
    CloseFinishedWeek(game);
    const Edit league = game.Data("WeeklyLeagueIndex");
    league.Set(std::clamp<int64_t>(league.Add(steps), 0, LeagueRules(game, kWeekly)["MaxDivision"].Int()));
    if (const Edit played = StateOf(game, kWeekly)["Current"]; played.Exists())
        played["Division"].Set(league.Int());
}

// Of the brackets that reach down to the percentile, the narrowest. Missing if there is none.
Node BracketOf(const Node& brackets, Text bound, double percentile)
{
    Node best("no bracket", nullptr);
    for (const Node& bracket : brackets.Children())
        if (percentile <= bracket[bound].Number() && bracket[bound].Number() <= best[bound].Number(INFINITY))
            best = bracket;
    return best;
}

Bag GameModePrize(const Game&, const Node& mode, double percentile)
{
    return Bag(BracketOf(mode["BracketRewards"], "Percentile", percentile)["Rewards"]["currency"]);
}

Bag RacePrize(const Game& game, const Node& race, double percentile)
{
    const double share = BracketOf(race["RewardThresholds"], "Percent", percentile)["RewardFactor"].Number(0);
    return Bag(LeagueRules(game, "RaceRewardPot")).Scaled(share);
}

struct ContestBoard {
    Contest contest;
    Text kind;
    Text category;
    Bag (*prize)(const Game&, const Node& tuning, double percentile);

    // An update may have dropped the mode of a run that is still to be paid. Then it is paid as another would be.
    Node TuningOf(const Game& game, const ContestRun& run) const
    {
        const Node modes = ModesOf(game, contest);
        return modes.Has(run.key) || modes.Size() == 0 ? modes[run.key] : modes.Children().front();
    }
};

constexpr ContestBoard kGameMode{Contest::GameMode, "GameMode", "GameModeLeaderboardReward", GameModePrize};
constexpr ContestBoard kRace{Contest::Race, "Race", "MetagameLeaderboardReward", RacePrize};

// None for a run without a leaderboard.
std::optional<Round> RoundOf(const Game& game, const ContestBoard& board, const ContestRun& run)
{
    if (!board.TuningOf(game, run)["EnableLeaderboard"].Bool(false))
        return std::nullopt;
    return Round{run.id,
                 run.start,
                 board.contest == Contest::Race ? std::vector{run.end} : DayEnds(run),
                 StateOf(game, board.kind)["Division"].Int(0),
                 OwnScores(game, board.contest, run.id),
                 LeagueRules(game, board.kind)["ScoreFactors"][run.key].Int(1)};
}

// Older saves tell it only by the order of the runs, which a new calendar may change.
bool IsPaid(const Game& game, const ContestBoard& board, const ContestRun& run)
{
    const bool isBeforeLastPaid = run.start <= StateOf(game, board.kind)["Prev"]["Start"].Int(-1);
    return RunRecord(game, board.contest, run.id)["IsPaid"].Bool(isBeforeLastPaid);
}

void CloseFinishedRuns(Game& game, const ContestBoard& board)
{
    const Edit state = StateOf(game, board.kind);
    const Node rules = LeagueRules(game, board.kind);
    for (const ContestRun& run : JoinedRuns(game, board.contest)) {
        const auto round = RoundOf(game, board, run);
        if (!round || round->OwnScore() == 0 || game.Now() < run.end || IsPaid(game, board, run))
            continue;
        if (IsBeingPlayed(game, board.contest, run))
            continue;
        JoinRun(game, board.contest, run.id)["IsPaid"].Set(true);

        const int64_t rank = FinalRank(game, rules, *round);
        const double percentile = static_cast<double>(rank) / rules["Size"].Number();
        json::object result = CloseRound(game, board.kind, *round, rank, state["Division"]);
        result["GameModeKey"] = run.key;
        result["Percentile"] = percentile;
        result["Rewards"] = CurrencyRecord(board.prize(game, board.TuningOf(game, run), percentile));
        AddMessage(game, {board.category, result, "INBOX_EVENT_RESULT"});
    }
}

// During the pause the current board is that of the run to come.
json::object ContestLeague(Game& game, const ContestBoard& board)
{
    CloseFinishedRuns(game, board);
    auto run = LatestRun(game, board.contest);
    if (run && !run->IsRunning(game.Now()))
        run = CurrentRun(game, board.contest, run->nextStart);
    return DescribeLeague(game, board.kind, run ? RoundOf(game, board, *run) : std::nullopt, game.Now());
}

json::object RaceLeague(Game& game)
{
    json::object league = ContestLeague(game, kRace);
    league["RewardPot"] = LeagueRules(game, "RaceRewardPot").Json();
    return league;
}

const Listener<MatchEnded> kScoreWin{ScoreWin};

const PolledDocuments kDocuments{
    {"GetTeamsLeagueLeaderboard", WeeklyLeague},
    {"GetGameModeLeaderboard", [](Game& game) { return ContestLeague(game, kGameMode); }},
    {"GetMetagameLeaderboard", RaceLeague},
};

const Commands kCommands{
    {"Debug_OffsetWeeklyRank", ShiftLeague},
    {"Debug_ClearWeeklyTournament", [](Game& game) { StateOf(game, kWeekly).Erase(); }},
};

} // namespace

void CloseFinishedBoards(Game& game)
{
    LeaveDroppedLeague(game);
    CloseFinishedWeek(game);
    CloseFinishedRuns(game, kGameMode);
    CloseFinishedRuns(game, kRace);
}

} // namespace kit

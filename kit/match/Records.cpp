#include "kit/match/Records.h"

#include "kit/collection/Deck.h"
#include "kit/core/Rule.h"
#include "kit/shared/Player.h"

#include <algorithm>

namespace kit {
namespace {

Node Results(const Game& game)
{
    return game.Data("MatchResult");
}

void Raise(const Edit& record, int64_t value)
{
    record.Set(std::max(record.Int(), value));
}

int64_t BestTurn(const Node& side)
{
    const std::vector<int64_t> turns = side["pointsPerTurn"].Ints();
    return turns.empty() ? 0 : std::ranges::max(turns);
}

int64_t NextStreak(int64_t streak, MatchEnded::Result result)
{
    if (result == MatchEnded::Draw)
        return 0;
    return result == MatchEnded::Win ? std::max<int64_t>(streak, 0) + 1 : std::min<int64_t>(streak, 0) - 1;
}

// The latest last, each as the runs by which it was won or, below 0, lost.
void BookHistory(Game& game, int64_t lead)
{
    const Edit history = game.Data("MatchResult")["MatchHistory"];
    history.Append(lead);
    while (history.Size() >
           std::max<int64_t>(game.Tuning("game")["LossStreakManagement"]["MatchesToConsider"].Int(), 0))
        history[0].Erase();
}

// These records keep both scores of the match in which the weighted sum of the two was highest.
constexpr struct ScoreRecord {
    Text ownKey, opponentKey;
    int64_t ownWeight, opponentWeight;
} kScoreRecords[] = {
    {"TotalPointsInAMatchPlayer", "TotalPointsInAMatchOpponent", 1, 1},
    {"BestMatchScoreDifferentialPlayer", "BestMatchScoreDifferentialOpponent", 1, -1},
    {"WorstMatchScoreDifferentialPlayer", "WorstMatchScoreDifferentialOpponent", -1, 1},
};

void BookScoreRecords(const Edit& records, int64_t scored, int64_t conceded)
{
    for (const auto& [ownKey, opponentKey, ownWeight, opponentWeight] : kScoreRecords) {
        const Edit own = records[ownKey];
        const Edit opponent = records[opponentKey];
        if ((scored - own.Int()) * ownWeight + (conceded - opponent.Int()) * opponentWeight <= 0)
            continue;
        own.Set(scored);
        opponent.Set(conceded);
    }
}

void AddToCareer(const Edit& careers, Text card, const Node& stats)
{
    // A match that was cut off names no pitcher.
    if (card.empty())
        return;
    const int64_t columns = careers["statKeys"].Size();
    for (const Edit& row : {careers["playerStats"][card], careers["playerStatsSum"]}) {
        while (row.Size() < columns)
            row.Append(0);
        for (int64_t column = 0; column < columns; ++column)
            row[column].Add(stats[column].Int(0));
    }
}

int64_t CombinedPitcherStat(const Game& game, int64_t column, int64_t lowestRarity)
{
    int64_t sum = 0;
    for (const Node& row : Results(game)["pitcherCareerStats"]["playerStats"].Children())
        if (Definitions(game, Collection::Cards)[row.Key()]["Rarity"].Int(0) >= lowestRarity)
            sum += row[column].Int(0);
    return sum;
}

// The client reads every member as a number, also the list "MatchHistory".
int64_t GetNumber(const Game& game, Text name)
{
    return ToInt(Results(game)[name].Json());
}

const Module<"match_result_core"> kCore{{"get", GetNumber}};

const Module<"match_manager"> kManager{
    {"get_match_result", [](const Game& game) { return Results(game)["result"]; }},
    {"get_games_played", GamesPlayed},
    {"get_all_matches_played", [](const Game& game) { return Results(game)["AllMatchesPlayed"].Int(); }},
    {"get_all_time_records", [](const Game& game) { return Results(game)["allTimeRecords"]; }},
    {"get_batter_career_stats", [](const Game& game) { return Results(game)["batterCareerStats"]; }},
    {"get_pitcher_career_stats", [](const Game& game) { return Results(game)["pitcherCareerStats"]; }},
    {"get_combined_pitcher_stats", CombinedPitcherStat},
};

} // namespace

int64_t CountHomeRuns(const Node& side)
{
    int64_t homeRuns = 0;
    for (const Node& batter : side["battersStats"].Children())
        homeRuns += batter["stats"][BatterColumn::kHomeRuns].Int(0);
    return homeRuns;
}

void BookRecords(Game& game, const MatchEnded& match)
{
    const int64_t scored = match.own["score"].Int();
    const int64_t conceded = match.opponent["score"].Int();

    const Edit results = game.Data("MatchResult");
    results["result"][MatchEnded::kCounters[match.result]].Add(1);
    results["result"]["GoalsScored"].Add(scored);
    results["result"]["GoalsConceded"].Add(conceded);
    results["WinStreak"].Set(NextStreak(results["WinStreak"].Int(), match.result));
    BookHistory(game, scored - conceded);

    const Edit records = results["allTimeRecords"];
    Raise(records["WinStreak"], results["WinStreak"].Int());
    Raise(records["PointsForInATurn"], BestTurn(match.own));
    Raise(records["PointsAgainstInATurn"], BestTurn(match.opponent));
    Raise(records["PointsForInAMatch"], scored);
    Raise(records["PointsAgainstInAMatch"], conceded);
    BookScoreRecords(records, scored, conceded);
    records["CoinsWon"].Add(match.earned["Regular"]);
}

void BookCareers(Game& game, const Node& side)
{
    const Edit results = game.Data("MatchResult");
    const Node pitcher = side["pitcherStats"];
    AddToCareer(results["pitcherCareerStats"], pitcher["cardId"].Text(""), pitcher["stats"]);
    for (const Node& batter : side["battersStats"].Children())
        AddToCareer(results["batterCareerStats"], batter.Key(), batter["stats"]);
    for (const std::string& card : ActiveDeck(game))
        Owned(game, Collection::Cards)[card]["PlayCount"].Add(1);
}

} // namespace kit

/*
 * Plays matches on a MatchStage and reports times, growth of memory, and balance. A scripted
 * batter with a set timing error stands in for the human. The balance benchmarks only choose the
 * stage and the terms of a match, and leave the playing and summing to MeasureBalance, which gives
 * each match another seed. Their results are in the counters, and their times mean little.
 */
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/modes/EliminationTournamentTuning.h"
#include "engine/base/LiveObjects.h"
#include "tests/support/MatchStage.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

namespace {

// In seconds, so 40 ms. The variant named after 15 ms passes 0.015.
constexpr float kHumanError = 0.04f;

// Without the log, which only a stage keeps.
double KilobytesInUse(const Stage& stage)
{
    // Large blocks are mapped apart from the heap and counted in hblkhd, so both fields are
    // needed.
    const struct mallinfo2 heap = mallinfo2();
    // Capacity and not size, since the unused room of the vector and of its strings is allocated
    // too.
    size_t bytes = heap.uordblks + heap.hblkhd - stage.LogEntries().capacity() * sizeof(LogEntry);
    for (const LogEntry& entry : stage.LogEntries())
        bytes -= entry.text.capacity() + entry.trace.capacity();
    return static_cast<double>(bytes) / 1024;
}

void FrameOfAMatch(benchmark::State& state)
{
    MatchStage game;
    game.batter.timingError = kHumanError;
    // Far more innings than the fixed number of frames can reach, so that the end of a match does
    // not get into the average.
    game.Start({.innings = 999});
    for (auto _ : state)
        game.Frame();
    state.SetLabel("goal 50 us, without drawing");
}
BENCHMARK(FrameOfAMatch)->Unit(benchmark::kMicrosecond)->Iterations(30'000);

void LoadTheField(benchmark::State& state)
{
    MatchStage game;
    for (auto _ : state) {
        game.Start();
        game.Frame();
    }
    state.SetLabel("goal 100 ms");
}
// A single iteration, so that the first load is not averaged with later ones, which may find
// things already in memory.
BENCHMARK(LoadTheField)->Unit(benchmark::kMillisecond)->Iterations(1);

void WholeMatch(benchmark::State& state)
{
    MatchStage game;
    game.batter.timingError = kHumanError;
    // The lambda keeps its own seed. The two calls before the loop play seeds 1 and 2, and the 48
    // iterations play 3 to 50, so the matches differ from each other but are the same in every
    // run.
    auto play = [&game, seed = 0]() mutable {
        game.Start({.seed = ++seed});
        game.PlayToEnd();
        // Goes on past the end of the match, so that what follows it belongs to this match and not
        // to the next.
        game.Run(20);
    };
    // Two matches load what every match needs. Without them the first loads would look like
    // growth.
    play();
    play();
    const double kilobytes = KilobytesInUse(game);
    const double objects = static_cast<double>(CountLiveObjects());
    for (auto _ : state)
        play();
    // A few pictures and sounds are first needed in a later match.
    state.counters["KB since the second"] = KilobytesInUse(game) - kilobytes;
    state.counters["objects since the second"] = static_cast<double>(CountLiveObjects()) - objects;
    state.SetLabel("goal 500 ms, and no growth");
}
BENCHMARK(WholeMatch)->Unit(benchmark::kMillisecond)->Iterations(48);

// Not a time but the balance.
void MeasureBalance(benchmark::State& state, MatchStage& game, MatchTerms terms)
{
    using GameServer::BatterStatKey;
    // terms is a copy, so the changes made here and in the loop do not reach the caller.
    terms.innings = game.State()->Match().GetInningsPerMatch();
    double wins = 0, minutes = 0, runs = 0, runsAgainst = 0, strikes = 0, pitches = 0;
    for (auto _ : state) {
        const double start = Clock::RealTime();
        // An even seed gives 0 and an odd one 1, so over the 200 or 40 matches of a run each side
        // begins half of them.
        terms.startingPlayer = terms.seed % 2;
        game.Start(terms);
        // Raised only after the start, so that the seed and the starting player of one match
        // belong together.
        ++terms.seed;
        const auto& [own, other] = game.PlayToEnd().playersMatchStats;
        // A draw adds nothing, so it counts like a loss.
        wins += own.score > other.score;
        minutes += (Clock::RealTime() - start) / 60;
        runs += own.score;
        runsAgainst += other.score;
        strikes += own.GetBattersStatSum(BatterStatKey::Strikes);
        pitches += other.pitcherStats.PitchCount();
    }
    // Sums become averages per match: 150 wins in 200 matches are shown as 0.75, the 3 in 4 of the
    // first goal.
    for (const auto& [name, sum] :
         {std::pair{"wins", wins}, {"minutes", minutes}, {"runs", runs}, {"runs against", runsAgainst}})
        state.counters[name] = {sum, benchmark::Counter::kAvgIterations};
    // A ratio of totals and not an average of matches, so a long match weighs more. 30 strikes of
    // the own batters from 120 pitches of the opponent give 0.75.
    state.counters["contact"] = 1 - strikes / pitches;
}

// A scripted player against a bot, both with the starter cards.
void Balance(benchmark::State& state, const char* bot, float timingError, const char* goal)
{
    MatchStage game;
    game.batter.timingError = timingError;
    MeasureBalance(state, game, {.bot = bot});
    state.SetLabel(goal);
}
BENCHMARK_CAPTURE(Balance, easiest, "easy_bot_1", kHumanError, "goal: wins 3 in 4, in 2 to 4 minutes")->Iterations(200);
BENCHMARK_CAPTURE(Balance, middling, "medium_bot_2", kHumanError, "")->Iterations(200);
BENCHMARK_CAPTURE(Balance, hardest, "hard_bot_3", kHumanError, "goal: wins 1 in 3")->Iterations(200);
BENCHMARK_CAPTURE(Balance, hardest_at_15_ms, "hard_bot_3", 0.015f, "goal: clearly more")->Iterations(200);

// The starter team takes on the first ladder, and the second one meets a team that may enter it.
void KnockoutCupBalance(benchmark::State& state)
{
    const auto ladder = static_cast<size_t>(state.range(0)), rung = static_cast<size_t>(state.range(1));
    MatchStage game(ladder == 0 ? Player::Calm : Player::Rich);
    game.batter.timingError = kHumanError;
    // The ladders and rungs come from the arguments registered below, so the tuning must have at
    // least two ladders with five matches each.
    const auto& [bot, world] = Tuning::eliminationTournament()->Visuals.at(0).Difficulties.at(ladder).Matches.at(rung);
    // Rebuilds side 1 as the tournament's opponent before a match. It refers to game and bot,
    // which both live until MeasureBalance has returned.
    const auto amend = [&](PreMatchData& match) {
        const GameServer::CardFunctions cards = game.State()->Cards();
        match.botData = bot.botData;
        // Without an argument the count follows the player's own team level, while the opponent's
        // below follows the level of the bot's team.
        match.players[0].fieldersToAdd = cards.GetFielderCountFromTeamLevel();
        GameServer::MatchPlayer& side = match.players[1];
        side.pitcher = bot.pitcherCard;
        side.pitcherLevel = bot.pitcherLevel;
        side.battingOrder = bot.battingCards;
        side.battingOrderLevels = bot.battingCardLevels;
        side.fieldersToAdd = cards.GetFielderCountFromTeamLevel(bot.teamLevel);
    };
    MeasureBalance(state, game, {.world = world, .amend = amend});
}
// Ten rows, one for each of the five rungs on both ladders.
BENCHMARK(KnockoutCupBalance)->ArgsProduct({{0, 1}, {0, 1, 2, 3, 4}})->Iterations(40);

} // namespace

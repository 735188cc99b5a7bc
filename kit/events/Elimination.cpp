// The elimination tournament: a ladder of matches for one entry fee, with a crate for each rung.

#include "kit/core/Rule.h"
#include "kit/events/Prizes.h"
#include "kit/events/Schedule.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Wallet.h"

namespace kit {
namespace {

using EventKind::kElimination;

Node Tournament(const Game& game, Text key)
{
    return game.Tuning("eliminationtournament")["Tournaments"][key];
}

Node Ladder(const Game& game, const Node& run)
{
    return Tournament(game, run["EventKey"].Text())["Difficulties"][run["Difficulty"].Text()];
}

Edit OpenRun(Game& game)
{
    const Edit run = Participation(game, kElimination);
    Require(Ladder(game, run).Exists() && !run["Forfeited"].Bool(), "The player takes no part");
    return run;
}

int64_t LossesAllowed(const Game& game, const Node& run)
{
    return Tournament(game, run["EventKey"].Text())["LossesAllowed"].Int();
}

Node NextRung(const Game& game, const Node& run)
{
    const Node rung = Ladder(game, run)["Matches"][run["Wins"].Int()];
    Require(rung.Exists(), "The ladder is climbed");
    Require(run["Losses"].Int() < LossesAllowed(game, run), "The player is out");
    return rung;
}

void Enter(Game& game, Text difficulty)
{
    const Event event = EnterEvent(game, kElimination);
    const Edit run = Participation(game, kElimination);
    Require(run["EventId"].Text() != event.id, "The player has entered already");
    const Node ladder = Tournament(game, event.key)["Difficulties"][difficulty];
    RequireDifficulty(game, ladder);

    const Bag fee = Pay(game, Bag(ladder["TournamentEntryCost"]));
    run.Set({{"EventId", event.id},
             {"EventKey", event.key},
             {"Difficulty", difficulty},
             {"Wins", 0},
             {"Losses", 0},
             {"BuyBackCount", 0},
             {"Forfeited", false},
             {"StartTime", game.Now()}});
    // Without what it knew of the last match, or that would count in this tournament.
    game.Kit("Elimination").Set({{"End", event.end}, {"Paid", fee}});
}

// An update may lack the tournament that the player is in, or its ladder. Then what he has paid comes back, and he may
// enter again.
void EndLostRun(Game& game, const SessionStarted&)
{
    const Edit run = Participation(game, kElimination);
    const Edit entry = game.Kit("Elimination");
    if (game.Now() >= entry["End"].Int(0))
        return;
    const Node ladder = Ladder(game, run);
    // Older saves do not tell it.
    if (!entry.Has("Paid")) {
        Bag paid(ladder["TournamentEntryCost"]);
        for (int64_t count = 0; count < run["BuyBackCount"].Int(); ++count)
            paid += Bag(ladder["BuyBackCosts"].AtOrLast(count));
        entry["Paid"].Set(paid);
    }
    if (ladder.Exists() && IsRunning(game, kElimination, run["EventId"].Text()))
        return;
    LeaveForHub(game, {.currency = Bag(entry["Paid"])});
    entry.Erase();
    run["EventId"].Set("");
}

// Whether the latest match began while the event ran, and has no result yet.
Edit BeganInTime(Game& game)
{
    return game.Kit("Elimination")["BeganInTime"];
}

// Of a match that has ended, but that the client has not counted yet.
Edit Uncounted(Game& game)
{
    return game.Kit("Elimination")["IsWon"];
}

// The entry has paid for the match, the rung names its stadium, and the rung's crate is its prize. The event may have
// ended while its screen was open: that match is played, but counts for nothing.
void PrepareMatch(Game& game, const MatchStarting& match)
{
    if (!IsMatchOf(game, match.input, kElimination))
        return;
    const Node run = OpenRun(game);
    NextRung(game, run);
    match.fee = {};
    match.isWorldOpen = true;
    match.input["wager"].Set(Bag());
    for (const Text flag : {"shouldWager", "shouldTrackTrophies", "shouldTrackMatchwinCrate"})
        match.input[flag].Set(false);

    const bool isInTime = IsRunning(game, kElimination, run["EventId"].Text());
    BeganInTime(game).Set(isInTime);
    for (const Edit& member : match.input.Children())
        if (!isInTime && member.Key().starts_with("shouldTrack"))
            member.Set(false);
}

void RecordResult(Game& game, bool isVictory)
{
    const Edit run = OpenRun(game);
    if (!BeganInTime(game).Bool(false))
        RequireRunning(game, kElimination, run["EventId"].Text());
    BeganInTime(game).Erase();
    Uncounted(game).Erase();
    const Node rung = NextRung(game, run);
    run[isVictory ? "Wins" : "Losses"].Add(1);
    if (isVictory)
        EnqueueCrate(game, rung["RewardCrate"].Text(""));
}

void NoteResult(Game& game, const MatchEnded& match)
{
    if (IsMatchOf(game, match.input, kElimination) && BeganInTime(game).Bool(false))
        Uncounted(game).Set(match.result == MatchEnded::Win);
}

// The program may have ended before the match's count. One that was only decided is booked by the hub, which must not
// count it again.
void CountLastMatch(Game& game, const SessionStarted&)
{
    const Edit input = game.Data("MatchInput");
    const Node decision = input["decision"];
    if (decision.Exists() && IsMatchOf(game, input, kElimination) && BeganInTime(game).Bool(false)) {
        Uncounted(game).Set(decision[0]["score"].Int() > decision[1]["score"].Int());
        input["opKey"].Set("");
    }
    if (const Edit isWon = Uncounted(game); isWon.Exists())
        RecordResult(game, isWon.Bool());
}

void BuyBack(Game& game)
{
    const Edit run = OpenRun(game);
    RequireRunning(game, kElimination, run["EventId"].Text());
    Require(run["Losses"].Int() >= LossesAllowed(game, run), "The player is not out");
    const Bag cost(Ladder(game, run)["BuyBackCosts"].AtOrLast(run["BuyBackCount"].Int()));
    const Edit paid = game.Kit("Elimination")["Paid"];
    paid.Set(Bag(paid) += Pay(game, cost));
    run["BuyBackCount"].Add(1);
    run["Losses"].Set(LossesAllowed(game, run) - 1);
}

const Module<"elimination_tournament_core"> kCore{
    {"get_all_difficulties", [](const Game& game, Text key) { return Tournament(game, key)["Difficulties"].Keys(); }},
};

const Module<"game_modes_manager"> kManager{
    {"has_forfeited_elimination_tournament",
     [](const Game& game) { return Participation(game, kElimination)["Forfeited"].Bool(); }},
};

const Commands kCommands{
    {"EnterEliminationTournament", Enter},
    {"PlayCurrentEliminationTournament", RecordResult},
    {"BuyBackEliminationTournament", BuyBack},
    {"ForfeitEliminationTournament", [](Game& game) { OpenRun(game)["Forfeited"].Set(true); }},
};

const Listener<MatchStarting> kPrepareMatch{PrepareMatch};
const Listener<MatchEnded> kNoteResult{NoteResult};
const Listener<SessionStarted> kCountLastMatch{CountLastMatch};
const Listener<SessionStarted> kEndLostRun{EndLostRun};

} // namespace
} // namespace kit

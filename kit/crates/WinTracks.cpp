// In each world a number of wins before the next reset earns a crate.

#include "kit/core/Rule.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/PostQueue.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["WinTracks"];
}

auto Tracks(auto& game)
{
    return game.Kit("WinTracks")["Worlds"];
}

int64_t Threshold(const Game& game)
{
    return game.Tuning("crates")["WinTrack"]["RewardThreshold"].Int();
}

int64_t Wins(const Game& game, int64_t world)
{
    return Tracks(game)[world]["Progress"].Int(0);
}

int64_t ResetTime(const Game& game)
{
    return game.Kit("WinTracks")["Reset"].Int();
}

bool HasTrack(const Game& game, int64_t world)
{
    return game.Tuning("crates")["WinTrack"]["Enabled"].Bool() && Tracks(game)[world].Exists();
}

bool CanClaim(const Game& game, int64_t world)
{
    return HasTrack(game, world) && Wins(game, world) >= Threshold(game);
}

Bag PaythroughCost(const Game& game, int64_t world)
{
    const bool isOffered = HasTrack(game, world) && world <= CurrentWorld(game) && !CanClaim(game, world);
    return isOffered ? Bag(Rules(game)["Worlds"][world]["PaythroughCost"]) : Bag();
}

bool CanPayThrough(const Game& game, int64_t world)
{
    return !PaythroughCost(game, world).IsEmpty();
}

json::value NewTrack(Game& game, int64_t world)
{
    const Node odds = Rules(game)["Worlds"].AtOrLast(world)["Crates"];
    return {{"Progress", 0}, {"Key", game.Pool("WinTracks").Weighted(odds)}};
}

void RollMissing(Game& game)
{
    while (Tracks(game).Size() < Rules(game)["Worlds"].Size())
        Tracks(game).Append(NewTrack(game, Tracks(game).Size()));
}

void Reset(Game& game)
{
    // Each by itself, because the hub reveals what comes together as one crate.
    for (const Node& track : Tracks(game).Children())
        if (CanClaim(game, track.Index()))
            LeaveForHub(game, {.crates = {{track["Key"].Text(), 1}}});
    const int64_t interval = Rules(game)["ResetInterval"].Int();
    game.Kit("WinTracks")["Reset"].Set((game.Now() / interval + 1) * interval);
    Tracks(game).Set(json::array());
    RollMissing(game);
}

void BringUpToDate(Game& game)
{
    // An update may have dropped a track's crate.
    for (const Edit& track : Tracks(game).Children())
        if (!game.Tuning("crates")["Crates"].Has(track["Key"].Text()))
            track["Key"].Set(NewTrack(game, track.Index()).at("Key"));
    if (game.Now() >= ResetTime(game))
        Reset(game);
    RollMissing(game);
}

void OpenCrate(Game& game, int64_t world)
{
    Enqueue(game, DrawCrate(game, Tracks(game)[world]["Key"].Text()));
    Tracks(game)[world].Set(NewTrack(game, world));
}

void Claim(Game& game, int64_t world)
{
    Require(CanClaim(game, world), "Too few wins");
    OpenCrate(game, world);
}

void PayThrough(Game& game, int64_t world)
{
    Require(CanPayThrough(game, world), "This track cannot be paid for");
    Pay(game, PaythroughCost(game, world));
    OpenCrate(game, world);
}

void CountWin(Game& game, const MatchEnded& match)
{
    if (match.result != MatchEnded::Win || !match.input["shouldTrackMatchwinCrate"].Bool())
        return;
    // Or the reset that is due would take this win too.
    BringUpToDate(game);
    if (HasTrack(game, match.world) && !CanClaim(game, match.world))
        Tracks(game)[match.world]["Progress"].Add(1);
}

void CompleteAll(Game& game)
{
    for (const Edit& track : Tracks(game).Children())
        track["Progress"].Set(Threshold(game));
}

const Defaults kDefaults{R"({"KitData": {"WinTracks": {"Reset": 0, "Worlds": []}}})"};
const Listener<SessionStarted> kStart{[](Game& game, const SessionStarted&) { BringUpToDate(game); }};
const Listener<MatchEnded> kCountWin{CountWin};

const Module<"crates_manager"> kManager{
    {"get_next_win_track_crate_key",
     [](const Game& game, int64_t world) { return Tracks(game)[world]["Key"].Text(""); }},
    {"get_win_track_progress", Wins},
    {"can_claim_win_track_crate", CanClaim},
    {"get_win_track_reset_time", ResetTime},
    {"is_win_track_paythrough_available", CanPayThrough},
    {"can_afford_win_track_paythrough",
     [](const Game& game, int64_t world) { return CanAfford(game, PaythroughCost(game, world)); }},
    {"get_win_track_paythrough_cost", PaythroughCost},
};

const Commands kCommands{
    {"RollWinTrackCrates", RollMissing},
    {"ResetWinTracks", Reset},
    {"ClaimWinTrackCrate", Claim},
    {"PaythroughWinTrackCrate", PayThrough},
    {"Debug_CompleteAllWinTracks", CompleteAll},
};

} // namespace
} // namespace kit

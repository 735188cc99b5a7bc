// The boss hunt of one player, and the matches of both kinds of hunt.

#include "kit/collection/Bats.h"
#include "kit/core/Rule.h"
#include "kit/events/ClubBossHunt.h"
#include "kit/events/Prizes.h"
#include "kit/events/Schedule.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

using EventKind::kBossHunt;

Node HuntTuning(const Game& game, Text key)
{
    return game.Tuning("bosshunt")["BossHunts"][key];
}

Node OwnDifficulty(const Game& game)
{
    const Node hunt = Participation(game, kBossHunt);
    return HuntTuning(game, hunt["EventKey"].Text())["Difficulties"][hunt["Difficulty"].Text()];
}

// The time of the video boost belongs to the player, and outlasts a hunt.
void SetHunt(Game& game, Text id, Text key, Text difficulty, int64_t health)
{
    const Edit hunt = Participation(game, kBossHunt);
    hunt["EventId"].Set(id);
    hunt["EventKey"].Set(key);
    hunt["Difficulty"].Set(difficulty);
    hunt["RemainingBossHealth"].Set(health);
}

void Enter(Game& game, Text id, Text key, Text difficulty)
{
    const Event event = EnterEvent(game, kBossHunt);
    Require(event.id == id && event.key == key, "The event does not run");
    Require(Participation(game, kBossHunt)["EventId"].Text() != id, "The player has entered already");
    RequireDifficulty(game, HuntTuning(game, key)["Difficulties"][difficulty]);
    SetHunt(game, id, key, difficulty, HuntTuning(game, key)["GameplayData"]["BossHealth"].Int());
    game.Kit("BossMatch").Erase();
}

Bag SoloMatchCost(const Game& game)
{
    Require(Participation(game, kBossHunt)["RemainingBossHealth"].Int() > 0, "The boss is beaten");
    return Bag(OwnDifficulty(game)["EntryCost"]);
}

json::value StartMatch(Game& game, bool isClubHunt)
{
    const Text kind = isClubHunt ? EventKind::kClubBossHunt : kBossHunt;
    RequireRunning(game, kind, Participation(game, kind)["EventId"].Text());
    Pay(game, isClubHunt ? ClubHuntMatchCost(game) : SoloMatchCost(game));
    UseBat(game, ActiveBat(game));
    game.Kit("BossMatch").Set({{"IsClubHunt", isClubHunt}, {"HasSecondChance", true}});
    return true;
}

void DamageSoloBoss(Game& game, int64_t damage)
{
    const Edit health = Participation(game, kBossHunt)["RemainingBossHealth"];
    const int64_t before = health.Int();
    const int64_t after = health.Add(-std::min(damage, before));
    for (const Node& reward : ByFallingHealth(OwnDifficulty(game)["Rewards"]))
        if (const int64_t threshold = reward["BossHealth"].Int(); after <= threshold && threshold < before)
            EnqueueCrate(game, reward["RewardCrate"].Text());
}

void EndMatch(Game& game, int64_t damage)
{
    const bool isClubHunt = game.Kit("BossMatch")["IsClubHunt"].Bool();
    game.Kit("BossMatch").Erase();
    if (isClubHunt)
        DamageClubBoss(game, damage);
    else
        DamageSoloBoss(game, damage);
}

// A match that began in time counts even if the event has ended since.
void FinishMatch(Game& game, int64_t damage, bool isClubHunt)
{
    const Node match = game.Kit("BossMatch");
    Require(match.Exists() && match["IsClubHunt"].Bool() == isClubHunt, "No such match was started");
    Require(damage >= 0, "Damage cannot heal");
    EndMatch(game, damage);
}

// The match is over, but the client has not shown its results yet.
void DecideMatch(Game& game, int64_t damage)
{
    Require(game.Kit("BossMatch").Exists(), "No match was started");
    Require(damage >= 0, "Damage cannot heal");
    game.Kit("BossMatch")["Decision"].Set(damage);
}

void BookDecidedMatch(Game& game, const SessionStarted&)
{
    if (const Node decision = game.Kit("BossMatch")["Decision"]; decision.Exists())
        EndMatch(game, decision.Int());
}

// An update may have dropped its difficulty, for which no match could begin. Then the player chooses another.
void LeaveLostHunt(Game& game, const SessionStarted&)
{
    if (!OwnDifficulty(game).Exists())
        SetHunt(game, "", "", "", 0);
}

bool HasSecondChance(const Game& game)
{
    return game.Kit("BossMatch")["HasSecondChance"].Bool(false);
}

void CloseSecondChance(Game& game)
{
    Require(HasSecondChance(game), "No second chance is on offer");
    game.Kit("BossMatch")["HasSecondChance"].Set(false);
}

void WatchSecondChance(Game& game)
{
    CloseSecondChance(game);
    Announce(game, VideoWatched{});
}

void AddBoostTime(Game& game, Unbounded ticks)
{
    const Node boost = game.Tuning("bosshunt")["VideoBoostData"];
    Require(boost["IsActive"].Bool() && ticks.value > 0, "No boost is on offer");
    const Edit end = Participation(game, kBossHunt)["VideoBoostEndTime"];
    const int64_t wanted = std::max(game.Now(), end.Int()) + ticks.value / kTicksPerSecond;
    end.Set(std::min(wanted, game.Now() + boost["MaxBoostTime"].Int()));
    Announce(game, VideoWatched{});
}

void ForgetHunts(Game& game)
{
    SetHunt(game, "", "", "", 0);
    Participation(game, kBossHunt)["VideoBoostEndTime"].Set(0);
    game.Kit("BossMatch").Erase();
    ForgetClubHunt(game);
}

const Module<"game_modes_manager"> kManager{
    {"get_boss_hunt_visual_key",
     [](const Game& game, Text key) { return HuntTuning(game, key)["VisualKey"].Text(""); }},
    {"has_boss_hunt_match_in_progress", [](const Game& game) { return game.Kit("BossMatch").Exists(); }},
};

const Commands kCommands{
    {"EnterBossHuntEvent", Enter},
    {"StartBossHuntMatch", StartMatch, kRefusedFlag},
    {"DecideBossHuntMatch", DecideMatch},
    {"FinishBossHuntMatch", FinishMatch},
    {"AbandonBossHuntMatch", [](Game& game) { game.Kit("BossMatch").Erase(); }},
    {"ShouldShowBossHuntSecondChanceAd",
     [](const Game& game) { return json::object{{"shouldShow", HasSecondChance(game) ? 1 : 0}}; }},
    {"WatchBossHuntSecondChanceAd", WatchSecondChance},
    {"DismissBossHuntSecondChanceAd", CloseSecondChance},
    {"AddVideoDamageBoostTime", AddBoostTime},
    {"Debug_ClearBossHuntState", ForgetHunts},
};

const Listener<SessionStarted> kBookDecidedMatch{BookDecidedMatch};
const Listener<SessionStarted> kLeaveLostHunt{LeaveLostHunt};

} // namespace
} // namespace kit

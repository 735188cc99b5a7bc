#include "kit/match/Trophies.h"

#include "kit/core/Rule.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>
#include <numeric>

namespace kit {
namespace {

Node ProgressByWorld(const Game& game)
{
    return game.Data("Trophies")["TrophyProgressByWorld"];
}

int64_t AddProgress(Game& game, int64_t world, int64_t change)
{
    const Edit progress = game.Data("Trophies")["TrophyProgressByWorld"][world];
    const int64_t fitting = TrophiesThatFit(game, world, progress.Int(), change);
    progress.Add(fitting);
    return fitting;
}

// Trophies that come from no match fill the worlds after the practice lot in order, and leave the highest first.
void SpreadOverWorlds(Game& game)
{
    const std::vector<int64_t> progress = ProgressByWorld(game).Ints();
    const int64_t worlds = game.Tuning("rank")["MaxTrophies"].Size();
    int64_t rest = Balance(game, "Trophy") - std::reduce(progress.begin(), progress.end());
    for (int64_t world = 1; rest > 0 && world < worlds; ++world)
        rest -= AddProgress(game, world, rest);
    for (int64_t world = worlds - 1; rest < 0 && world >= 0; --world)
        rest -= AddProgress(game, world, rest);
}

void FollowBalance(Game& game, const BalanceChanged& notice)
{
    if (notice.currency != "Trophy")
        return;
    SpreadOverWorlds(game);
    const Edit trophies = game.Data("Trophies");
    const int64_t most = std::max(trophies["Max"].Int(), Balance(game, "Trophy"));
    trophies["Max"].Set(most);
    trophies["CurrentWorldIndex"].Set(WorldOpenedBy(game, most));
}

// The hub claims all the worlds below the current one by itself. That one the player claims by hand.
void ClaimWorld(Game& game)
{
    const Edit claimed = game.Kit("Settings")["Stadium"];
    claimed.Set(std::min(CurrentWorld(game), std::max(claimed.Int() + 1, CurrentWorld(game) - 1)));
}

void UnlockWorld(Game& game, int64_t world)
{
    const Node threshold = game.Tuning("world")["Worlds"][world]["MinTrophyCount"];
    Require(threshold.Exists(), "No such world");
    SetBalance(game, "Trophy", std::max(threshold.Int(), Balance(game, "Trophy")));
}

const Listener<BalanceChanged> kFollowBalance{FollowBalance};

const Module<"trophies_core"> kCore{
    {"get", [](const Game& game, Text name) { return Plain(game.Data("Trophies")[name]); }},
};

const Module<"trophies_manager"> kManager{
    {"get_max_trophy_count", [](const Game& game) { return game.Data("Trophies")["Max"].Int(); }},
    {"get_highest_unlocked_stadium", [](const Game& game) { return game.Kit("Settings")["Stadium"].Int(); }},
    {"get_trophy_progress_for_world", TrophiesInWorld},
};

const Commands kCommands{
    {"SetHighestUnlockedStadium", ClaimWorld},
    {"Debug_UnlockWorld", UnlockWorld},
};

} // namespace

int64_t TrophiesInWorld(const Game& game, int64_t world)
{
    return ProgressByWorld(game)[world].Int(0);
}

int64_t TrophiesThatFit(const Game& game, int64_t world, int64_t progress, int64_t change)
{
    const int64_t room = game.Tuning("rank")["MaxTrophies"][world].Int() - progress;
    return change > 0 ? std::min(change, std::max<int64_t>(room, 0)) : std::max(change, -progress);
}

int64_t EarnTrophies(Game& game, int64_t world, int64_t change)
{
    return Earn(game, {{"Trophy", AddProgress(game, world, change)}})["Trophy"];
}

} // namespace kit

#include "kit/collection/Boosts.h"

#include "kit/core/Rule.h"
#include "kit/shared/Notices.h"

namespace kit {
namespace {

Node Definition(const Game& game, Text boost)
{
    return game.Tuning("boosts")["Boosts"][boost];
}

int64_t Held(const Game& game, Text boost)
{
    return game.Kit("Boosts")["Purchases"][boost].Int(0);
}

bool CanUse(const Game& game, Text boost, int64_t inning)
{
    const int64_t uses = game.Kit("Boosts")["Uses"][std::to_string(inning)][boost].Int(0);
    return IsBoostEnabled(game, boost) && Held(game, boost) > 0 &&
           uses < game.Tuning("boosts")["Settings"]["MaxUsesPerInning"].Int();
}

void ForgetPicks(Game& game)
{
    for (const Text side : {"Offensive", "Defensive"})
        game.Data("Boosts")[side].Set("");
}

// An update may have dropped the pick.
std::string Pick(const Game& game, Text side)
{
    const std::string boost = game.Data("Boosts")[side].Text("");
    return IsBoostEnabled(game, boost) ? boost : "";
}

// Without a boost it takes both picks back.
json::value Activate(Game& game, Text boost)
{
    if (boost.empty()) {
        ForgetPicks(game);
        return true;
    }
    Require(IsBoostEnabled(game, boost) && Held(game, boost) > 0, "The player holds no such boost");
    game.Data("Boosts")[Definition(game, boost)["Type"].Text()].Set(boost);
    return true;
}

json::value Use(Game& game, Text boost, int64_t inning)
{
    Require(CanUse(game, boost, inning), "The boost cannot be used now");
    game.Kit("Boosts")["Purchases"][boost].Add(-1);
    game.Kit("Boosts")["Uses"][std::to_string(inning)][boost].Add(1);
    return true;
}

const Listener<MatchStarting> kForgetUses{
    [](Game& game, const MatchStarting&) { game.Kit("Boosts")["Uses"].Set(json::object()); }};

// The choice before each match starts empty.
const Listener<MatchEnded> kForgetPicks{[](Game& game, const MatchEnded&) { ForgetPicks(game); }};

const Module<"boost_manager"> kManager{
    {"can_use_boost", CanUse},
    {"get_active_boost", Pick},
    {"get_boost_purchases", Held},
};

const Commands kCommands{
    {"ActivateBoost", Activate, kRefusedFlag},
    {"UseBoost", Use, kRefusedFlag},
};

} // namespace

bool IsBoostEnabled(const Game& game, Text boost)
{
    return game.Tuning("boosts")["Settings"]["Enabled"].Bool() && Definition(game, boost)["Enabled"].Bool(false);
}

} // namespace kit

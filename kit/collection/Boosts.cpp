#include "kit/core/Rule.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/store/CardOffers.h"

namespace kit {
namespace {

Node Definition(const Game& game, Text boost)
{
    return game.Tuning("boosts")["Boosts"][boost];
}

bool IsEnabled(const Game& game, Text boost)
{
    return game.Tuning("boosts")["Settings"]["Enabled"].Bool() && Definition(game, boost)["Enabled"].Bool(false);
}

int64_t Held(const Game& game, Text boost)
{
    return game.Kit("Boosts")["Purchases"][boost].Int(0);
}

bool CanUse(const Game& game, Text boost, int64_t inning)
{
    const int64_t uses = game.Kit("Boosts")["Uses"][std::to_string(inning)][boost].Int(0);
    return IsEnabled(game, boost) && Held(game, boost) > 0 &&
           uses < game.Tuning("boosts")["Settings"]["MaxUsesPerInning"].Int();
}

json::object Purchase(Game& game, Text boost, int64_t count, bool isCardOffer)
{
    Require(IsEnabled(game, boost) && count > 0, "That is not for sale");
    const CardOffer offer =
        isCardOffer ? TakeCardOffer(game, boost) : CardOffer{count, Bag(Definition(game, boost)["Cost"]) * count};
    json::object answer = Buy(game, offer.cost, {.boosts = {{std::string(boost), offer.amount}}});
    answer["Success"] = true;
    return answer;
}

json::value Activate(Game& game, Text boost)
{
    Require(IsEnabled(game, boost) && Held(game, boost) > 0, "The player holds no such boost");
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

const Module<"boost_manager"> kManager{
    {"can_use_boost", CanUse},
    {"get_active_boost", [](const Game& game, Text side) { return game.Data("Boosts")[side].Text(""); }},
    {"get_boost_purchases", Held},
};

const Commands kCommands{
    {"PurchaseBoost", Purchase, R"({"cost": {}, "Success": false})"},
    {"ActivateBoost", Activate, kRefusedFlag},
    {"UseBoost", Use, kRefusedFlag},
};

} // namespace
} // namespace kit

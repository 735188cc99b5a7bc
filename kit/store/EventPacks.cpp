// Packs for event tokens. The more of them the player has bought since the last reset, the better the next one.

#include "kit/store/EventPacks.h"

#include "kit/core/Rule.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/PostQueue.h"
#include "kit/shared/Wallet.h"

namespace kit {
namespace {

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["EventPacks"];
}

bool IsUnlocked(const Game& game)
{
    return GamesPlayed(game) >= Rules(game)["RequiredMatches"].Int();
}

int64_t CountBought(const Game& game)
{
    return game.Kit("EventPack")["Count"].Int();
}

int64_t EndTime(const Game& game)
{
    return game.Kit("EventPack")["End"].Int();
}

Node TierAfter(const Game& game, int64_t bought)
{
    Node reached = Rules(game)["Tiers"][0];
    for (const Node& tier : Rules(game)["Tiers"].Children())
        if (bought >= tier["threshold"].Int())
            reached = tier;
    return reached;
}

std::string NextPack(const Game& game)
{
    return TierAfter(game, CountBought(game))["rewardPack"].Text();
}

Bag NextCost(const Game& game)
{
    return Bag(TierAfter(game, CountBought(game))["tokenCost"]);
}

int64_t MultiPullCount(const Game& game)
{
    return Rules(game)["MultiPull"]["Count"].Int(0);
}

Bag MultiPullCost(const Game& game)
{
    Bag singly;
    for (int64_t i = 0; i < MultiPullCount(game); ++i)
        singly += Bag(TierAfter(game, CountBought(game) + i)["tokenCost"]);
    return singly.Scaled(Rules(game)["MultiPull"]["PriceFactor"].Number());
}

json::object MultiPull(const Game& game)
{
    if (MultiPullCount(game) == 0)
        return {};
    return {{"Count", MultiPullCount(game)}, {"Cost", MultiPullCost(game)}};
}

json::object Progress(const Game& game)
{
    json::array tiers;
    for (const Node& tier : Rules(game)["Tiers"].Children()) {
        json::object info = tier.Json().as_object();
        info["achieved"] = CountBought(game) >= tier["threshold"].Int();
        tiers.push_back(std::move(info));
    }
    return {{"totalPurchasedCount", CountBought(game)}, {"tierInfo", tiers}};
}

void ResetIfDue(Game& game)
{
    const int64_t duration = Rules(game)["Duration"].Int();
    if (game.Now() >= EndTime(game))
        game.Kit("EventPack").Set({{"End", (game.Now() / duration + 1) * duration}, {"Count", 0}});
}

void BuyPacks(Game& game, int64_t count)
{
    Require(IsUnlocked(game), "Event packs are still locked");
    Require(count == 1 || (count > 1 && count == MultiPullCount(game)), "Packs are not sold in this number");
    Pay(game, count == 1 ? NextCost(game) : MultiPullCost(game));
    for (int64_t i = 0; i < count; ++i) {
        Enqueue(game, DrawCrate(game, NextPack(game)));
        game.Kit("EventPack")["Count"].Add(1);
    }
}

const Defaults kDefaults{R"({"KitData": {"EventPack": {"End": 0, "Count": 0}}})"};
const Listener<SessionStarted> kStart{[](Game& game, const SessionStarted&) { ResetIfDue(game); }};

const Module<"eventrewards_manager"> kManager{
    {"is_unlocked", IsUnlocked},
    {"allow_in_store", [](const Game& game) { return IsUnlocked(game) && Rules(game)["AllowInStore"].Bool(); }},
    {"get_event_reward_pack", NextPack},
    {"get_event_pack_expire_time", EndTime},
    {"get_event_reward_cost", NextCost},
    {"get_event_reward_multi_pull_option", MultiPull},
    {"get_event_rewards_progress_data", Progress},
};

const Module<"store_manager"> kStore{
    {"get_event_reward_cost", NextCost},
};

const Commands kCommands{
    {"AttemptUpdateEventRewards", ResetIfDue},
    {"OpenEventRewardCrate", BuyPacks},
};

} // namespace

std::optional<std::string> EventPackOnSale(const Game& game)
{
    return IsUnlocked(game) ? std::optional(NextPack(game)) : std::nullopt;
}

} // namespace kit

// Selling the offers of shared/DailyOffer.h, and paying them out day by day.

#include "kit/core/Rule.h"
#include "kit/shared/DailyOffer.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"

#include <algorithm>

namespace kit {
namespace {

auto Run(auto& game)
{
    return game.Kit("DailyOffer");
}

Node Offers(const Game& game)
{
    return game.Tuning("kitrules")["DailyOffers"];
}

json::value Describe(const Node& offer, int64_t day)
{
    json::object data = offer.Json().as_object();
    data["DayIndex"] = day;
    return data;
}

json::value DescribeRunning(const Game& game)
{
    const std::optional<Node> offer = RunningDailyOffer(game);
    return offer ? Describe(*offer, DayOf(game.Now()) - DayOf(Run(game)["Start"].Int())) : json::value();
}

json::array DescribeAll(const Game& game)
{
    json::array all;
    for (const Node& offer : Offers(game).Children())
        all.push_back(Describe(offer, 0));
    return all;
}

// A day on which the player did not come is paid for, too.
Rewards TakeDaysUntil(Game& game, int64_t today)
{
    const int64_t last = std::min(today, DayOf(Run(game)["End"].Int(0)) - 1);
    const int64_t days = last + 1 - DayOf(Run(game)["Next"].Int(0));
    if (days < 1)
        return {};
    Run(game)["Next"].Set(NextMidnight(game.Now()));
    return {.currency = Bag(Run(game)["DailyReward"]) * days};
}

Rewards TakeDaysDue(Game& game)
{
    return TakeDaysUntil(game, DayOf(game.Now()));
}

// The purchase itself is the claim of the first day. Days left of an earlier purchase are kept. Those of another offer,
// which a payment that was approved late may end, come at once: a day of it is worth more or less.
void Start(Game& game, const Node& offer)
{
    const bool continues = Run(game)["OfferId"].Text("") == offer["OfferId"].Text();
    LeaveForHub(game, continues ? TakeDaysDue(game) : TakeDaysUntil(game, INT64_MAX));
    const int64_t firstDay = std::max(DayOf(game.Now()), continues ? DayOf(Run(game)["End"].Int(0)) : 0);
    Run(game).Set({{"OfferId", offer["OfferId"]},
                   {"DailyReward", offer["DailyReward"]},
                   {"Start", game.Now()},
                   {"Next", NextMidnight(game.Now())},
                   {"End", (firstDay + offer["TotalDays"].Int()) * kSecondsPerDay}});
}

void StartIfBought(Game& game, const PurchaseCompleted& purchase)
{
    if (const std::optional<Node> offer = FindDailyOffer(game, purchase.product.Key())) {
        Start(game, *offer);
        purchase.rewards.currency += Bag((*offer)["PurchaseReward"]);
    }
}

void StartForFree(Game& game, Text id)
{
    const std::optional<Node> offer = FindDailyOffer(game, id);
    Require(offer.has_value(), "No such offer");
    Start(game, *offer);
}

PendingId ClaimToday(Game& game)
{
    Require(HasDailyOffer(game) && game.Now() >= Run(game)["Next"].Int(), "Nothing is due today");
    return AddPending(game, PendingType::DailyReward, TakeDaysDue(game));
}

// An update may drop the offer while it runs, and then only the save tells what a day of it is worth.
void KeepReward(Game& game, const SessionStarted&)
{
    if (const std::optional<Node> offer = FindDailyOffer(game, Run(game)["OfferId"].Text("")))
        Run(game)["DailyReward"].Set((*offer)["DailyReward"]);
}

bool HasEnded(const Game& game)
{
    return Run(game).Exists() && !HasDailyOffer(game);
}

// Of an offer that an update has dropped, the days that are left come at once.
void RemoveIfEnded(Game& game)
{
    if (!HasEnded(game))
        return;
    LeaveForHub(game, TakeDaysUntil(game, INT64_MAX));
    Run(game).Erase();
}

const Listener<PurchaseCompleted> kStart{StartIfBought};
const Listener<SessionStarted> kKeepReward{KeepReward};

const Module<"dailyrewards_manager"> kManager{
    {"has_daily_reward_offers", [](const Game& game) { return Offers(game).Size() > 0 && !HasDailyOffer(game); }},
    {"has_active_daily_rewards", HasDailyOffer},
    {"is_update_required", HasEnded},
    {"get_active_rewards_data", DescribeRunning},
    {"get_all_offers_data", DescribeAll},
    {"get_end_time", [](const Game& game) { return Run(game)["End"].Number(0); }},
    {"get_next_reward_time", [](const Game& game) { return Run(game)["Next"].Number(0); }},
};

const Commands kCommands{
    {"AttemptUpdateDailyRewards", RemoveIfEnded},
    {"GrantDailyReward", ClaimToday},
    {"DEBUG_StartDailyRewards", StartForFree},
    {"DEBUG_ClearDailyRewards", [](Game& game) { Run(game).Erase(); }},
};

} // namespace
} // namespace kit

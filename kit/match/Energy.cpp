#include "kit/match/Energy.h"

#include "kit/core/Rule.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

// Only the refill stops here. Rewards may go beyond it.
int64_t MaxEnergy(const Game& game)
{
    return game.Tuning("energy")["EnergyPerXPLevel"].AtOrLast(TeamLevel(game)).Int();
}

int64_t MissingEnergy(const Game& game)
{
    return std::max<int64_t>(MaxEnergy(game) - Balance(game, "Energy"), 0);
}

int64_t RefillTime(const Game& game)
{
    return std::max<int64_t>(game.Tuning("energy")["RefillTime"].Int(), 1);
}

// 0 while nothing is missing.
int64_t NextRefill(const Game& game)
{
    return game.Kit("Energy")["Next"].Int();
}

int64_t PointsDue(const Game& game, int64_t now)
{
    const int64_t next = NextRefill(game);
    if (next == 0 || now < next)
        return 0;
    return std::min(1 + (now - next) / RefillTime(game), MissingEnergy(game));
}

void StartOrStopTimer(Game& game)
{
    const int64_t running = NextRefill(game);
    const int64_t latest = game.Now() + RefillTime(game);
    const int64_t next = MissingEnergy(game) == 0 ? 0 : running == 0 ? latest : std::min(running, latest);
    if (next != running)
        game.Kit("Energy")["Next"].Set(next);
}

Node Offer(const Game& game)
{
    return game.Tuning("kitrules")["Energy"]["Conversion"];
}

Bag OfferPrice(const Game& game)
{
    return {{"Premium", Offer(game)["Cost"].Int()}};
}

json::object DescribeOffer(const Game& game)
{
    return {{"cost", Offer(game)["Cost"].Int()},
            {"can_afford", CanAfford(game, OfferPrice(game)) ? 1 : 0},
            {"count", Offer(game)["Count"].Int()}};
}

json::object BuyOffer(Game& game)
{
    // A full balance stops the refill, and points that had come due would be lost.
    RefillEnergy(game);
    return Buy(game, OfferPrice(game), {.currency = {{"Energy", Offer(game)["Count"].Int()}}});
}

const Defaults kDefaults{R"({"KitData": {"Energy": {"Next": 0}}})"};

const Listener<SessionStarted> kAtStart{[](Game& game, const SessionStarted&) { StartOrStopTimer(game); }};
const Listener<TeamLevelReached> kAtNewMaximum{[](Game& game, const TeamLevelReached&) { StartOrStopTimer(game); }};
const Listener<BalanceChanged> kAtNewBalance{[](Game& game, const BalanceChanged& notice) {
    if (notice.currency == "Energy")
        StartOrStopTimer(game);
}};

const Module<"energy_manager"> kManager{
    {"get_max_energy_count", [](const Game& game) { return static_cast<double>(MaxEnergy(game)); }},
    {"get_all_possible_energy_count",
     [](const Game& game, int64_t now) { return Balance(game, "Energy") + PointsDue(game, now); }},
    {"is_update_required", [](const Game& game, int64_t now) { return PointsDue(game, now) > 0; }},
    {"get_next_time_for_refill", NextRefill},
    {"get_energy_conversion_data", DescribeOffer},
};

const Commands kCommands{
    {"CheckForEnergyRefill", RefillEnergy},
    {"UpdateEnergyData", RefillEnergy},
    {"PurchaseEnergyConversion", BuyOffer, kRefusedCost},
    {"DEBUG_GrantMaxEnergy", [](Game& game) { return Grant(game, {.currency = {{"Energy", MissingEnergy(game)}}}); }},
    {"DEBUG_RemoveEnergy", [](Game& game) { SetBalance(game, "Energy", 0); }},
};

} // namespace

bool UsesEnergy(const Game& game)
{
    return game.Tuning("energy")["Enabled"].Bool();
}

void RefillEnergy(Game& game)
{
    const int64_t points = PointsDue(game, game.Now());
    if (points == 0)
        return;
    game.Kit("Energy")["Next"].Add(points * RefillTime(game));
    Earn(game, {{"Energy", points}});
}

} // namespace kit

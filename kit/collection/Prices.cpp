#include "kit/collection/Prices.h"

#include "kit/core/Rule.h"
#include "kit/shared/Player.h"

#include <cmath>

namespace kit {
namespace {

Bag PriceOfOption(const Node& item, const Node& offers, int64_t option)
{
    const Node quantity = offers["MultipleOptions"][option];
    Require(item.Exists() && quantity.Exists(), "That is not for sale");
    const double factor = offers["MultipleDiscount"][option].Number();

    Bag price;
    // Halves round up.
    for (const auto& [currency, amount] : Bag(item["Cost"]) * quantity.Int())
        price.Add(currency, std::llround(static_cast<double>(amount) * factor));
    return price;
}

const Module<"bats_manager"> kBats{{"get_cost_for_index", BatPrice, "{}"}};
const Module<"equipment_manager"> kEquipment{{"get_cost_for_index", EquipmentPrice, "{}"}};

} // namespace

Bag BatPrice(const Game& game, Text bat, int64_t option)
{
    return PriceOfOption(game.Tuning("bats")["BatConsumables"][bat], game.Tuning("store")["BatOffers"], option);
}

Bag EquipmentPrice(const Game& game, Text item, int64_t option)
{
    return PriceOfOption(Definitions(game, Collection::Equipment)[item], game.Tuning("store")["JerseyOffers"], option);
}

} // namespace kit

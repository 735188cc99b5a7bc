#include "kit/collection/Prices.h"

#include "kit/core/Rule.h"
#include "kit/shared/Player.h"

namespace kit {
namespace {

Bag PriceOfOption(const Node& item, const Node& offers, int64_t option)
{
    const Node quantity = offers["MultipleOptions"][option];
    Require(item.Exists() && quantity.Exists(), "That is not for sale");
    return (Bag(item["Cost"]) * quantity.Int()).Scaled(offers["MultipleDiscount"][option].Number());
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

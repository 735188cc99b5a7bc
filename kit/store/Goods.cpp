// What the store sells at all times for the game's own currencies: packs, bats, jerseys and coins.

#include "kit/collection/Bats.h"
#include "kit/collection/Boosts.h"
#include "kit/collection/Prices.h"
#include "kit/core/Rule.h"
#include "kit/crates/Queues.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/Grant.h"
#include "kit/shared/PostQueue.h"
#include "kit/shared/Wallet.h"
#include "kit/store/CardOffers.h"
#include "kit/store/EventPacks.h"
#include "kit/store/SpecialOffers.h"

#include <algorithm>
#include <cmath>

namespace kit {
namespace {

constexpr const char* kRefusedConversion = R"({"currencyCost": {}})";

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["Store"];
}

Bag PackCost(const Game& game, Text item)
{
    return Bag(game.Tuning("store")["CrateItems"][item]["Cost"]);
}

// The free pack's page opens the next free crate, so it must show that one.
std::string PackCrate(const Game& game, Text item)
{
    if (item.starts_with("store_crate_free"))
        return NextCrateOfType(game, kFreeCrate);
    return game.Tuning("store")["CrateItems"][item]["CrateKey"].Text("");
}

bool IsEquipmentPack(const Game& game, Text item)
{
    return !RandomCopiesByRarity(game, PackCrate(game, item), Collection::Equipment).empty();
}

Ids PacksOnSale(const Game& game)
{
    const Node ofWorld = game.Tuning("store")["CrateItemsPerDivision"].AtOrLast(CurrentWorld(game));
    Ids items = game.Tuning("store")["CardPackPriority"].Texts();
    std::erase_if(items, [&](Text item) {
        return !ofWorld.Contains(item) || (IsEquipmentPack(game, item) && !IsEquipmentUnlocked(game));
    });
    return items;
}

// The event pack has the first page.
Ids PackPages(const Game& game)
{
    Ids pages = PacksOnSale(game);
    if (const std::optional<std::string> eventPack = EventPackOnSale(game))
        pages.insert(pages.begin(), *eventPack);
    return pages;
}

std::string EquipmentPack(const Game& game)
{
    for (const std::string& item : PacksOnSale(game))
        if (IsEquipmentPack(game, item))
            return item;
    return "";
}

json::value MultiPull(const Game& game, Text item)
{
    const Node option = Rules(game)["MultiPull"][item];
    return option.Exists() ? option.Json() : json::object();
}

void TakeFreePacks(Game& game, int64_t count)
{
    const Edit taken = game.Kit("Shop")["FreePacks"];
    if (taken["Day"].Int(0) != DayOf(game.Now()))
        taken.Set({{"Day", DayOf(game.Now())}, {"Count", 0}});
    Require(count <= Rules(game)["FreePackStock"].Int() - taken["Count"].Int(), "No free pack is left today");
    taken["Count"].Add(count);
}

void BuyPacks(Game& game, Text item, int64_t count)
{
    Require(count > 0 && std::ranges::count(PacksOnSale(game), item), "That is not for sale");
    const Node multiPull = Rules(game)["MultiPull"][item];
    if (PackCost(game, item).IsEmpty())
        TakeFreePacks(game, count);
    Pay(game, count == multiPull["Count"].Int(0) ? Bag(multiPull["Cost"]) : PackCost(game, item) * count);
    Enqueue(game, {.crates = {{PackCrate(game, item), count}}});
}

Node BatOffers(const Game& game)
{
    return game.Tuning("store")["BatOffers"];
}

bool HasFreeBats(const Game& game)
{
    return CanEquipSpecialBats(game) &&
           std::ranges::any_of(BatOffers(game)["FTUEFreeBats"].Keys(), [&](Text bat) { return IsFreeBat(game, bat); });
}

CardOffer TakeFreeBats(Game& game, Text bat)
{
    game.Data("Bats")["FTUEFreeBatsPurchased"].Insert(bat);
    SetCallout(game, "PurchasedFreeBatsInStore");
    return {BatOffers(game)["FTUEFreeBats"][bat].Int(), {}};
}

CardOffer BatOption(const Game& game, Text bat, int64_t option)
{
    Require(BatOffers(game)["Bats"].Contains(bat) || bat == Rules(game)["AimBat"].Text(), "That is not for sale");
    const Bag price = BatPrice(game, bat, option);
    return {BatOffers(game)["MultipleOptions"][option].Int(), price};
}

json::object BuyBats(Game& game, Text bat, int64_t option, bool isCardOffer)
{
    Require(game.Tuning("bats")["BatConsumables"].Has(bat), "No such bat");
    const CardOffer offer = isCardOffer            ? TakeCardOffer(game, bat)
                            : IsFreeBat(game, bat) ? TakeFreeBats(game, bat)
                                                   : BatOption(game, bat, option);
    return Buy(game, offer.cost, {.bats = {{std::string(bat), offer.amount}}});
}

// It never sells out, and is bought by the first option.
json::object DescribeAimBat(const Game& game)
{
    const std::string bat = Rules(game)["AimBat"].Text();
    const CardOffer offer = BatOption(game, bat, 0);
    const int64_t stock = game.Tuning("bats")["BatConsumables"][bat]["Stock"].Int();
    return {{"amount", offer.amount},
            {"cost", offer.cost},
            {"stock", stock},
            {"currentStock", stock},
            {"type", "bat_cards"}};
}

CardOffer FirstJerseyOption(const Game& game, Text id)
{
    const Node offers = game.Tuning("store")["JerseyOffers"];
    Require(IsEquipmentUnlocked(game) && offers["Jerseys"].Contains(id), "That is not for sale");
    return {offers["MultipleOptions"][0].Int(), EquipmentPrice(game, id, 0)};
}

json::object BuyEquipment(Game& game, Text id)
{
    Require(Definitions(game, Collection::Equipment).Has(id), "No such equipment");
    const CardOffer offer = IsOnShelf(game, id) ? TakeCardOffer(game, id) : FirstJerseyOption(game, id);
    return Buy(game, offer.cost, {.equipment = {{std::string(id), offer.amount}}});
}

json::object Convert(Game& game, const Bag& cost, const Bag& reward)
{
    Pay(game, cost);
    json::object answer = Grant(game, {.currency = reward});
    answer["currencyCost"] = ToJson(cost);
    return answer;
}

// An item that a special offer lists is sold only while that offer runs.
json::object BuyConversionItem(Game& game, Text id)
{
    const Node item = game.Tuning("store")["CurrencyConversionItems"][id];
    Require(item.Exists(), "No such item");
    if (!game.Tuning("store")["CurrencyConversionItemsOnDisplay"].Contains(id)) {
        Require(IsOnSale(game, id), "That is not on offer");
        CountOfferPurchase(game, id);
    }
    return Convert(game, Bag(item["Cost"]), Bag(item["Rewards"]));
}

// At the rate of the largest item that is not above the amount, or else of the smallest. The client shows this price
// before it asks, and works it out in 32 bits.
int64_t GemsForCoins(const Game& game, int64_t coins)
{
    const Node store = game.Tuning("store");
    const auto item = [&](Text id) { return store["CurrencyConversionItems"][id]; };
    const auto size = [&](Text id) { return item(id)["Rewards"]["Regular"].Int(); };
    const Ids onDisplay = store["CurrencyConversionItemsOnDisplay"].Texts();
    Require(!onDisplay.empty(), "Coins are not for sale");

    std::string chosen = std::ranges::min(onDisplay, {}, size);
    for (const std::string& id : onDisplay)
        if (size(chosen) < size(id) && size(id) <= coins)
            chosen = id;
    const float rate = static_cast<float>(size(chosen)) / static_cast<float>(item(chosen)["Cost"]["Premium"].Int());
    return ToInt(std::ceil(static_cast<float>(coins) / rate));
}

// Only coins have a price. Anything else in the bag would come free.
json::object BuyMissingCoins(Game& game, Bag wanted)
{
    const int64_t coins = wanted.Take("Regular");
    Require(coins > 0 && wanted.IsEmpty(), "Only coins can be bought this way");
    return Convert(game, {{"Premium", GemsForCoins(game, coins)}}, {{"Regular", coins}});
}

json::object PurchaseBoost(Game& game, Text boost, int64_t count, bool isCardOffer)
{
    Require(IsBoostEnabled(game, boost) && count > 0, "That is not for sale");
    const CardOffer offer = isCardOffer ? TakeCardOffer(game, boost)
                                        : CardOffer{count, Bag(game.Tuning("boosts")["Boosts"][boost]["Cost"]) * count};
    json::object answer = Buy(game, offer.cost, {.boosts = {{std::string(boost), offer.amount}}});
    answer["Success"] = true;
    return answer;
}

const Module<"store_manager"> kManager{
    {"get_card_pack_product_ids", PackPages},
    {"get_crate_item_cost", PackCost},
    {"get_crate_item_crate_key", PackCrate},
    {"get_crate_multi_pull_option", MultiPull},
    // No currency stands in for another.
    {"get_cost_conversion_currencies", [] { return Ids(); }},
    {"get_equipment_offer", EquipmentPack},
    {"get_equipment_ad_offer", [](const Game& game) { return NextCrateOfType(game, kEquipmentAdCrate); }},
    {"has_ftue_free_bats", HasFreeBats},
    {"is_ftue_free_bat", IsFreeBat},
    {"get_aim_bat_offer", DescribeAimBat},
};

const Commands kCommands{
    {"PurchaseBoost", PurchaseBoost, R"({"cost": {}, "Success": false})"},
    {"PurchaseStoreCrate", BuyPacks},
    {"PurchaseBats", BuyBats, kRefusedCost},
    {"PurchaseEquipment", BuyEquipment, kRefusedCost},
    {"PurchaseCurrencyConversionItem", BuyConversionItem, kRefusedConversion},
    {"PurchaseCurrencyConversionDynamicOffer", BuyMissingCoins, kRefusedConversion},
};

} // namespace
} // namespace kit

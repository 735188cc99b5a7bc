// Purchases with real money. The client initiates one, registers the store's receipt, and then completes it.

#include "kit/store/Purchases.h"

#include "kit/core/Rule.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/store/SpecialOffers.h"

#include <algorithm>
#include <cmath>

namespace kit {
namespace {

Node Catalog(const Game& game)
{
    return game.Tuning("catalog")["Items"];
}

auto Initiated(auto& game)
{
    return game.Kit("Purchases")["Initiated"];
}

auto MultiDayRuns(auto& game)
{
    return game.Kit("Purchases")["MultiDay"];
}

// Of a product, or of one of its days.
Rewards Contents(Game& game, const Node& item)
{
    Rewards rewards{.currency = Bag(item["CurrencyRewards"]), .boosts = Bag(item["Boosts"])};
    rewards.currency += Bag(item["TokenRewards"]);
    for (const auto& [token, most] : Bag(item["TokenChanceRewards"]))
        rewards.currency.Add(token, game.Pool("Purchases").Between(0, most));
    for (const Node& bat : item["BatRewards"].Children())
        rewards.bats.Add(bat.Key(), bat["Count"].Int());
    if (const std::string crate = item["CrateKey"].Text(""); !crate.empty())
        rewards.crates.Add(crate, 1);
    rewards.crates += Bag(item["Crates"]);
    return rewards;
}

Node Days(const Game& game, Text product)
{
    return Catalog(game)[product]["DailyRewardsList"];
}

int64_t DaysReached(const Game& game, const Node& run)
{
    return std::min(DayOf(game.Now()) - DayOf(run["Start"].Int()) + 1, Days(game, run.Key()).Size());
}

json::array FindDaysDue(const Game& game)
{
    json::array due;
    for (const Node& run : MultiDayRuns(game).Children())
        if (run["Given"].Int() < DaysReached(game, run))
            due.push_back({{"offerKey", OfferListing(game, run.Key())}, {"dayIndex", run["Given"]}});
    return due;
}

// One at a time, because the client's dialog claims one, and comes again for the next.
void GrantOldestDayDue(Game& game, Text product)
{
    const Edit run = MultiDayRuns(game)[product];
    Require(run.Exists(), "The player has not bought this");
    const int64_t day = run["Given"].Int();
    if (day >= DaysReached(game, run))
        return;
    AddPending(game, PendingType::MultiDayReward, Contents(game, Days(game, product)[day]));
    run["Given"].Set(day + 1);
}

Rewards DaysOwed(Game& game, const Node& run)
{
    Rewards rewards;
    for (int64_t day = run["Given"].Int(0); day < run["Days"].Size(); ++day)
        rewards += Contents(game, run["Days"][day]);
    return rewards;
}

// The first day comes with the purchase, and so do the days still owed from an earlier one.
Rewards StartDays(Game& game, Text product)
{
    const Node days = Days(game, product);
    const Edit run = MultiDayRuns(game)[product];
    Rewards rewards = Contents(game, days[0]);
    rewards += DaysOwed(game, run);
    run.Set({{"Start", game.Now()}, {"Given", 1}, {"Days", days}});
    return rewards;
}

// An update may drop the product, and then only the save tells of its days. Or it may drop the offer, and the client's
// dialog shows no other. Either way the days that are left come at once.
void PayDaysWithoutDialog(Game& game, const SessionStarted&)
{
    for (const std::string& product : MultiDayRuns(game).Keys()) {
        const Edit run = MultiDayRuns(game)[product];
        const Node days = Days(game, product);
        if (days.Exists())
            run["Days"].Set(days);
        if (days.Exists() && OfferListing(game, product) == "MultiDayOffer")
            continue;
        LeaveForHub(game, DaysOwed(game, run));
        run.Erase();
    }
}

double FirstTimeFactor(const Game& game, Text product)
{
    const bool isFirst =
        game.Tuning("store")["IAPItemsOnDisplay"].Contains(product) && !game.Data("IAPLog").Contains(product);
    return isFirst ? game.Tuning("kitrules")["Store"]["FirstPurchaseMultiplier"].Number() : 1.0;
}

// Answers what the purchase gives.
Rewards Book(Game& game, const Node& product)
{
    const std::string& key = product.Key();
    Rewards rewards = Contents(game, product);
    rewards.currency += Bag(product["CurrencyRewards"]).Scaled(FirstTimeFactor(game, key) - 1);
    if (Days(game, key).Size() > 0)
        rewards += StartDays(game, key);

    const double price = product["Price"].Number();
    game.Team()["TotalRevenue"].Set(game.Team()["TotalRevenue"].Number() + price);
    game.Data("MaxIAPPurchase").Set(std::max(game.Data("MaxIAPPurchase").Number(), price));
    game.Data("IAPLog").Append(key);
    CountOfferPurchase(game, key);
    Announce(game, PurchaseCompleted{product, rewards});
    game.AskForSafeCopy();
    return rewards;
}

// The client claims the entry by the product's key.
void BookAsPending(Game& game, const std::string& key)
{
    const Node product = Catalog(game)[key];
    const json::object result{{"specialOfferKey", OfferListing(game, key)},
                              {"pendingRewardId", key},
                              {"iapTuningKey", key},
                              {"DollarCost", product["Price"].Number()}};
    AddPending(game, PendingType::IAP, Book(game, product), key, result);
}

json::object Initiate(Game& game, Text storeId, Text key)
{
    Require(!storeId.empty() && Catalog(game)[key]["Product"].Text("") == storeId, "No such product");
    Initiated(game)[storeId]["Key"].Set(key);
    return {{"success", true}};
}

json::object Complete(Game& game, Text storeId)
{
    const Edit purchase = Initiated(game)[storeId];
    Require(purchase.Has("Transaction"), "This purchase was not initiated, or its receipt is not registered");
    const std::string key = purchase["Key"].Text();
    const bool isUnused = game.Kit("Purchases")["Done"].Insert(purchase["Transaction"].Text());
    Require(isUnused, "This receipt has paid for another purchase");
    purchase.Erase();
    BookAsPending(game, key);
    return {{"iapTuningKey", key}};
}

// A store's token must not stand in the save.
std::string Fingerprint(Text token)
{
    return std::to_string(SeedFromText(token));
}

// The token counts as used only once the purchase is complete: after a kill in between the store sends it again.
json::object RegisterInitiated(Game& game, Text storeId, Text token)
{
    const std::vector<Node> products = Catalog(game).Children();
    const auto product = std::ranges::find(products, storeId, [](const Node& item) { return item["Product"].Text(); });
    if (product == products.end() || token.empty())
        return {{"Error", 1}};

    const Edit purchase = Initiated(game)[storeId];
    if (game.Kit("Purchases")["Done"].Contains(Fingerprint(token))) {
        // The client confirms a refused receipt only if nothing is initiated, and until then the store sells no more.
        if (!purchase.Has("Transaction"))
            purchase.Erase();
        return {{"Error", 1}};
    }
    // The money is taken, even if the record of the start was lost or an update has renamed the product since.
    if (!Catalog(game).Has(purchase["Key"].Text("")))
        purchase["Key"].Set(product->Key());
    purchase["Transaction"].Set(Fingerprint(token));
    return {{"Error", 0}};
}

// A refusal is an answer, so that the caller can tell it from a request that did not arrive.
json::object RegisterAndGrant(Game& game, Text storeId, Text shortId, Text token)
{
    const std::vector<Node> products = Catalog(game).Children();
    const auto product = std::ranges::find_if(
        products, [&](const Node& item) { return item["Product"].Text() == storeId || item.Key() == shortId; });
    if (product == products.end() || token.empty() || !game.Kit("Purchases")["Done"].Insert(Fingerprint(token)))
        return {{"Error", 1}};

    const json::object receipt{{"Grants", Grant(game, Book(game, *product))}};
    return {{"Error", 0}, {"Receipts", json::array(1, receipt)}};
}

// The purchase manager sends eight values: user, product, receipt, token and four more. The purchase wrapper sends
// nine, with the product's short id as the third. No receipt is verified: the store is a stand-in on this machine.
json::object RegisterReceipt(Game& game, const Value&, Text storeId, Text third, Text fourth, Text fifth, const Value&,
                             const Value&, const Value&, std::optional<bool> ninth)
{
    return ninth ? RegisterAndGrant(game, storeId, third, fifth) : RegisterInitiated(game, storeId, fourth);
}

bool CanBuy(const Game& game, Text product)
{
    return Catalog(game).Has(product) && IsOnSale(game, product);
}

void ClaimFreeOffer(Game& game, Text product)
{
    Require(Catalog(game)[product]["Price"].Number(1) == 0 && !OfferSelling(game, product).empty(),
            "This is not on offer for free");
    BookAsPending(game, std::string(product));
}

std::string OfferOfBat(const Game& game, Text bat)
{
    for (const Node& product : Catalog(game).Children())
        if (product["BatRewards"][bat]["VisibleInOffer"].Bool(false))
            if (std::string group = OfferSelling(game, product.Key()); !group.empty())
                return group;
    return "";
}

bool IsBatInStore(const Game& game, Text bat)
{
    return game.Tuning("store")["BatOffers"]["Bats"].Contains(bat) || !OfferOfBat(game, bat).empty();
}

const Defaults kDefaults{R"({"KitData": {"Purchases": {"Initiated": {}, "Done": [], "MultiDay": {}}}})"};

const Listener<SessionStarted> kPayDaysWithoutDialog{PayDaysWithoutDialog};

const Module<"store_manager"> kStore{
    {"has_initiated_purchase", [](const Game& game, Text storeId) { return Initiated(game).Has(storeId); }},
    {"get_first_time_bonus_multiplier", FirstTimeFactor},
    {"can_consume_special_offer", CanBuy},
    {"find_pending_multi_day_rewards", FindDaysDue},
    {"get_bat_iap_offer", OfferOfBat},
    {"is_bat_available_in_store", IsBatInStore},
};

const Module<"catalog_manager"> kCatalog{
    {"get_total_revenue", [](const Game& game) { return std::llround(game.Team()["TotalRevenue"].Number()); }},
};

const Commands kCommands{
    {"InitiatePurchase", Initiate, R"({"success": false})"},
    {"FailPurchase", [](Game& game, Text storeId) { Initiated(game)[storeId].Erase(); }},
    {"CompleteIAP", Complete},
    {"ClaimSpecialOffer", ClaimFreeOffer},
    {"GrantPendingMultiDayRewards", GrantOldestDayDue},
};

const Requests kRequests{
    {"RegisterIAP", RegisterReceipt},
};

} // namespace

Rewards ProductContents(Game& game, Text key)
{
    return Contents(game, Catalog(game)[key]);
}

} // namespace kit

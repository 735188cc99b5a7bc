#include "kit/store/SpecialOffers.h"

#include "kit/core/Rule.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Period.h"
#include "kit/shared/Player.h"
#include "kit/store/Purchases.h"

#include <algorithm>

namespace kit {
namespace {

// The client counts in 32 bits.
constexpr int64_t kUnlimited = INT32_MAX;
constexpr Text kWindowTrigger = "ActiveOffer_";

// Conditions that hold for good, so that their offers return after each cooldown.
constexpr std::pair<Text, int64_t (*)(const Game&)> kStandingTriggers[] = {{"UnlockTeamLevel_", TeamLevel},
                                                                           {"UnlockDivision_", CurrentWorld}};

Node Groups(const Game& game)
{
    return game.Tuning("specialoffers")["SpecialOffers"];
}

auto Held(auto& game)
{
    return game.Data("Store")["salesOffers"];
}

auto Cooldowns(auto& game)
{
    return game.Data("Store")["salesOffersCoolDown"];
}

auto FiredTriggers(auto& game)
{
    return game.Data("Store")["salesOfferTriggers"];
}

// Of the groups that are switched on, in display order.
Ids KeysWhere(const Game& game, const auto& test)
{
    Ids keys = game.Tuning("specialoffers")["ActiveOffers"].Texts();
    std::erase_if(keys, [&](Text key) { return !Groups(game).Has(key) || !test(game, key); });
    return keys;
}

std::string FirstKeyWhere(const Game& game, const auto& test)
{
    const Ids keys = KeysWhere(game, test);
    return keys.empty() ? "" : keys.front();
}

std::string ProductOf(const Node& offer)
{
    const std::string iap = offer["IAP"].Text("");
    return iap.empty() ? offer["BundleId"].Text("") : iap;
}

bool IsBundle(const Node& group)
{
    return group["Offers"][0]["IAP"].Text("").empty();
}

// Its products unlock one after another.
bool IsTriple(const Node& group)
{
    return group["Type"].Text() == "TripleOffer";
}

// Otherwise the products are alternatives, and share one limit.
bool SellsEachProduct(const Node& group)
{
    return group["Offers"].Size() > 1 && group["Type"].Text() != "SeasonPass" && !group["ShowPrimaryOnly"].Bool(false);
}

bool HasFixedTimes(const Node& group)
{
    return group["TimeType"].Text() == "UseStartTime";
}

bool IsEndless(const Game& game, Text key)
{
    return Groups(game)[key]["TimeType"].Text("") == "None";
}

bool IsOwnedSeasonPass(const Game& game, Text key)
{
    return Groups(game)[key]["Type"].Text("") == "SeasonPass" && game.Data("SeasonPass")["SeasonPassPurchased"].Bool();
}

int64_t TimeLeft(const Game& game, Text key)
{
    const int64_t end = Held(game)[key]["StartTime"].Int(0) + Groups(game)[key]["Duration"].Int(0);
    return std::max<int64_t>(end - game.Now(), 0);
}

// The next three follow the client's own rules step by step: it asks for a refresh until both agree.
int64_t WindowStart(const Game& game, const Node& group)
{
    const int64_t duration = group["Duration"].Int();
    int64_t start = group["StartTime"].Date();
    if (start + duration > game.Now())
        return start;
    for (const Node& repeat : group["ScheduledRepeat"].Children())
        if (start = repeat.Date(); game.Now() <= start + duration)
            break;
    return start;
}

bool IsInWindow(const Game& game, const Node& group)
{
    const int64_t start = WindowStart(game, group);
    return start <= game.Now() && game.Now() < start + group["Duration"].Int();
}

bool MayTrigger(const Game& game, Text key)
{
    if (Cooldowns(game).Has(key))
        return game.Now() >= Cooldowns(game)[key].Int();
    const std::string type = Groups(game)[key]["Type"].Text();
    return (type != "SeasonPass" && type != "LowCoinsOffer") ||
           std::ranges::none_of(KeysWhere(game, IsOfferActive),
                                [&](Text active) { return Held(game)[active]["Type"].Text() == type; });
}

void RefreshWindowTriggers(Game& game)
{
    Ids triggers = FiredTriggers(game).Texts();
    std::erase_if(triggers, [](Text trigger) { return trigger.starts_with(kWindowTrigger); });
    for (const std::string& key : KeysWhere(game, MayTrigger))
        if (IsInWindow(game, Groups(game)[key]))
            triggers.push_back(std::string(kWindowTrigger) + key);
    FiredTriggers(game).Set(triggers);
}

bool HasFired(const Game& game, Text trigger)
{
    for (const auto& [prefix, reached] : kStandingTriggers)
        if (trigger.starts_with(prefix))
            return reached(game) >= ParseInt(trigger.substr(prefix.size()));
    return FiredTriggers(game).Contains(trigger);
}

bool WouldStart(const Game& game, Text trigger, Text key)
{
    const Node group = Groups(game)[key];
    return group.Exists() && group["Trigger"].Text() == trigger && GamesPlayed(game) >= group["MinGP"].Int(20) &&
           !IsOfferActive(game, key) && !IsOwnedSeasonPass(game, key) && MayTrigger(game, key) &&
           (!HasFixedTimes(group) || IsInWindow(game, group));
}

bool IsDue(const Game& game, Text key)
{
    const std::string trigger = Groups(game)[key]["Trigger"].Text();
    return HasFired(game, trigger) && WouldStart(game, trigger, key);
}

double PriceAt(const Game& game, const Node& group, int64_t index)
{
    return game.Tuning("catalog")["Items"][ProductOf(group["Offers"][index])]["Price"].Number(0);
}

// For the groups that ask for it, the dearest product of a price that the player has paid before.
int64_t PrimaryIndex(const Game& game, Text key)
{
    const Node group = Groups(game)[key];
    const auto price = [&](int64_t index) { return PriceAt(game, group, index); };
    int64_t primary = group["PrimaryOfferIndex"].Int(0);
    if (group["UseMaxIAP"].Bool(false))
        for (int64_t index = 0; index < group["Offers"].Size(); ++index)
            if (price(primary) < price(index) && price(index) <= game.Data("MaxIAPPurchase").Number())
                primary = index;
    return primary;
}

// The season's own offers end with it, whenever the player has met them.
int64_t StartOf(const Game& game, Text key)
{
    const Node group = Groups(game)[key];
    const Node season = game.Tuning("kitrules")["SeasonPass"];
    if (key == season["Offer"].Text("") || key == season["AcceleratorOffer"].Text(""))
        return PeriodAround(game.Now(), season["Start"].Date(), season["Duration"]).end - group["Duration"].Int();
    return HasFixedTimes(group) ? WindowStart(game, group) : game.Now();
}

// "LastDisplayTime" is left out: the client would take any number for a display.
void Activate(Game& game, Text key)
{
    const Node group = Groups(game)[key];
    const int64_t start = StartOf(game, key);
    const int64_t limit = group["PurchaseLimit"].Int() > 0 ? group["PurchaseLimit"].Int() : kUnlimited;
    Bag products;
    for (const Node& offer : group["Offers"].Children())
        products.Add(ProductOf(offer), limit);

    Held(game)[key].Set({{"offer", group["Offers"][PrimaryIndex(game, key)]},
                         {"AvailableForPurchase", limit},
                         {"Type", group["Type"]},
                         {"PurchaseAllOffers", SellsEachProduct(group)},
                         {"IsMultiOffer", SellsEachProduct(group) && !IsTriple(group)},
                         {"IsTripleOffer", IsTriple(group)},
                         {"StartTime", start},
                         {"OfferProducts", products},
                         {"AvailableForPurchaseBuyAll", group["BuyAllPurchaseLimit"].Int(0)},
                         {"BuyAllPurchased", 0},
                         {"BuyAllOfferIAP", group["BuyAllOffer"]["IAP"].Text("")}});
    Cooldowns(game)[key].Set(start + group["Duration"].Int() + group["CoolDown"].Int());
}

// The hub opens the first new offer whatever it is, so hidden ones are not named.
json::object DescribeNew(const Game& game, const Ids& keys)
{
    Ids iaps, bundles;
    for (const std::string& key : keys)
        if (const Node group = Groups(game)[key]; !group["Hidden"].Bool(false))
            (IsBundle(group) ? bundles : iaps).push_back(key);
    return {{"newIAPOffers", ToJson(iaps)}, {"newBundleOffers", ToJson(bundles)}};
}

// After an absence many are due at once, and the hub opens each in turn. Whoever has waited longest returns now, and
// the others a day apart. Hidden ones are in nobody's way, and those of an event would miss it.
void SpreadReturning(Game& game)
{
    Ids returning = KeysWhere(game, [](const Game& game, Text key) {
        const Node group = Groups(game)[key];
        return Cooldowns(game).Has(key) && !group["Hidden"].Bool(false) && !HasFixedTimes(group) &&
               !FiredTriggers(game).Contains(group["Trigger"].Text()) && IsDue(game, key);
    });
    std::ranges::stable_sort(returning, {}, [&](const std::string& key) { return Cooldowns(game)[key].Int(); });
    int64_t start = game.Now();
    for (const std::string& key : returning) {
        Cooldowns(game)[key].Set(start);
        start += kSecondsPerDay;
    }
}

json::object ActivateDue(Game& game)
{
    SpreadReturning(game);
    Ids started;
    // Asked again for each: of two groups of an exclusive type only the first starts.
    for (const std::string& key : KeysWhere(game, IsDue)) {
        if (IsDue(game, key)) {
            Activate(game, key);
            started.push_back(key);
        }
    }
    for (const std::string& trigger : FiredTriggers(game).Texts())
        if (!trigger.starts_with(kWindowTrigger))
            FiredTriggers(game).Remove(trigger);
    return DescribeNew(game, started);
}

json::object ActivateByTrigger(Game& game, bool clearsFirst, Text trigger)
{
    if (clearsFirst) {
        Held(game).Set(json::object());
        Cooldowns(game).Set(json::object());
    }
    const Ids keys =
        KeysWhere(game, [&](const Game& game, Text key) { return Groups(game)[key]["Trigger"].Text() == trigger; });
    for (const std::string& key : keys)
        Activate(game, key);
    return DescribeNew(game, keys);
}

std::string FirstToStart(const Game& game, Text trigger)
{
    return FirstKeyWhere(game, [&](const Game& game, Text key) { return WouldStart(game, trigger, key); });
}

void FireOnLoss(Game& game, const MatchEnded& match)
{
    if (match.result != MatchEnded::Loss || !match.input["shouldTrackSpecialOffers"].Bool())
        return;
    const std::string trigger = "MatchLoseDivision_" + std::to_string(match.world);
    if (!FirstToStart(game, trigger).empty())
        FiredTriggers(game).Insert(trigger);

    // The results screen opens this one, so it cannot wait for the hub's refresh.
    if (const std::string key = FirstToStart(game, "PopularGearTrigger"); !key.empty() && IsEquipmentUnlocked(game)) {
        Activate(game, key);
        match.answer["popularGearOffer"] = key;
    }
}

// A free step of a triple offer belongs to whoever has paid for the one before it, though he did not take it in time.
void LeaveStepPaidFor(Game& game, Text key, int64_t index)
{
    const Node group = Groups(game)[key];
    const Node step = group["Offers"][index];
    if (step.Exists() && IsTriple(group) && PriceAt(game, group, index - 1) > 0 && PriceAt(game, group, index) == 0)
        LeaveForHub(game, ProductContents(game, ProductOf(step)));
}

// Not sooner: a dialog that is still open reads the record of its offer.
void ForgetEnded(Game& game, const SessionStarted&)
{
    for (const std::string& key : Held(game).Keys()) {
        if (IsOfferActive(game, key))
            continue;
        const int64_t steps = Groups(game)[key]["Offers"].Size();
        LeaveStepPaidFor(game, key, steps - Held(game)[key]["OfferProducts"].Size());
        Held(game)[key].Erase();
    }
}

void Display(Game& game, Text key)
{
    Require(Held(game).Has(key), "The player has no such offer");
    Held(game)[key]["LastDisplayTime"].Set(game.Now());
}

bool IsBuyAll(const Node& record, Text product)
{
    return record["BuyAllOfferIAP"].Text("") == product;
}

bool SellsAllAtOnce(const Node& record, Text product)
{
    return IsBuyAll(record, product) && record["AvailableForPurchaseBuyAll"].Int(0) > 0;
}

bool Holds(const Node& record, Text product)
{
    const Ids left = record["OfferProducts"].Keys();
    if (left.empty())
        return false;
    return SellsAllAtOnce(record, product) ||
           (record["IsTripleOffer"].Bool() ? left.front() == product : record["OfferProducts"].Has(product));
}

// The client takes a product that is missing from the record for bought.
void LowerLimits(const Edit& record, Text product)
{
    const bool buysAll = IsBuyAll(record, product);
    const Edit allAtOnce = record["AvailableForPurchaseBuyAll"];
    if (buysAll) {
        allAtOnce.Set(std::max<int64_t>(allAtOnce.Int() - 1, 0));
        record["BuyAllPurchased"].Add(1);
    }
    const Edit left = record["OfferProducts"];
    int64_t most = 0;
    for (const std::string& key : left.Keys()) {
        const bool counts = key == product || buysAll || !record["PurchaseAllOffers"].Bool();
        if (left[key].Add(counts ? -1 : 0) == 0)
            left[key].Erase();
        most = std::max(most, left[key].Int(0));
        // Buying all takes one of each.
        allAtOnce.Set(std::min(allAtOnce.Int(0), left[key].Int(0)));
    }
    record["AvailableForPurchase"].Set(most);
}

Ids ActiveOfKind(const Game& game, bool areBundles)
{
    return KeysWhere(game, [&](const Game& game, Text key) {
        return IsOfferActive(game, key) && IsBundle(Groups(game)[key]) == areBundles;
    });
}

std::string ActiveSeasonOffer(const Game& game, Text member)
{
    const std::string key = game.Tuning("kitrules")["SeasonPass"][member].Text();
    return IsOfferActive(game, key) ? key : "";
}

const Listener<SessionStarted> kForgetEnded{ForgetEnded};
const Listener<MatchEnded> kFireOnLoss{FireOnLoss};

const Module<"store_core"> kCore{
    {"get", [](const Game& game, Text name) { return Plain(game.Data("Store")[name]); }},
};

const Module<"store_manager"> kManager{
    {"get_active_iap_sales_offers", [](const Game& game) { return ActiveOfKind(game, false); }},
    {"get_active_bundle_sales_offers", [](const Game& game) { return ActiveOfKind(game, true); }},
    {"get_sales_offers_to_trigger", [](const Game& game) { return KeysWhere(game, IsDue); }},
    {"should_trigger_sales_offer", WouldStart},
    {"is_sales_offer_active", IsOfferActive},
    {"is_sales_offer_none", IsEndless},
    {"can_purchase_special_offer", IsOfferActive},
    {"get_sales_offer_time_remaining", TimeLeft},
    {"get_sales_offer_primary_index", PrimaryIndex},
    {"get_active_season_iap_offer", [](const Game& game) { return ActiveSeasonOffer(game, "Offer"); }},
    {"get_active_season_accelerator_offer",
     [](const Game& game) { return ActiveSeasonOffer(game, "AcceleratorOffer"); }},
};

const Commands kCommands{
    {"RefreshSalesOffers", ActivateDue},
    {"RefreshEventStartSalesOfferTriggers", RefreshWindowTriggers},
    {"DisplaySalesOffer", Display},
    {"Debug_RefreshStoreOffers", ActivateByTrigger},
};

} // namespace

bool IsOfferActive(const Game& game, Text key)
{
    return Held(game)[key]["OfferProducts"].Size() > 0 && (IsEndless(game, key) || TimeLeft(game, key) > 0) &&
           !IsOwnedSeasonPass(game, key);
}

std::string OfferSelling(const Game& game, Text product)
{
    return FirstKeyWhere(
        game, [&](const Game& game, Text key) { return IsOfferActive(game, key) && Holds(Held(game)[key], product); });
}

std::string OfferListing(const Game& game, Text product)
{
    const auto sells = [&](const Node& offer) { return ProductOf(offer) == product; };
    std::string last;
    for (const Node& group : Groups(game).Children())
        if (sells(group["BuyAllOffer"]) || std::ranges::any_of(group["Offers"].Children(), sells))
            last = group.Key();
    return last;
}

bool IsOnSale(const Game& game, Text product)
{
    return OfferListing(game, product).empty() || !OfferSelling(game, product).empty();
}

void CountOfferPurchase(Game& game, Text product)
{
    // The offer may have run out while the payment was open, or one of a set may have been bought singly.
    const std::string selling = OfferSelling(game, product);
    const std::string key = selling.empty() ? OfferListing(game, product) : selling;
    // Somebody else may have had to approve the payment, which takes days.
    if (!Held(game).Has(key))
        for (const Node& offer : Groups(game)[key]["Offers"].Children())
            if (ProductOf(offer) == product)
                LeaveStepPaidFor(game, key, offer.Index() + 1);
    if (!Holds(Held(game)[key], product) && !IsBuyAll(Held(game)[key], product))
        return;
    LowerLimits(Held(game)[key], product);
    if (const Node group = Groups(game)[key]; !IsOfferActive(game, key) && !HasFixedTimes(group))
        Cooldowns(game)[key].Set(game.Now() + group["CoolDown"].Int());
}

} // namespace kit

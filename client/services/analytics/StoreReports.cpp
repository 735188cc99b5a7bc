/*
 * Reports what goes through the store: crates and their queue, card and cosmetic offers, currency
 * conversions, sales offers, real-money purchases and rewards that were waiting to be claimed.
 * Most purchases end in RecordEarnings, which puts what was received and what was paid in one
 * record. Some write a second record with a name of its own, and a few also notify Firebase,
 * Adjust or AnalyticsManager. Where a price, rarity or balance is looked up in the rules first,
 * that lookup sits in a Guard of the method's own, since the Guard inside the Record functions
 * starts too late for it.
 */
#include "client/rules/core/Registry.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/PendingReward.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/AnalyticsManager.h"
#include "client/services/analytics/AdjustEvents.h"
#include "client/services/analytics/Firebase.h"
#include "client/services/analytics/Reports.h"
#include "client/ui/crates/packs/GachaItemType.h"
#include "engine/base/Rounding.h"
#include "platform/purchasing/Product.h"

using namespace GameServer;
using namespace Reports;
using platform::EventLog;

namespace {

// Writes two records: one under the given name with the reward's id, and one with the earnings and
// the cost. A purchase without a reward still gets both, the second under the id "null".
void RecordNamedPurchase(Text name, const Purchase& purchase)
{
    Record(name, purchase.reward ? purchase.reward->rewardId : "");
    RecordEarnings(purchase.reward, {}, {}, purchase.cost);
}

// Puts both sides of the exchange in one record. Paying 10 of one currency for 500 of another
// gives transactions of -10 and 500. Both steps read balances and can throw, so callers wrap this
// in a Guard.
void RecordConversion(Text instance, const Currency& cost, const Currency& income)
{
    Entry record("currencyConversion", instance);
    AddIncome(AddCost(record, cost), income).Record();
}

void RecordOffer(Text step, Text offerName, Text offerUid, const Parameters& more = {})
{
    Entry("SalesAgentOffer", step, {{"sao_name", offerName}, {"sao_uid", offerUid}}).AddParameters(more).Record();
}

// Names a product after the kind of thing it grants. The ad pass is tested first, so it keeps its
// own category whatever else it contains.
Text CategoryOf(const IAPFunctions& iaps, Text purchaseId)
{
    if (iaps.IsAdPassIAP(purchaseId))
        return "AdPass";
    const bool hasCurrency = !iaps.GetIAPCurrencyReward(purchaseId, 0).empty();
    const bool hasBats = !iaps.GetBatRewards(purchaseId, 0).empty();
    const bool hasCrate = !iaps.GetIAPCrateKey(purchaseId, 0).empty();
    // The flags add up as 0 or 1 each. Currency with a crate makes 2 and is "Mixed", and so is a
    // product with none of the three, which makes 0.
    if (hasCurrency + hasBats + hasCrate != 1)
        return "Mixed";
    return hasCurrency ? "Currency" : hasBats ? "Bats" : "Crate";
}

} // namespace

// The contents are reported first, then the exchanges that came out of the same crate. Without
// rewards neither is written.
void Analytics::OpenCrate(Text crateType, Text crateId, Text crateUID, const Rewards& rewards)
{
    if (!rewards)
        return;
    RecordEarnings(rewards, crateId, {{"type", crateType}, {"uid", crateUID}});
    GrantCardExchangeNewCard(crateId, rewards);
}

// Writes one record per card that was turned into exchange currency and led to a new card. The
// crate's id is not used.
void Analytics::GrantCardExchangeNewCard(Text, const Rewards& rewards)
{
    if (!rewards || rewards->totalExchangeRewards.empty())
        return;
    Guard([&] {
        const CardFunctions cards = Gamestate().Cards();
        for (const auto& [exchangedId, card] : rewards->cardExchangeReward) {
            // The rarity of the card given up decides the record's instance, the currency whose
            // balance is read and the cost of the exchange.
            const CardRarities rarity = cards.GetCardRarity(exchangedId);
            const int64_t balance =
                Gamestate().Currency().GetBalance(ToText(CurrencyFunctions::GetCurrencyForCardRarity(rarity)));
            Entry("RarityExchange", ToText(rarity))
                .AddTransaction("rarity_exchange", ToText(rarity), -cards.GetRequiredCardExchangeCost(rarity), balance)
                .AddTransaction("card", card.id, card.count, cards.GetCardDuplicateCount(card.id))
                .Record();
        }
    });
}

void Analytics::cratePurchase(Text crateId, const std::optional<Currency>& cost)
{
    // This Guard is needed besides the one in RecordCost: the store's price is looked up while the
    // arguments are built, before RecordCost begins.
    Guard([&] {
        // A cost handed in by the caller marks an event pack and is used as it is. Without one,
        // the crate is an ordinary one and its price comes from the store.
        RecordCost({"cratePurchase", crateId, {{"crateId", crateId}, {"isEventPack", cost ? "1" : "0"}}},
                   cost ? *cost : Gamestate().Store().GetCrateItemCost(crateId));
    });
    // Stands outside the Guard, so a failed price lookup does not hold back the Adjust event.
    FireAdjustEvent(AdjustEvents::PurchaseCardPacksInStore);
}

void Analytics::startMatchWinCrate(Text crateId, Text crateUID)
{
    Record("startMatchWinCrate", crateId, {{"uid", crateUID}});
}

void Analytics::forceopenMatchWinCrate(Text crateId, Text crateUID, double secondsLeft, const Currency& cost)
{
    RecordCost({"forceOpenMatchWinCrate", crateId, {{"uid", crateUID}, {"timeLeft", ToText(secondsLeft)}}}, cost);
}

// Unlike forceopenMatchWinCrate, this one writes no cost and ignores the last two arguments.
void Analytics::openMatchWinCrate(Text crateId, Text crateUID, double, const Currency&)
{
    Record("openMatchWinCrate", crateId, {{"uid", crateUID}});
}

void Analytics::AddToQueue(int queueOrder, Text cardPack)
{
    Record("QueueMatchWinPack", cardPack, {{"queue_order", queueOrder}});
}

void Analytics::RemoveFromQueue(int queueOrder, Text cardPack)
{
    Record("UnqueueMatchWinPack", cardPack, {{"queue_order", queueOrder}});
}

void Analytics::StorePageOpened()
{
    FireAdjustEvent(AdjustEvents::OpenStorePage);
}

void Analytics::StoreItemImpression(Text itemId, GachaItemType type)
{
    Record("StoreItemImpression", itemId, {{"ItemType", ToText(type)}});
}

void Analytics::RefreshStoreCardOffers()
{
    Record("refreshStoreCardOffers", "store");
}

// Uses the same name and instance as RefreshStoreCardOffers; what sets a paid refresh apart is its
// cost transaction.
template<class Command>
void Analytics::PurchaseRefreshStoreCardOffers(const typename Command::Result& result)
{
    RecordCost({"refreshStoreCardOffers", "store"}, result.Cost);
}
// The body is not in a header, so the command type has to be instantiated here for callers
// elsewhere to link. The same holds for the other templates below.
template void Analytics::PurchaseRefreshStoreCardOffers(const CommandApi::Store::RefreshCardOffers::Result&);

void Analytics::RefreshStoreCosmeticOffers(Text cosmeticId, int index, int64_t cost, float discount)
{
    Record("SaleAgentOfferDisplay", cosmeticId,
           {{"index", ToText(index)}, {"cost", ToText(cost)}, {"discount", ToText(discount)}});
}

template<class Command>
void Analytics::PurchaseStorePlayerCardOffer(const typename Command::Result& result)
{
    RecordEarnings(result.rewards, {}, {}, result.cost);
}
template void Analytics::PurchaseStorePlayerCardOffer(const CommandApi::Store::PurchaseCardOffer::Result&);

template<class Command>
void Analytics::PurchaseStoreEquipmentCardOffer(const typename Command::Result& result)
{
    RecordEarnings(result.Reward, {}, {}, result.Cost);
}
template void Analytics::PurchaseStoreEquipmentCardOffer(const CommandApi::Store::PurchaseEquipment::Result&);

void Analytics::PurchaseStoreBatOffer(const Purchase& result)
{
    RecordEarnings(result.reward, {}, {}, result.cost);
}

void Analytics::PurchaseStoreBoostOffer(const Purchase& result)
{
    RecordEarnings(result.reward, {}, {}, result.cost);
}

void Analytics::PurchaseStoreCosmeticOffer(const Purchase& result)
{
    RecordNamedPurchase("SaleAgentOfferPurchase", result);
}

void Analytics::purchaseBats(const Purchase& result)
{
    RecordNamedPurchase("purchaseBats", result);
}

void Analytics::purchaseJerseys(const Purchase& result)
{
    RecordNamedPurchase("purchaseJerseys", result);
}

// The item's id is enough, as both its cost and its yield are looked up in the store.
void Analytics::currencyConversion(Text storeItemId)
{
    Guard([&] {
        const StoreFunctions store = Gamestate().Store();
        RecordConversion(storeItemId, store.GetCurrencyConversionItemCost(storeItemId),
                         store.GetCurrencyConversionItemRewards(storeItemId));
    });
}

// Cost and yield are given, but RecordConversion still reads balances and has no Guard of its own.
void Analytics::dynamicCurrencyConversion(const Currency& costs, const Currency& rewards)
{
    Guard([&] { RecordConversion("dynamic", costs, rewards); });
}

// The trigger goes to two services. Firebase gets its standard item parameters, with the offer's
// uid as the item's id.
void Analytics::SalesOfferTrigger(Text offerName, Text offerUid, Text trigger)
{
    RecordOffer("Trigger", offerName, offerUid, {{"sao_trigger", trigger}});
    Firebase::LogEvent("present_offer", {{EventLog::ParameterItemId, offerUid},
                                         {EventLog::ParameterItemName, offerName},
                                         {EventLog::ParameterItemCategory, "offer"}});
}

void Analytics::SalesOfferDisplay(Text offerName, Text offerUid)
{
    RecordOffer("Display", offerName, offerUid);
}

void Analytics::MultiOfferSalesOfferDisplay(Text offerId, Text leftOffer, Text rightOffer, Text mainOffer,
                                            bool leftBought, bool rightBought, bool mainBought)
{
    Record("MultiOfferDisplay", offerId,
           {{"main_offer", mainOffer},
            {"side-left-offer", leftOffer},
            {"side-right-offer", rightOffer},
            {"top-offer-bought", TrueOrFalse(mainBought)},
            {"side-left-offer-bought", TrueOrFalse(leftBought)},
            {"side-right-offer-bought", TrueOrFalse(rightBought)}});
}

// The price is sent as plain parameters, not as a transaction, so this record does not show up as
// spending.
void Analytics::SalesOfferPurchase(Text offerName, Text offerUid, Text currencyType, int64_t price)
{
    RecordOffer("Purchase", offerName, offerUid, {{"sao_currency_type", currencyType}, {"sao_price", ToText(price)}});
}

// 19.99 times 100 is a little less than 1999.
int Analytics::Cents(double dollars)
{
    // Cutting off the fraction would turn 19.99 dollars into 1998 cents; rounding gives 1999.
    return RoundHalfAwayFromZero(dollars * 100);
}

// Reports a real-money purchase to two places: the game's own record, with the price in cents and
// the currency received, and the IAP event of AnalyticsManager. Both use the same cents value.
// Without a result nothing is reported.
template<class Reward>
void Analytics::iapPurchase(Text purchaseId, const std::optional<typename Reward::IAPResult>& result,
                            const Purchasing::Product& product)
{
    if (!result)
        return;
    // The IAP event is created before the record is written, so an error in any earlier step, the
    // event included, also drops the record.
    Guard([&] {
        const IAPFunctions iaps = Gamestate().IAPs();
        const int cents = Cents(result->DollarCost);
        const bool isOffer = !result->specialOfferKey.empty();
        Entry record("PurchaseIAP", purchaseId, {}, cents);
        // For a special offer the name is the offer's key, and the purchase id takes the place of
        // its unique id.
        if (isOffer)
            record.AddParameters({{"sao_name", result->specialOfferKey}, {"sao_uuid", purchaseId}});
        AddIncome(record, iaps.GetIAPCurrencyReward(purchaseId, 0));
        // The product goes where the service has an item's type, and the category where it has the id.
        AnalyticsManager::CreateIAPEvent(product.definition.id, isOffer ? "SAO" : CategoryOf(iaps, purchaseId),
                                         product.metadata.isoCurrencyCode, cents, "");
        record.Record();
    });
}
template void Analytics::iapPurchase(Text, const std::optional<PendingReward::IAPResult>&, const Purchasing::Product&);

void Analytics::iapError(Text productId)
{
    Record("iapError", productId);
}

void Analytics::piggyBankPurchased(Text pendingRewardId, const Rewards& rewards)
{
    Guard([&] {
        // The number of purchases so far is kept by the bank manager of the rules. It becomes the
        // balance of a transaction of 1, so a third purchase is written as 1 with a balance of 3
        // once it has been counted.
        const int64_t count = Registry::bank_manager.Call("get_purchase_count").GetLong();
        Entry record("piggyBank", "purchased", {{"reward_id", pendingRewardId}});
        RecordGrant(record.AddTransaction("piggy_purchase", "count", 1, count), rewards);
    });
}

void Analytics::claimPendingReward(Text pendingRewardId, const Rewards& rewards)
{
    RecordEarnings(rewards, pendingRewardId);
}

void Analytics::serverSideRewards(const Rewards& rewards)
{
    if (!rewards)
        return;
    // One id is fixed for both records so that they can be matched. Rewards without an id are
    // reported as "null" in both.
    const std::string id = rewards->rewardId.empty() ? "null" : rewards->rewardId;
    Record("serverSideRewards", id);
    RecordEarnings(rewards, id, {{"type", "serverSideRewards"}});
}

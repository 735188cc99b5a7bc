#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/SpecialOfferTuningData.h"
#include "client/rules/core/tuning/StoreTuningData.h"
#include "client/rules/economy/CosmeticsFunctions.h"

namespace GameServer {

BOOST_DEFINE_ENUM_CLASS(StoreOfferGroup, PlayerCards, Bats, Helmets, Gloves, Jerseys, FreeItem, Boosts)

// What the store shows and what it costs. A key or an index that the tuning lacks raises a LookupError.
class StoreFunctions final : public TuningFacade<StoreFunctions> {
public:
    // One item of the rotating offers.
    struct OfferData {
        int Amount = 0;
        // Empty for what is free.
        CurrencyDict Cost;
        int Stock = 0;
        int CurrentStock = 0;
        std::string OfferType;

        // None unless the node is an object.
        static std::optional<OfferData> FromJSONNode(const JSONNode&);
    };

    struct OfferGroup {
        vtDictionary<std::string, OfferData> Offers;

        // None unless the node is an object.
        static std::optional<OfferGroup> FromJSONNode(const JSONNode&);
    };

    struct CardOffersData {
        // By the name of a StoreOfferGroup.
        vtDictionary<std::string, OfferGroup> CardOffers;

        void AddCardOffers(std::string_view offerType, const JSONNode& offerData);
        const OfferGroup& GetOfferGroup(StoreOfferGroup group) const { return CardOffers.At(EnumName(group)); }
    };

    // A day of a multi-day offer that is due.
    struct RewardData {
        std::string offerKey;
        int dayIndex = 0;
    };

    struct BuyAllOfferData {
        std::string iapKey;
        int purchaseAmountLeft = 0;
        bool available = false;
    };

    struct UpcomingOffer {
        std::string offerId;
        DateTime startTime;
    };

    using Ids = std::vector<std::string>;
    using SpecialOffer = SpecialOfferTuningData::SpecialOffer;
    using SpecialOfferGroup = SpecialOfferTuningData::SpecialOfferGroup;

    using TuningFacade::TuningFacade;

    // The places of the store's shelf of ball trails.
    static constexpr int kBallTrailOffers = 3;

    // Currencies.
    const Ids& OfferCurrencySectionOrder() const { return m_tuning->store->OfferCurrencySectionOrder; }
    const Ids& GetIAPsOnDisplay() const { return m_tuning->store->IAPItemsOnDisplay; }
    const Ids& GetPremiumTokensOnDisplay() const { return m_tuning->store->PremiumTokenItemsOnDisplay; }
    const Ids& GetEventTokensOnDisplay() const { return m_tuning->store->EventTokenItemsOnDisplay; }
    bool AllowEventTokensInStore() const;
    const Ids& GetCurrencyConversionOnDisplay() const { return m_tuning->store->CurrencyConversionItemsOnDisplay; }
    const std::string& GetCurrencyConversionItemVisualKey(std::string_view productKey) const;
    const CurrencyDict& GetCurrencyConversionItemCost(std::string_view productKey) const;
    const CurrencyDict& GetCurrencyConversionItemRewards(std::string_view productKey) const;
    // The premium price of the reward's coins, at the rate of the largest item that they fill, or of the smallest.
    CurrencyDict GetDynamicCurrencyConversionCostFromReward(const CurrencyDict& reward) const;

    // Card packs.
    const Ids& GetCratesOnDisplay(int worldIndex) const;
    Ids GetAvailableCardPackIds() const;
    std::string GetCrateItemCrateKey(std::string_view productKey) const;
    CurrencyDict GetCrateItemCost(std::string_view productKey) const;
    Ids GetCrateConversionCurrencies(std::string_view productKey) const;
    // Has "Count" and "Cost" if several can be bought at once.
    JSONNode GetMultiPullInfo(std::string_view productKey) const;
    std::string GetEquipmentOffer() const;
    std::string GetEquipmentAdOffer() const;

    // Bats and jerseys. Quantities and their price factors go index for index.
    Ids GetBatsOnDisplay(bool sort) const;
    bool IsBatAvailableInStore(std::string_view batId) const;
    std::vector<int> GetBatsMultipleOptions(std::string_view batId) const;
    std::vector<float> GetBatsMultipleDiscount(std::string_view batId) const;
    bool HasFTUEFreeBats() const;
    bool IsFTUEFreeBat(std::string_view batId) const;
    int GetFreeBatsAmount(std::string_view batId) const;
    const Ids& GetJerseysOnDisplay() const { return m_tuning->store->JerseyOffers->Jerseys; }
    bool IsJerseyAvailableInStore(std::string_view jerseyId) const;
    const std::vector<int>& GetJerseysMultipleOptions(std::string_view jerseyId) const;
    const std::vector<float>& GetJerseysMultipleDiscount(std::string_view jerseyId) const;

    // The rotating offers.
    CardOffersData GetAllCardOffersData() const;
    std::optional<OfferData> GetCardOfferData(std::string_view id, StoreOfferGroup offerType) const;
    std::optional<OfferData> GetAimBatOfferData() const;
    std::optional<OfferGroup> GetFreeOfferData() const;
    bool IsFreeItemOfferAvailable() const;
    bool IsOfferAvailable(std::string_view id) const;
    bool IsCardOfferNewPurchase(std::string_view cardID) const;
    CurrencyDict GetRefreshCardOfferCost() const;
    bool ShouldResetCardOffers() const;
    DateTime GetCardOffersExpireTime() const;
    // Negative once they have expired.
    TimeSpan GetCardOffersTimeRemaining(DateTime utcNow) const { return GetCardOffersExpireTime() - utcNow; }

    std::string GetCosmeticOfferIdForIndex(CosmeticType, int index) const;
    CurrencyDict GetCosmeticOfferPriceForIndex(CosmeticType, int index) const;
    // As a fraction, and as the whole percent that is shown: empty for none.
    double GetCosmeticOfferDiscountForIndex(CosmeticType, int index) const;
    std::string GetCosmeticOfferDiscountDisplayForIndex(CosmeticType, int index) const;

    // Special offers, also called sales offers. An offer's id is the key of its group in the tuning.
    const std::string& GetSalesOfferType(std::string_view offerId) const { return Group(offerId).Type; }
    const std::string& GetSalesOfferTrigger(std::string_view offerId) const { return Group(offerId).Trigger; }
    bool GetSalesOfferHidden(std::string_view offerId) const { return IsOfferHidden(offerId); }
    bool IsOfferHidden(std::string_view offerId) const { return Group(offerId).Hidden; }
    bool IsOfferMiniDisplayHidden(std::string_view offerId) const { return Group(offerId).HideMiniDisplay; }
    bool IsAdPassOffer(std::string_view offerId) const { return Group(offerId).AdPass; }
    int GetSalesOfferPurchaseLimit(std::string_view offerId) const { return Group(offerId).PurchaseLimit; }
    Ids GetSalesOfferIAPKeys(std::string_view offerId) const { return KeysOf(offerId, &SpecialOffer::IAP); }
    Ids GetSalesOfferBundleKeys(std::string_view offerId) const { return KeysOf(offerId, &SpecialOffer::BundleId); }
    // The last group that sells it.
    std::optional<std::string> TryGetSpecialOfferBundleKey(std::string_view bundleId) const;

    const std::string& GetSalesOfferTitleTextId(std::string_view offerId, int offerIndex) const;
    const std::string& GetSalesOfferHubTitleTextId(std::string_view offerId, int offerIndex) const;
    const std::string& GetSalesOfferDescriptionTextId(std::string_view offerId, int offerIndex) const;
    const std::string& GetSalesOfferDescriptionSubsTextId(std::string_view offerId, int offerIndex) const;
    const std::string& GetSalesOfferMessageTextId(std::string_view offerId, int offerIndex) const;
    const std::string& GetSalesOfferValueBadgeTextId(std::string_view offerId, int offerIndex) const;
    std::string GetSalesOfferValueBadgeNumberText(std::string_view offerId, int offerIndex) const;
    const std::string& GetSalesOfferVisualKey(std::string_view offerId, int offerIndex) const;
    int GetSalesOfferStrikethroughPrice(std::string_view offerId, int offerIndex) const;
    const std::string& GetSalesOfferBuyAllIAP(std::string_view offerId) const;
    const std::string& GetSalesOfferBuyAllValueBadgeTextId(std::string_view offerId) const;
    std::string GetSalesOfferBuyAllValueBadgeNumberText(std::string_view offerId) const;

    // Those that the player holds. The forms with a list append to it.
    Ids GetActiveIAPSalesOffers(DateTime utcNow) const;
    Ids GetActiveBundleSalesOffers(DateTime utcNow) const;
    void GetActiveIAPSalesOffers(DateTime utcNow, Ids& active) const;
    void GetActiveBundleSalesOffers(DateTime utcNow, Ids& active) const;
    bool IsSalesOfferActive(std::string_view offerId, std::optional<DateTime> utcNow = {}) const;
    TimeSpan GetSalesOfferTimeRemaining(std::string_view offerId, std::optional<DateTime> utcNow = {}) const;
    // The zero date for one that is not held.
    DateTime GetSalesOfferExpireTime(std::string_view offerId) const;
    // Whether it has no time limit.
    bool IsSalesOfferNone(std::string_view offerId) const;
    bool CanPurchaseSpecialOffer(std::string_view offerId) const;
    bool CanConsumeSpecialOffer(std::string_view iapTuningKey) const;
    // These two raise a LookupError for one that is not held.
    bool IsMultiOffer(std::string_view offerId) const;
    bool IsTripleOffer(std::string_view offerId) const;
    int GetSalesOfferPrimaryIndex(std::string_view offerId) const;
    // Of the group's offers that are still to be shown, ascending.
    std::vector<int> GetSalesOfferIndices(std::string_view offerId) const;
    // All empty for one that is not held.
    BuyAllOfferData GetBuyAllOfferData(std::string_view offerId) const;
    std::vector<RewardData> FindPendingMultiDayRewards() const;

    // The id of the offer that sells it, or the empty text.
    std::string GetBatIAPOffer(std::string_view batId) const;
    std::string GetMetagameBatOfferKey() const;
    std::string GetActiveSeasonPassIAPOffer() const;
    std::string GetActiveSeasonPassAcceleratorOffer() const;

    // When they start.
    std::optional<UpcomingOffer> GetNextUpcomingSpecialOffer(DateTime utcNow) const;
    // Of the window that is open, else of the next one, else of the last.
    static DateTime GetOfferGroupCurrentStartTime(DateTime utcNow, const SpecialOfferGroup&);
    bool ShouldTrigger(DateTime commandTime, std::string_view offerKey, const SpecialOfferGroup&) const;
    bool ShouldRefreshEventStartSalesOfferTriggers(DateTime utcNow) const;
    Ids GetSalesOffersToTrigger(DateTime utcNow) const;
    bool ShouldTriggerSalesOffer(std::string_view offerTrigger, std::string_view offerKey, DateTime utcNow) const;

    // Appends those whose popup is due, and tells whether the list then holds any.
    bool ShouldDisplayOffers(DateTime utcNow, const Ids& activeOffers, Ids& offersToDisplay) const;
    // The same for both kinds. `offersInOrder` becomes all of them, in the tuning's order of display.
    bool ShouldDisplaySpecialOffers(DateTime utcNow, Ids& iapOffers, Ids& bundleOffers, Ids& offersInOrder) const;

private:
    const StoreTuningData::CurrencyConversionItem& ConversionItem(std::string_view productKey) const;
    std::string ConversionItemFor(int64_t coins) const;
    const SpecialOfferGroup& Group(std::string_view offerId) const;
    const SpecialOffer& Offer(std::string_view offerId, int offerIndex) const;
    Ids KeysOf(std::string_view offerId, std::string SpecialOffer::* key) const;
    Ids WantedEventStartTriggers(DateTime utcNow) const;
};

BOOST_DESCRIBE_STRUCT(StoreFunctions::RewardData, (), (offerKey, dayIndex))

} // namespace GameServer

#include "client/rules/economy/StoreFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/util/Debug.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"

namespace GameServer {

using Registry::store_manager;

std::optional<StoreFunctions::OfferData> StoreFunctions::OfferData::FromJSONNode(const JSONNode& node)
{
    if (!node.IsObject())
        return std::nullopt;
    OfferData offer{.Amount = node["amount"].GetInt(),
                    .Cost = CurrencyDict::Create(node["cost"]),
                    .Stock = node["stock"].GetInt(),
                    .CurrentStock = node["currentStock"].GetInt(),
                    .OfferType = node["type"].GetString()};
    offer.Cost.Remove("Free");
    return offer;
}

std::optional<StoreFunctions::OfferGroup> StoreFunctions::OfferGroup::FromJSONNode(const JSONNode& node)
{
    if (!node.IsObject())
        return std::nullopt;
    OfferGroup group;
    for (const std::string& id : node.GetKeys())
        group.Offers.Add(id, OfferData::FromJSONNode(node[id]).value_or(OfferData()));
    return group;
}

void StoreFunctions::CardOffersData::AddCardOffers(std::string_view offerType, const JSONNode& offerData)
{
    CardOffers.Add(offerType, OfferGroup::FromJSONNode(offerData).value_or(OfferGroup()));
}

bool StoreFunctions::AllowEventTokensInStore() const
{
    return Registry::eventrewards_manager.Call("allow_in_store", ServerTime::ClientTimeToUnixTime()).GetBool();
}

const StoreTuningData::CurrencyConversionItem& StoreFunctions::ConversionItem(std::string_view productKey) const
{
    return m_tuning->store->CurrencyConversionItems.At(productKey);
}

const std::string& StoreFunctions::GetCurrencyConversionItemVisualKey(std::string_view productKey) const
{
    return ConversionItem(productKey).VisualKey;
}

const CurrencyDict& StoreFunctions::GetCurrencyConversionItemCost(std::string_view productKey) const
{
    return ConversionItem(productKey).Cost;
}

const CurrencyDict& StoreFunctions::GetCurrencyConversionItemRewards(std::string_view productKey) const
{
    return ConversionItem(productKey).Rewards;
}

// Of two items of one size the first is taken.
std::string StoreFunctions::ConversionItemFor(int64_t coins) const
{
    const Ids& items = GetCurrencyConversionOnDisplay();
    if (items.empty())
        return "";

    const auto size = [&](std::string_view item) {
        return ConversionItem(item).Rewards.ValueOr(CurrencyType::Regular, 0);
    };
    std::string chosen = std::ranges::min(items, {}, size);
    for (const std::string& item : items)
        if (size(chosen) < size(item) && size(item) <= coins)
            chosen = item;
    return chosen;
}

// The kit charges by the same steps in single precision. A wider one would now and then show another price.
CurrencyDict StoreFunctions::GetDynamicCurrencyConversionCostFromReward(const CurrencyDict& reward) const
{
    const int64_t coins = reward.ValueOr(CurrencyType::Regular, 0);
    const std::string itemKey = ConversionItemFor(coins);
    const auto& item = ConversionItem(itemKey);
    const float rate = static_cast<float>(item.Rewards.ValueOr(CurrencyType::Regular, 0)) /
                       static_cast<float>(item.Cost.ValueOr(CurrencyType::Premium, 0));
    Util::Debug::Assert(rate > 0, Format("The conversion item '{0}' gives no coins.", itemKey));
    return CurrencyDict::Create("Premium", RoundUp<int64_t>(static_cast<float>(coins) / rate));
}

const StoreFunctions::Ids& StoreFunctions::GetCratesOnDisplay(int worldIndex) const
{
    return At(m_tuning->store->CrateItemsPerDivision, worldIndex);
}

StoreFunctions::Ids StoreFunctions::GetAvailableCardPackIds() const
{
    return store_manager.Call("get_card_pack_product_ids").GetTexts();
}

std::string StoreFunctions::GetCrateItemCrateKey(std::string_view productKey) const
{
    return store_manager.Call("get_crate_item_crate_key", productKey).GetString();
}

CurrencyDict StoreFunctions::GetCrateItemCost(std::string_view productKey) const
{
    return store_manager.Call("get_crate_item_cost", productKey).GetCurrency();
}

StoreFunctions::Ids StoreFunctions::GetCrateConversionCurrencies(std::string_view productKey) const
{
    return store_manager.Call("get_cost_conversion_currencies", productKey).GetTexts();
}

JSONNode StoreFunctions::GetMultiPullInfo(std::string_view productKey) const
{
    return store_manager.Call("get_crate_multi_pull_option", productKey).GetJSONNode();
}

std::string StoreFunctions::GetEquipmentOffer() const
{
    return store_manager.Call("get_equipment_offer").GetString();
}

std::string StoreFunctions::GetEquipmentAdOffer() const
{
    return store_manager.Call("get_equipment_ad_offer").GetString();
}

StoreFunctions::Ids StoreFunctions::GetBatsOnDisplay(bool sort) const
{
    const BatFunctions bats(m_tuning);
    if (!bats.CanEquipSpecialBats())
        return {};
    Ids onDisplay = m_tuning->store->BatOffers->Bats;
    if (sort)
        bats.SortBatListByCost(onDisplay);
    return onDisplay;
}

bool StoreFunctions::IsBatAvailableInStore(std::string_view batId) const
{
    return IndexOf(m_tuning->store->BatOffers->Bats, batId) >= 0 || !GetBatIAPOffer(batId).empty();
}

std::vector<int> StoreFunctions::GetBatsMultipleOptions(std::string_view batId) const
{
    return IsFTUEFreeBat(batId) ? std::vector{GetFreeBatsAmount(batId)} : m_tuning->store->BatOffers->MultipleOptions;
}

std::vector<float> StoreFunctions::GetBatsMultipleDiscount(std::string_view batId) const
{
    return IsFTUEFreeBat(batId) ? std::vector{1.0f} : m_tuning->store->BatOffers->MultipleDiscount;
}

bool StoreFunctions::HasFTUEFreeBats() const
{
    return store_manager.Call("has_ftue_free_bats").GetBool();
}

bool StoreFunctions::IsFTUEFreeBat(std::string_view batId) const
{
    return store_manager.Call("is_ftue_free_bat", batId).GetBool();
}

int StoreFunctions::GetFreeBatsAmount(std::string_view batId) const
{
    return m_tuning->store->BatOffers->FTUEFreeBats.ValueOr(batId, 0);
}

bool StoreFunctions::IsJerseyAvailableInStore(std::string_view jerseyId) const
{
    return IndexOf(GetJerseysOnDisplay(), jerseyId) >= 0;
}

const std::vector<int>& StoreFunctions::GetJerseysMultipleOptions(std::string_view) const
{
    return m_tuning->store->JerseyOffers->MultipleOptions;
}

const std::vector<float>& StoreFunctions::GetJerseysMultipleDiscount(std::string_view) const
{
    return m_tuning->store->JerseyOffers->MultipleDiscount;
}

StoreFunctions::CardOffersData StoreFunctions::GetAllCardOffersData() const
{
    const JSONNode groups = store_manager.Call("get_all_card_offers").GetJSONNode();
    CardOffersData offers;
    for (const std::string& name : groups.GetKeys())
        offers.AddCardOffers(name, groups[name]);
    return offers;
}

std::optional<StoreFunctions::OfferData> StoreFunctions::GetCardOfferData(std::string_view id,
                                                                          StoreOfferGroup offerType) const
{
    return OfferData::FromJSONNode(store_manager.Call("get_card_offer", id, EnumName(offerType)).GetJSONNode());
}

std::optional<StoreFunctions::OfferData> StoreFunctions::GetAimBatOfferData() const
{
    return OfferData::FromJSONNode(store_manager.Call("get_aim_bat_offer").GetJSONNode());
}

std::optional<StoreFunctions::OfferGroup> StoreFunctions::GetFreeOfferData() const
{
    return OfferGroup::FromJSONNode(store_manager.Call("get_free_card_offer").GetJSONNode());
}

bool StoreFunctions::IsFreeItemOfferAvailable() const
{
    return store_manager.Call("is_free_item_offer_available").GetBool();
}

bool StoreFunctions::IsOfferAvailable(std::string_view id) const
{
    return store_manager.Call("is_offer_available", id).GetBool();
}

bool StoreFunctions::IsCardOfferNewPurchase(std::string_view cardID) const
{
    return !CardFunctions(m_tuning).IsCardFound(cardID);
}

CurrencyDict StoreFunctions::GetRefreshCardOfferCost() const
{
    return store_manager.Call("get_refresh_card_cost").GetCurrency();
}

bool StoreFunctions::ShouldResetCardOffers() const
{
    return store_manager.Call("should_reset_card_offers").GetBool();
}

DateTime StoreFunctions::GetCardOffersExpireTime() const
{
    return store_manager.Call("get_card_offers_expire_time").GetDate();
}

std::string StoreFunctions::GetCosmeticOfferIdForIndex(CosmeticType type, int index) const
{
    return store_manager.Call("get_cosmetic_offer_id_for_index", EnumName(type), index).GetString();
}

CurrencyDict StoreFunctions::GetCosmeticOfferPriceForIndex(CosmeticType type, int index) const
{
    return store_manager.Call("get_cosmetic_offer_price_for_index", EnumName(type), index).GetCurrency();
}

double StoreFunctions::GetCosmeticOfferDiscountForIndex(CosmeticType type, int index) const
{
    return store_manager.Call("get_cosmetic_offer_discount_for_index", EnumName(type), index).GetDouble();
}

std::string StoreFunctions::GetCosmeticOfferDiscountDisplayForIndex(CosmeticType type, int index) const
{
    const double discount = GetCosmeticOfferDiscountForIndex(type, index);
    return discount > 0 ? ToText(RoundHalfToEven(discount * 100)) : "";
}

} // namespace GameServer

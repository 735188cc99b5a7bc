/*
 * Answers what a product for real money costs and gives, mostly by looking its key up in the
 * tuning data. The reward getters go through ContentsOf, which settles whether the product itself
 * or one of its days answers, so they need no case of their own for multi-day products. First-time
 * bonuses, started purchases and revenue are not tuning: the backend's managers are asked for them
 * at each call.
 */
#include "client/rules/economy/IAPFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/tuning/SpecialOfferTuningData.h"
#include "client/rules/economy/CrateFunctions.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"

namespace GameServer {

using Registry::store_manager;

// The values follow the order of the struct's fields: key, store id, price.
IAPFunctions::IAPProduct IAPFunctions::GetIAPProduct(std::string_view iapId) const
{
    return {std::string(iapId), GetIAPProductID(iapId), GetIAPDollarCost(iapId)};
}

std::optional<std::string> IAPFunctions::TryGetSpecialOfferIAPKey(std::string_view iapId) const
{
    return m_tuning->specialoffers->LastGroupSelling(&SpecialOfferTuningData::SpecialOffer::IAP, iapId);
}

// A product without a daily list is its own contents, so the item itself is returned and dayIndex
// goes unread. The reference leads into the tuning data, and several getters pass it on, so it
// must not outlive that data.
const IAPTuningData::Contents& IAPFunctions::ContentsOf(std::string_view iapId, int dayIndex) const
{
    const IAPTuningData::IAPData& item = Item(iapId);
    if (item.DailyRewardsList)
        return At(*item.DailyRewardsList, dayIndex);
    return item;
}

// Empty for a product without a daily list, even if the product has contents of its own.
std::string IAPFunctions::GetMultiDayDisplayItem(std::string_view iapId, int dayIndex) const
{
    const auto& days = Item(iapId).DailyRewardsList;
    return days ? At(*days, dayIndex).DisplayItem : "";
}

const CurrencyDict& IAPFunctions::GetIAPCurrencyReward(std::string_view iapId, int dayIndex) const
{
    return ContentsOf(iapId, dayIndex).CurrencyRewards;
}

const CurrencyDict& IAPFunctions::GetIAPTokenReward(std::string_view iapId, int dayIndex) const
{
    return ContentsOf(iapId, dayIndex).TokenRewards;
}

const CurrencyDict& IAPFunctions::GetIAPTokenChanceReward(std::string_view iapId, int dayIndex) const
{
    return ContentsOf(iapId, dayIndex).TokenChanceRewards;
}

const std::string& IAPFunctions::GetIAPCrateKey(std::string_view iapId, int dayIndex) const
{
    return ContentsOf(iapId, dayIndex).CrateKey;
}

const vtDictionary<std::string, int>& IAPFunctions::GetIAPBonusCrates(std::string_view iapId, int dayIndex) const
{
    return ContentsOf(iapId, dayIndex).Crates;
}

std::vector<std::string> IAPFunctions::GetIAPBonusCrateKeys(std::string_view iapId, int dayIndex) const
{
    return GetIAPBonusCrates(iapId, dayIndex).Keys();
}

// Counts the bats whether or not the offer shows them, so the result can hold more than
// GetVisibleBatReward tells.
vtDictionary<std::string, int> IAPFunctions::GetBatRewards(std::string_view iapId, int dayIndex) const
{
    vtDictionary<std::string, int> counts;
    for (const auto& [batId, bat] : ContentsOf(iapId, dayIndex).BatRewards)
        counts.Add(batId, bat.Count);
    return counts;
}

// The first visible bat wins, and later ones are passed over.
std::pair<std::string, int> IAPFunctions::GetVisibleBatReward(std::string_view iapId, int dayIndex) const
{
    for (const auto& [batId, bat] : ContentsOf(iapId, dayIndex).BatRewards)
        if (bat.VisibleInOffer)
            return {batId, bat.Count};
    return {};
}

// Reads the crate key of the product itself, not that of a day. With a blank key no crate is
// looked up and the result stays empty.
CurrencyDict IAPFunctions::GetIAPCrateCurrencyReward(std::string_view iapId) const
{
    CurrencyDict currency;
    if (const std::string& crateKey = Item(iapId).CrateKey; !IsBlank(crateKey))
        CrateFunctions(m_tuning).GetCrateCurrencyGuaranteedReward(crateKey, currency);
    return currency;
}

double IAPFunctions::GetFirstTimeBonus(std::string_view iapId) const
{
    return store_manager.Call("get_first_time_bonus_multiplier", iapId).GetDouble();
}

// A factor of 1.5 gives "x1.5" and 2 gives "x2", while 1 or less gives no text.
std::string IAPFunctions::GetFirstTimeBonusDisplay(std::string_view iapId) const
{
    const double multiplier = GetFirstTimeBonus(iapId);
    return multiplier > 1 ? Format("x{0:0.#}", multiplier) : "";
}

bool IAPFunctions::HasInitiatedPurchase(std::string_view productId) const
{
    return store_manager.Call("has_initiated_purchase", productId).GetBool();
}

int64_t IAPFunctions::GetTotalRevenue() const
{
    return Registry::catalog_manager.Call("get_total_revenue").GetLong();
}

} // namespace GameServer

#include "client/rules/economy/BatFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "engine/base/Lists.h"
#include "engine/core/Engine.h"

namespace GameServer {

using Registry::bats_manager;
using ServerTime::ClientTimeToUnixTime;

namespace {

constexpr TimeSpan MIN_CHECK_TIME = TimeSpan::FromTicks(5 * TimeSpan::kTicksPerSecond);

std::vector<std::string> s_eventBats;
DateTime s_lastCheckedTime;

const StartupHook kReload{StartupHook::Reset, &BatFunctions::Reload};

} // namespace

const std::string& BatFunctions::GetDefaultBat(bool isOpponent) const
{
    return (isOpponent ? m_tuning->bats->DefaultOpponentBat : m_tuning->bats->DefaultBat)->Id;
}

bool BatFunctions::IsDefaultBat(std::string_view batId) const
{
    return batId.empty() || batId == GetDefaultBat(false) || batId == GetDefaultBat(true);
}

std::string BatFunctions::SeasonBat() const
{
    return m_tuning->bats->SeasonBat();
}

const std::string& BatFunctions::GetVisualKey(std::string_view batId) const
{
    const BatsTuningData& bats = *m_tuning->bats;
    if (batId == bats.DefaultOpponentBat->Id)
        return bats.DefaultOpponentBat->VisualKey;
    const auto* bat = bats.BatConsumables.Find(batId);
    return bat ? bat->VisualKey : bats.DefaultBat->VisualKey;
}

std::string BatFunctions::GetCrateVisualKey(std::string_view batId) const
{
    const auto* bat = m_tuning->bats->BatConsumables.Find(batId);
    return bat ? bat->CrateVisualKey : "bat_generic";
}

bool BatFunctions::IsSpecialOfferBat(std::string_view batId) const
{
    const auto* bat = m_tuning->bats->BatConsumables.Find(batId);
    return bat && bat->IsSpecialOffer;
}

int BatFunctions::GetBatRank(std::string_view batId) const
{
    return m_tuning->bats->BatConsumables.At(batId).Rank;
}

std::vector<std::string> BatFunctions::GetAllStats() const
{
    return m_tuning->bats->BatBoosts.Keys();
}

const std::string& BatFunctions::GetStatVisualKey(std::string_view statId) const
{
    return m_tuning->bats->BatBoosts.At(statId).VisualKey;
}

int BatFunctions::GetBatStatLevel(std::string_view batId, std::string_view statId) const
{
    const auto* bat = m_tuning->bats->BatConsumables.Find(batId);
    return bat ? bat->StatLevels.ValueOr(statId, 0) : 0;
}

float BatFunctions::GetBatStatValue(std::string_view batId, std::string_view statId) const
{
    const int level = GetBatStatLevel(batId, statId);
    if (level <= 0)
        return 0;

    const BatsTuningData::BoostLevelData* reached = nullptr;
    for (const auto& step : m_tuning->bats->BatBoosts.At(statId).LevelData)
        if (step.Level <= level && (!reached || step.Level > reached->Level))
            reached = &step;
    return reached ? reached->Value : 0;
}

bool BatFunctions::GetBatGivesEventBonus(std::string_view batId) const
{
    const DateTime now = ServerTime::UtcNow();
    // A clock that was set back must not keep the list for as long as it takes to catch up.
    if (now >= s_lastCheckedTime + MIN_CHECK_TIME || now < s_lastCheckedTime) {
        s_lastCheckedTime = now;
        ParamExtensions::AsList(bats_manager.Call("get_active_event_participating_bats", now.UnixSeconds()),
                                s_eventBats);
    }
    return IndexOf(s_eventBats, batId) >= 0;
}

void BatFunctions::Reload()
{
    s_eventBats.clear();
    s_lastCheckedTime = DateTime::Min();
}

bool BatFunctions::CanEquipSpecialBats() const
{
    return bats_manager.Call("can_equip_special_bats").GetBool();
}

std::string BatFunctions::GetActiveBat() const
{
    return bats_manager.Call("get_active_bat").GetString();
}

std::string BatFunctions::GetLastUsedBat() const
{
    return bats_manager.Call("get_last_used_bat").GetString();
}

int BatFunctions::GetBatCount(std::string_view batId) const
{
    return bats_manager.Call("get_bat_count", batId).GetInt();
}

int BatFunctions::GetTotalBatsCount() const
{
    int count = 0;
    for (const std::string& batId : GetAllBats(true))
        count += GetBatCount(batId);
    return count;
}

std::vector<std::string> BatFunctions::GetAllBats(bool onlyVisibleBats) const
{
    std::vector<std::string> bats{GetDefaultBat()};
    for (const auto& [batId, bat] : m_tuning->bats->BatConsumables)
        if (!onlyVisibleBats || !bat.IsSpecialOffer || GetBatCount(batId) != 0 || IsVisibleInStore(batId))
            bats.push_back(batId);
    return bats;
}

int64_t BatFunctions::Price(std::string_view batId, CurrencyType currency) const
{
    return m_tuning->bats->BatConsumables.At(batId).Cost.ValueOr(currency, 0);
}

std::string BatFunctions::GetBetterBat() const
{
    const std::string active = GetActiveBat();
    int64_t priceToBeat = IsDefaultBat(active) ? 0 : Price(active, CurrencyType::Premium);
    std::string better;
    for (const std::string& batId : m_tuning->bats->BatConsumables.Keys()) {
        const int64_t price = Price(batId, CurrencyType::Premium);
        if (price > priceToBeat && GetBatCount(batId) >= 1) {
            priceToBeat = price;
            better = batId;
        }
    }
    return better;
}

int BatFunctions::GetEquipPipCount() const
{
    return bats_manager.Call("get_equip_bat_pip_count", ClientTimeToUnixTime()).GetInt();
}

bool BatFunctions::LastBetterBatCalloutTimerElapsed() const
{
    return bats_manager.Call("last_better_bat_callout_timer_elapsed", ClientTimeToUnixTime()).GetBool();
}

bool BatFunctions::GetBetterBatCalloutTriggerAgainToday() const
{
    return bats_manager.Call("get_beter_bat_callout_trigger_again_today", ClientTimeToUnixTime()).GetBool();
}

bool BatFunctions::IsVisibleInStore(std::string_view batId) const
{
    return Registry::store_manager.Call("is_bat_available_in_store", batId, ClientTimeToUnixTime()).GetBool();
}

CurrencyDict BatFunctions::GetBaseCost(std::string_view batId) const
{
    return bats_manager.Call("get_base_cost", batId).GetCurrency();
}

CurrencyDict BatFunctions::GetCostForIndex(std::string_view batId, int optionIndex) const
{
    return bats_manager.Call("get_cost_for_index", batId, optionIndex).GetCurrency();
}

void BatFunctions::SortBatListByCost(std::vector<std::string>& bats) const
{
    SortBy(bats, [&](const std::string& batId) {
        return std::pair(Price(batId, CurrencyType::Premium), Price(batId, CurrencyType::Regular));
    });
}

std::string BatFunctions::TryConsumeBatAndEquip(std::string_view equippedBat) const
{
    return bats_manager.Call("try_consume_bat_and_equip", equippedBat).GetString();
}

bool BatFunctions::SetActiveBat(std::string_view batId) const
{
    return bats_manager.Call("set_active_bat", batId).GetBool();
}

void BatFunctions::AddBats(std::string_view batId, int amount, bool isFTUEFreeBat) const
{
    bats_manager.Call("grant_bat", batId, amount, isFTUEFreeBat);
}

} // namespace GameServer

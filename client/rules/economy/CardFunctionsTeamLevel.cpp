// The team's level and the salary cap that grows with it.

#include "client/rules/core/Registry.h"
#include "client/rules/core/tuning/EnergyTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/economy/CardFunctions.h"
#include "engine/base/Format.h"

namespace GameServer {

using Registry::cards_core;
using Registry::cards_manager;

namespace {

// Each table is checked against its own length, so the tables may differ in length. With three
// entries, level -2 reads entry 0, level 2 reads the last, and level 3 gives Value{}: 0 in the
// number tables, an empty string in the crate rewards. An empty table gives Value{} even for level
// 0.
template<class Value>
Value GetTeamLevelValue(const std::vector<Value>& table, int level)
{
    const int index = std::max(level, 0);
    return index < std::ssize(table) ? table[index] : Value{};
}

} // namespace

// The kit tells the level; it is not worked out here from the XP balance and XPLevels. Each
// overload without a level makes this call again.
int CardFunctions::GetTeamLevel() const
{
    return cards_manager.Call("get_team_level").GetInt();
}

// Levels count from 0, so the last one is this count less 1.
int CardFunctions::GetTeamLevelCount() const
{
    return static_cast<int>(m_tuning->rank->TeamLevel->XPLevels.size());
}

int CardFunctions::GetTeamXPRequirementForLevel(int level) const
{
    return GetTeamLevelValue(m_tuning->rank->TeamLevel->XPLevels, level);
}

int CardFunctions::GetTeamXPRequirementForLevel() const
{
    return GetTeamXPRequirementForLevel(GetTeamLevel());
}

int CardFunctions::GetFielderCountFromTeamLevel(int level) const
{
    return GetTeamLevelValue(m_tuning->rank->TeamLevel->FielderCount, level);
}

int CardFunctions::GetFielderCountFromTeamLevel() const
{
    return GetFielderCountFromTeamLevel(GetTeamLevel());
}

int CardFunctions::GetEnergyFromTeamLevel(int level) const
{
    return GetTeamLevelValue(m_tuning->energy->EnergyPerXPLevel, level);
}

std::string CardFunctions::GetCrateRewardForTeamLevel(int level) const
{
    return GetTeamLevelValue(m_tuning->rank->TeamLevel->CrateRewards, level);
}

std::string CardFunctions::GetCrateRewardForTeamLevel() const
{
    return GetCrateRewardForTeamLevel(GetTeamLevel());
}

// Level 3 and reward "crate" give "3_crate".
std::string CardFunctions::GetXPPendingRewardId(int levelIndex, std::string_view rewardId)
{
    return Format("{0}_{1}", levelIndex, rewardId);
}

int64_t CardFunctions::GetCurrentTeamXP() const
{
    return Registry::currencies_manager.Call("get_balance", "XP").GetLong();
}

// With five entries in XPLevels this reads entry 4, where the top level begins. An empty table
// makes the index -1, which reads as level 0 and gives 0.
int CardFunctions::GetMaxTeamXP() const
{
    return GetTeamXPRequirementForLevel(GetTeamLevelCount() - 1);
}

bool CardFunctions::IsTeamMaxXP() const
{
    return GetCurrentTeamXP() >= GetMaxTeamXP();
}

int CardFunctions::GetTeamProgress_NextLevelTargetXP() const
{
    return cards_core.Call("get_card_upgrade_progress").GetJSONNode().Get("XP", "NextLevelTarget").GetInt();
}

// The context goes unused. The method can be const because the state it changes lives behind
// cards_manager. One call yields both results, and pendingRewardId is overwritten even when no
// level is gained.
int CardFunctions::UpdateTeamXP(const CommandContext&, int64_t xp, std::string& pendingRewardId) const
{
    const JSONNode change = cards_manager.Call("update_team_xp", xp).GetJSONNode();
    pendingRewardId = change["pendingRewardId"].GetString();
    return change["teamLevelChange"].GetInt();
}

// A card listed twice is paid for twice, and an empty deck costs 0.
int CardFunctions::GetSalaryCostForDeck(const CardIds& deck) const
{
    int cost = 0;
    for (const std::string& cardId : deck)
        cost += GetCardSalaryCost(cardId);
    return cost;
}

int CardFunctions::GetCurrentSalaryCost() const
{
    return cards_core.Call("get_current_salary_cost").GetInt();
}

int CardFunctions::GetSalaryCap() const
{
    return cards_core.Call("get_salary_cap").GetInt();
}

int CardFunctions::GetSalaryCap(int level) const
{
    return cards_core.Call("get_salary_cap", level).GetInt();
}

bool CardFunctions::HasExceededSalaryCap() const
{
    return cards_core.Call("has_exceeded_salary_cap").GetBool();
}

// At a current cost of 95, an incoming card of 12, an outgoing one of 5 and a cap of 100, 95 + 12
// - 5 = 102 gives true. Landing on exactly 100 gives false. For a card already on its position the
// two costs cancel out, which leaves the question whether the deck is over the cap now.
bool CardFunctions::CanCardAffordSwap(std::string_view cardId) const
{
    const std::string outgoing = GetActiveCardByPosition(GetCardFieldPosition(cardId));
    return GetCurrentSalaryCost() + GetCardSalaryCost(cardId) - GetCardSalaryCost(outgoing) > GetSalaryCap();
}

int CardFunctions::GetAdditionalSalaryCap() const
{
    return cards_core.Call("get", "AdditionalSalaryCap", 0).GetInt();
}

int CardFunctions::GetCurrentTemporarySeasonPassSalaryCap() const
{
    return cards_core.Call("get", "TemporarySeasonPassSalaryCap", 0).GetInt();
}

int CardFunctions::GetExtraSalaryCapAdditions() const
{
    return GetAdditionalSalaryCap() + GetCurrentTemporarySeasonPassSalaryCap();
}

int CardFunctions::GetAllAdditionalSalaryCap() const
{
    return cards_core.Call("get_extra_salary_cap_additions").GetInt();
}

int CardFunctions::GetTemporarySeasonPassSalaryCapAmount() const
{
    return Registry::seasonpass_core.Call("get_temporary_season_pass_salary_cap_amount").GetInt();
}

} // namespace GameServer

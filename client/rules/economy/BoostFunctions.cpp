#include "client/rules/economy/BoostFunctions.h"

#include "client/rules/core/Registry.h"

namespace GameServer {

using Registry::boost_manager;

OrderedSet<std::string> BoostFunctions::BoostsThatAre(bool BoostTuningData::* flag) const
{
    OrderedSet<std::string> ids;
    for (const auto& [boostID, boost] : m_tuning->boosts->Boosts)
        if (boost.*flag)
            ids.Add(boostID);
    return ids;
}

OrderedSet<std::string> BoostFunctions::EnabledBoosts() const
{
    return BoostsThatAre(&BoostTuningData::Enabled);
}

OrderedSet<std::string> BoostFunctions::HiddenBoosts() const
{
    return BoostsThatAre(&BoostTuningData::Hidden);
}

bool BoostFunctions::IsBoostEnabled(std::string_view boostID) const
{
    return EnabledBoosts().Contains(boostID);
}

bool BoostFunctions::IsBoostHidden(std::string_view boostID) const
{
    return HiddenBoosts().Contains(boostID);
}

const BoostTuningData* BoostFunctions::GetBoostTuning(std::string_view boostID) const
{
    return m_tuning->boosts->Boosts.Find(boostID);
}

const BoostTuningData& BoostFunctions::TuningOrNone(std::string_view boostID) const
{
    const BoostTuningData* boost = GetBoostTuning(boostID);
    return boost ? *boost : BoostTuningData::None;
}

const std::string& BoostFunctions::GetBoostType(std::string_view boostID) const
{
    return TuningOrNone(boostID).Type;
}

const CurrencyDict& BoostFunctions::GetBoostCost(std::string_view boostID) const
{
    return TuningOrNone(boostID).Cost;
}

int64_t BoostFunctions::GetBoostPurchases(std::string_view boostID) const
{
    return boost_manager.Call("get_boost_purchases", boostID).GetLong();
}

std::string BoostFunctions::GetActiveBoost(BoostType type) const
{
    return boost_manager.Call("get_active_boost", EnumName(type)).GetString();
}

std::vector<std::string> BoostFunctions::GetActiveBoosts() const
{
    return {GetActiveBoost(BoostType::Offensive), GetActiveBoost(BoostType::Defensive)};
}

bool BoostFunctions::CanUseBoost(std::string_view boostID, int inning) const
{
    return boost_manager.Call("can_use_boost", boostID, inning).GetBool();
}

} // namespace GameServer

#include "client/rules/economy/EnergyFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/EnergyTuningData.h"

namespace GameServer {

using Registry::energy_manager;
using ServerTime::ClientTimeToUnixTime;

bool EnergyFunctions::IsEnabled() const
{
    return !m_tuning || m_tuning->energy->Enabled;
}

bool EnergyFunctions::ShouldShowVideo() const
{
    return !m_tuning->energy->Enabled || m_tuning->energy->WatchVideoEnabled;
}

double EnergyFunctions::GetMaxEnergyCount() const
{
    return energy_manager.Call("get_max_energy_count").GetDouble();
}

int64_t EnergyFunctions::EnergyAllCount() const
{
    return energy_manager.Call("get_all_possible_energy_count", ClientTimeToUnixTime()).GetLong();
}

bool EnergyFunctions::IsUpdateRequired(DateTime currentTime) const
{
    return energy_manager.Call("is_update_required", currentTime.UnixSeconds()).IsPositive();
}

TimeSpan EnergyFunctions::EnergyRefillEndTime() const
{
    const double now = ClientTimeToUnixTime();
    const auto refill = static_cast<double>(energy_manager.Call("get_next_time_for_refill", now).GetLong());
    return TimeSpan::FromSeconds(std::max(refill - now, 0.0));
}

vtDictionary<std::string, int64_t> EnergyFunctions::EnergyConversionData() const
{
    return energy_manager.Call("get_energy_conversion_data", ClientTimeToUnixTime()).GetIntegers();
}

} // namespace GameServer

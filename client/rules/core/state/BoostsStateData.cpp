/*
 * Answers which boost was chosen and counts the uses of each type by inning. TrackBoost and
 * GetBoostUses build their key through UseKey, so both throw for a negative inning.
 */
#include "client/rules/core/state/BoostsStateData.h"

namespace GameServer {

namespace {

std::pair<BoostType, int> UseKey(BoostType type, int inning)
{
    if (inning < 0)
        throw LookupError("There is no inning " + std::to_string(inning) + ".");
    return {type, inning};
}

} // namespace

std::string BoostsStateData::GetBoost(BoostType type) const
{
    if (type == BoostType::Offensive)
        return Offensive.value_or("");
    if (type == BoostType::Defensive)
        return Defensive.value_or("");
    return {};
}

void BoostsStateData::TrackBoost(BoostType type, int inning)
{
    // A new key starts at 0, so the first use makes it 1.
    ++m_usesByInning[UseKey(type, inning)];
}

int BoostsStateData::GetBoostUses(BoostType type, int inning) const
{
    const auto uses = m_usesByInning.find(UseKey(type, inning));
    // Looking up with find adds no entry for an unused boost.
    return uses == m_usesByInning.end() ? 0 : uses->second;
}

} // namespace GameServer

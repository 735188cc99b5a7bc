/*
 * Resets an opponent's state and passes boost calls on to its Boosts section. While that section
 * is null, the two readers answer with an empty string and 0.
 */
#include "client/rules/core/state/OpponentStateData.h"

#include "client/rules/core/state/BoostsStateData.h"

namespace GameServer {

void OpponentStateData::Init(const TuningData& tuning)
{
    // Assigns the base part alone, so OpponentWeeklyLeagueIndex survives. CompleteSections has to
    // follow, or this reset would wipe what it filled in.
    static_cast<BaseGameStateData&>(*this) = {};
    CompleteSections(tuning);
}

std::string OpponentStateData::GetBoost(BoostType type) const
{
    return Boosts ? Boosts->GetBoost(type) : "";
}

void OpponentStateData::TrackBoost(BoostType type, int inning)
{
    Ensure(Boosts).TrackBoost(type, inning);
}

int OpponentStateData::GetBoostUses(BoostType type, int inning) const
{
    return Boosts ? Boosts->GetBoostUses(type, inning) : 0;
}

} // namespace GameServer

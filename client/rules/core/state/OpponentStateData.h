#pragma once

#include "client/Prelude.h"
#include "client/rules/core/BoostType.h"
#include "client/rules/core/state/BaseGameStateData.h"

namespace GameServer {

// A bot, a matchmade player or a team on a leaderboard. It is built and changed in the client, and never stored.
struct OpponentStateData : BaseGameStateData {
    int OpponentWeeklyLeagueIndex = 0;

    // Starts every section anew.
    void Init(const TuningData&);

    std::string GetBoost(BoostType) const;
    void TrackBoost(BoostType, int inning);
    int GetBoostUses(BoostType, int inning) const;
};
BOOST_DESCRIBE_STRUCT(OpponentStateData, (BaseGameStateData), (OpponentWeeklyLeagueIndex))

} // namespace GameServer

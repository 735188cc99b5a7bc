#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/BoostType.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

class BoostsStateData {
public:
    // Boost ids. An empty one is the choice of no boost; none is no choice yet.
    std::optional<std::string> Offensive;
    std::optional<std::string> Defensive;

    bool HasValue() const { return Offensive || Defensive; }
    void SetDefault() { Offensive = Defensive = ""; }
    // Empty for none.
    std::string GetBoost(BoostType) const;

    // Innings count from 0.
    void TrackBoost(BoostType, int inning);
    int GetBoostUses(BoostType, int inning) const;

private:
    std::map<std::pair<BoostType, int>, int> m_usesByInning;

    BOOST_DESCRIBE_CLASS(BoostsStateData, (), (Offensive, Defensive), (), ())
};

} // namespace GameServer

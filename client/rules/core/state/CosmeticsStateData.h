/*
 * Holds the active home run and ball trail cosmetics as two strings, which are empty until
 * something sets them.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct CosmeticsStateData {
    std::string ActiveHomeRun;
    std::string ActiveBallTrail;

    const std::string& GetActiveHomeRun() const { return ActiveHomeRun; }
    const std::string& GetActiveBallTrail() const { return ActiveBallTrail; }
};
BOOST_DESCRIBE_STRUCT(CosmeticsStateData, (), (ActiveHomeRun, ActiveBallTrail))

} // namespace GameServer

#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/OpsTuningType.h"

// Finds the opponent of the next match, and hands over to the MatchLoadingScreen.
class MatchmakingScreen {
public:
    // Without a scene it is the world's field, and without a cost the world's fee.
    static void Show(int /*worldIndex*/, GameServer::OpsTuningType /*matchType*/, bool /*isVersusMatch*/,
                     const std::string& /*levelScene*/ = {},
                     const std::optional<GameServer::CurrencyDict>& /*matchCost*/ = {},
                     const std::string& /*metagameId*/ = {})
    {
        NotYetBuilt("MatchmakingScreen.Show");
    }
};

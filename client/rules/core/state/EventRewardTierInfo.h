#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "client/rules/core/CurrencyDict.h"

namespace GameServer {

// How far the purchases of an event's card pack have come.
struct EventRewardTierInfo {
    struct TierInfo {
        bool achieved = false;
        CurrencyDict cost;
        int purchaseThreshold = 0;
        std::string rewardPack;
    };

    int _purchaseCount = 0;
    std::vector<TierInfo> _tierInfoList;

    // None for an answer that tells nothing of tiers. No node at all is an InvalidCommandException.
    static std::optional<EventRewardTierInfo> FromJSONNode(const JSONNode&);
};

} // namespace GameServer

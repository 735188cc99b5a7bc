/*
 * Turns the rewards node of an answer into a purchase count and a list of tiers, kept in the order
 * of the node.
 */
#include "client/rules/core/state/EventRewardTierInfo.h"

#include "client/rules/core/util/Debug.h"

namespace GameServer {

std::optional<EventRewardTierInfo> EventRewardTierInfo::FromJSONNode(const JSONNode& node)
{
    Util::Debug::Assert(static_cast<bool>(node), "rewards_node is null");
    // One of the two keys is enough to go on; only a node that lacks both gives none.
    if (!node.HasKey("totalPurchasedCount") && !node.HasKey("tierInfo"))
        return std::nullopt;

    EventRewardTierInfo info;
    info._purchaseCount = node["totalPurchasedCount"].GetInt();
    const JSONNode tiers = node["tierInfo"];
    for (int64_t i = 0, count = tiers.GetChildCount(); i < count; ++i) {
        const JSONNode tier = tiers[i];
        // The named fields must stay in the order in which TierInfo declares them.
        info._tierInfoList.push_back({
            .achieved = tier["achieved"].GetBool(),
            .cost = CurrencyDict::Create(tier["tokenCost"]),
            .purchaseThreshold = tier["threshold"].GetInt(),
            .rewardPack = tier["rewardPack"].GetString(),
        });
    }
    return info;
}

} // namespace GameServer

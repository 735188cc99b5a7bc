/*
 * Finds pending rewards by type or id. The count is worked out by the backend, while the other
 * queries fetch the whole list and search it here, so a caller with several questions pays for a
 * fetch each time. The only state kept is the map of type names, which lives until the next reset.
 */
#include "client/rules/economy/PendingRewardsFunctions.h"

#include "client/rules/core/QSDKExtensions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/util/CollectionExtensions.h"
#include "engine/core/Engine.h"

namespace GameServer {

using Registry::pending_rewards_core;

namespace {

JSONNode s_typeMap;

// Registers the reset that drops the map. It stands after s_typeMap, which is therefore
// initialised first.
const StartupHook kRunOnStart{StartupHook::Reset, &PendingRewardsFunctions::RunOnStart};

// A node ends with the kit's session, so a reboot needs a new one.
const JSONNode& TypeMap()
{
    // An id below 0 marks a map that is not built yet, which is the state RunOnStart puts back.
    if (s_typeMap.GetId() < 0)
        s_typeMap = QSDKExtensions::ToJSONNode(Util::Enum::ToDictionary<PendingReward::Type>());
    return s_typeMap;
}

std::vector<PendingReward> Entries()
{
    return pending_rewards_core.Call("get_values").GetList<PendingReward>();
}

} // namespace

void PendingRewardsFunctions::RunOnStart()
{
    s_typeMap = {};
}

// The mask travels as a number, and the map beside it gives the backend the value of each type's
// name.
int PendingRewardsFunctions::GetPendingRewardsCount(PendingReward::Type mask) const
{
    return pending_rewards_core.Call("get_count", static_cast<int64_t>(mask), TypeMap()).GetInt();
}

// With a mask of IAP and XP, 2 | 4 = 6, an entry of type XP matches since 4 & 6 is 4, and a
// FriendGift does not since 16 & 6 is 0.
std::vector<std::string> PendingRewardsFunctions::GetPendingRewardsByType(PendingReward::Type mask) const
{
    std::vector<std::string> ids;
    for (const PendingReward& entry : Entries())
        if (entry.Matches(mask))
            ids.push_back(entry.id);
    return ids;
}

bool PendingRewardsFunctions::HasPendingRewardsByTypeAndRewardId(std::string_view pendingRewardId,
                                                                 PendingReward::Type mask) const
{
    return IndexOf(GetPendingRewardsByType(mask), pendingRewardId) >= 0;
}

std::optional<PendingReward> PendingRewardsFunctions::GetPendingRewardData(std::string_view id) const
{
    for (const PendingReward& entry : Entries())
        if (entry.id == id)
            return entry;
    return std::nullopt;
}

// Empty in two cases: no entry has the id, or the entry is not a purchase.
std::optional<PendingReward::IAPResult> PendingRewardsFunctions::GetPendingRewardIAPResult(std::string_view id) const
{
    const std::optional<PendingReward> entry = GetPendingRewardData(id);
    return entry ? entry->iapResult : std::nullopt;
}

} // namespace GameServer

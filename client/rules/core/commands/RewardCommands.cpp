/*
 * Binds each reward command to a named kit script. Commands whose script name sits in their type
 * need only a registration; the others also get an Execute here that passes their fields to the
 * script. The two pending-reward claims write theirs by hand, because both turn the script's
 * answer into the same Result through Claim.
 */
#include "client/rules/core/commands/RewardCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi {

namespace {

// Extra arguments follow the id in the call, so the choice claim can add its selection.
template<class... More>
ClaimPendingReward::Result Claim(const char* function, const std::string& id, const More&... more)
{
    const JSONNode source = RequiredNodeOf(CallScript(function, id, more...))["rewardSource"];
    // Anything but an object under rewardSource means that nothing was claimed, and the Result
    // stays empty.
    if (!source.IsObject())
        return {};
    return {.rewardSource = ReadJson<PendingReward>(source.ToJson(), Dialect::Plain)};
}

} // namespace

REGISTER_COMMAND(RefreshChainVideoRewards);
REGISTER_COMMAND(DismissPostGameVideoReward);
REGISTER_COMMAND(IncrementTotalVideoAdsWatched);

DEFINE_COMMAND(ConfirmSeenReward, "Command_ConfirmSeenReward", receipt);
DEFINE_COMMAND(GrantPendingMultiDayRewards, "Command_GrantPendingMultiDayRewards", offerKey);
DEFINE_COMMAND(ClaimAchievementCommand, "Command_ClaimAchievementCommand", achievementId);
DEFINE_COMMAND(ClaimPostGameVideoReward, "Command_ClaimPostGameVideoReward");
DEFINE_COMMAND(GetAdViewReward, "Command_GetAdViewReward", rewardKey);

// The index goes to the script but is not among the registered fields, so the two lists are
// written apart.
REGISTER_COMMAND(ClaimRewardTrackReward);
DEFINE_EXECUTE(ClaimRewardTrackReward, "Command_ClaimRewardTrackReward", _rewardIndex);

REGISTER_COMMAND(ClaimNextChainVideoReward);
DEFINE_EXECUTE(ClaimNextChainVideoReward, "Command_ClaimNextChainVideoReward", rewardIndex);

REGISTER_COMMAND(DismissPostGameVideoRewardCategory);
DEFINE_EXECUTE(DismissPostGameVideoRewardCategory, "Command_DismissPostGameVideoRewardCategory", category);

REGISTER_COMMAND(ClaimPendingReward, id);
REGISTER_COMMAND(ClaimPendingChoiceReward, id);

ClaimPendingReward::Result ClaimPendingReward::Execute() const
{
    return Claim("Command_ClaimPendingReward", id);
}

ClaimPendingReward::Result ClaimPendingChoiceReward::Execute() const
{
    return Claim("Command_ClaimPendingChoiceReward", id, selection);
}

} // namespace GameServer::CommandApi

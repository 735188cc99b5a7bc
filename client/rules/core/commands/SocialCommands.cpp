/*
 * Binds the social commands to their kit scripts and keeps the book of app requests. AddRequest
 * files a request under its target, with a time that BookingTime may move to the start of the
 * shared period; MarkRequestClaimed later finds it and sets its claimed flag. Both work only on
 * the dictionary they are given and call no script.
 */
#include "client/rules/core/commands/SocialCommands.h"

#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/commands/DefineCommand.h"
#include "client/rules/economy/SocialFunctions.h"

namespace GameServer::CommandApi {

namespace {

// Where all players share their periods, a request counts as sent when its period began.
DateTime BookingTime(const SocialFunctions& social, DateTime sent)
{
    if (!social.IsAppRequestResetTimeGlobal())
        return sent;
    const int64_t period = social.GetAppRequestResetTimeSpan().Ticks();
    // A remainder by zero is undefined, so this must be checked first.
    if (period == 0)
        throw InvalidCommandException("The period of app requests has no length.");
    // With a start at tick 1000 and a period of 100, a request sent at 1250 is 50 ticks into its
    // period and is booked at 1200.
    return sent - TimeSpan::FromTicks((sent - social.GetAppRequestResetStartDate()).Ticks() % period);
}

} // namespace

BOOST_DESCRIBE_STRUCT(ConnectFacebook::Result, (), (pendingRewardId))
BOOST_DESCRIBE_STRUCT(ClaimSocialFollowReward::Result, (), (pendingRewardId))
BOOST_DESCRIBE_STRUCT(SendAppRequest::Result, (), (success))
BOOST_DESCRIBE_STRUCT(ProcessAppRequestMessages::Result, (), (messages))
BOOST_DESCRIBE_STRUCT(ClaimAppRequestReward::Result, (), (PendingRewardIds))

REGISTER_COMMAND(ResetCurrentCardDonationRequest);

DEFINE_COMMAND(ClaimSocialFollowReward, "Command_ClaimSocialFollowReward");
DEFINE_COMMAND(SendAppRequest, "Command_SendAppRequest", networkType, requestType, targetId, requestId);
DEFINE_COMMAND(ProcessAppRequestMessages, "Command_ProcessAppRequestMessages");
DEFINE_COMMAND(ClaimAppRequestReward, "Command_ClaimAppRequestReward", rewardKey);

// Only the id is registered; listing the token here would put it into the JSON form.
REGISTER_COMMAND(ConnectFacebook, id);
DEFINE_EXECUTE(ConnectFacebook, "Command_ConnectFacebook", id, token);

REGISTER_COMMAND(SetCurrentCardDonationRequest);
DEFINE_EXECUTE(SetCurrentCardDonationRequest, "Command_SetCurrentCardDonationRequest", cardId, requestNumber,
               expireTime.UnixSeconds());

SocialStateData::RequestData& SendAppRequest::AddRequest(const GameStateApi& api, AppRequests& requests) const
{
    // The request type is sent to the script but not kept in the entry.
    return requests.Add(targetId, {.networkId = networkType,
                                   .requestId = requestId,
                                   .targetId = targetId,
                                   .unixTime = BookingTime(api.Social(), commandTime).UnixSeconds()});
}

std::optional<std::string> ProcessAppRequestMessages::MarkRequestClaimed(AppRequests& requests,
                                                                         std::string_view socialNetworkRequestId,
                                                                         std::string_view socialNetWorkSenderId)
{
    for (auto& [key, request] : requests) {
        // The sender is compared with the target of the stored request, and both ids must fit. An
        // entry already claimed still fits, so its key can be answered again.
        if (request.requestId == socialNetworkRequestId && request.targetId == socialNetWorkSenderId) {
            request.claimed = true;
            return key;
        }
    }
    return std::nullopt;
}

} // namespace GameServer::CommandApi

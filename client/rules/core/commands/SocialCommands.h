/*
 * Declares the commands for social networks, app requests and card donations. Their fields are the
 * input for the kit scripts, and five of them answer an optional Result with ids or a success
 * flag. App requests live in a dictionary keyed by target id: SendAppRequest adds entries and
 * ProcessAppRequestMessages marks them claimed.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/core/state/SocialStateData.h"

namespace GameServer {
// Only a reference is needed here; the source file includes the full class.
class GameStateApi;
}

namespace GameServer::CommandApi {

using AppRequests = vtDictionary<std::string, SocialStateData::RequestData>;

struct ConnectFacebook : BaseCommand {
    struct Result {
        std::string pendingRewardId;
    };

    std::string id;
    // A secret: it goes to the kit and into no JSON form.
    std::string token;

    std::optional<Result> Execute() const;
};

struct ClaimSocialFollowReward : BaseCommand {
    struct Result {
        std::string pendingRewardId;
    };

    std::optional<Result> Execute() const;
};

struct SendAppRequest : BaseCommand {
    struct Result {
        bool success = false;
    };

    std::string networkType;
    std::string requestType;
    // Also the key in AppRequests, so a target holds one request at a time.
    std::string targetId;
    // Together with the target it identifies the request when MarkRequestClaimed looks for it.
    std::string requestId;

    std::optional<Result> Execute() const;

    // Books it under its target, which must not have one yet.
    SocialStateData::RequestData& AddRequest(const GameStateApi&, AppRequests&) const;
};

struct ProcessAppRequestMessages : BaseCommand {
    struct Result {
        // Their ids.
        std::vector<std::string> messages;
    };

    std::optional<Result> Execute() const;

    // Answers the key of the first request that fits.
    static std::optional<std::string> MarkRequestClaimed(AppRequests&, std::string_view socialNetworkRequestId,
                                                         std::string_view socialNetWorkSenderId);
};

struct ClaimAppRequestReward : BaseCommand {
    struct Result {
        std::vector<std::string> PendingRewardIds;
    };

    std::string rewardKey;

    std::optional<Result> Execute() const;
};

struct SetCurrentCardDonationRequest : BaseCommand {
    std::string cardId;
    int64_t requestNumber = 0;
    // Reaches the script as Unix seconds.
    DateTime expireTime;

    void Execute() const;
};

struct ResetCurrentCardDonationRequest : PlainCommand<"Command_ResetCurrentCardDonationRequest"> {};

} // namespace GameServer::CommandApi

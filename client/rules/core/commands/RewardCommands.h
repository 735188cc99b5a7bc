#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/economy/PendingReward.h"

namespace GameServer::CommandApi {

struct ClaimPendingReward : LiveCommand {
    struct Result {
        // None when nothing was claimed: then no post will bring a reward.
        std::optional<PendingReward> rewardSource;
        // For the caller to fill with what the next post brings.
        GrantedRewards reward;
    };

    std::string id;

    Result Execute() const;
};

struct ClaimPendingChoiceReward : LiveCommand {
    std::string id;
    std::string selection;

    ClaimPendingReward::Result Execute() const;
};

// Of the rewards that a post has told of. Those that are never confirmed are revealed in the next session.
struct ConfirmSeenReward : BaseCommand {
    std::string receipt;

    void Execute() const;
};

struct GrantPendingMultiDayRewards : LiveCommand {
    std::string offerKey;

    void Execute() const;
};

struct ClaimAchievementCommand : BaseCommand {
    std::string achievementId;

    std::optional<GrantedRewards> Execute() const;
};

struct ClaimRewardTrackReward : BaseCommand {
    int _rewardIndex = 0;

    PendingRewardId Execute() const;
};

struct ClaimNextChainVideoReward : BaseCommand {
    int rewardIndex = 0;

    PendingRewardId Execute() const;
};

struct ClaimPostGameVideoReward : BaseCommand {
    std::optional<GrantedRewards> Execute() const;
};

struct DismissPostGameVideoRewardCategory : BaseCommand {
    std::string category;

    void Execute() const;
};

struct GetAdViewReward : BaseCommand {
    std::string rewardKey;

    std::optional<GrantedRewards> Execute() const;
};

struct RefreshChainVideoRewards : PlainCommand<"Command_RefreshChainVideoRewards"> {};
struct DismissPostGameVideoReward : PlainCommand<"Command_DismissPostGameVideoReward"> {};
struct IncrementTotalVideoAdsWatched : PlainCommand<"Command_IncrementTotalVideoAdsWatched"> {};

} // namespace GameServer::CommandApi

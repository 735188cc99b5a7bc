// A chain of rewards, one for each video, and a track of milestones over the number of those claimed.

#include "kit/core/Rule.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"

#include <algorithm>

namespace kit {
namespace {

Node Rules(const Game& game)
{
    return game.Tuning("ads")["ChainVideoRewards"];
}

std::string ChainId(const Game& game)
{
    return game.Data("Ad")["ChainRewards"]["ChainRewardId"].Text();
}

Node Chain(const Game& game)
{
    return Rules(game)["Items"][ChainId(game)];
}

// The indexes claimed of the "Chain" or of the "Track".
auto Claims(auto& game, Text list)
{
    return game.Kit("Video")[list];
}

bool IsClaimed(const Game& game, Text list, int64_t index)
{
    return std::ranges::count(Claims(game, list).Ints(), index) > 0;
}

int64_t VideosClaimed(const Game& game)
{
    return Claims(game, "Chain").Size();
}

int64_t VideosLeft(const Game& game)
{
    return Chain(game)["Rewards"].Size() - VideosClaimed(game);
}

int64_t InOrderAtEnd(const Game& game)
{
    return game.Tuning("kitrules")["Videos"]["ChainRewardsInOrderAtEnd"].Int();
}

double TimeLeft(const Game& game)
{
    const int64_t age = game.Now() - game.Data("Ad")["ChainRewards"]["LastRefreshDate"].Int();
    return std::max(Rules(game)["ItemRefreshTimer"].Number() - static_cast<double>(age), 0.0);
}

bool IsActive(const Game& game)
{
    return Chain(game).Exists() && TimeLeft(game) > 0;
}

bool IsReached(const Game& game, const Node& milestone)
{
    return VideosClaimed(game) >= milestone["WatchRequirement"].Int(0);
}

Rewards Unclaimed(const Game& game)
{
    Rewards rewards;
    for (const Node& milestone : Chain(game)["RewardTrack"].Children())
        if (IsReached(game, milestone) && !IsClaimed(game, "Track", milestone.Index()))
            rewards += Rewards::FromBundle(milestone["Reward"]);
    return rewards;
}

// A chain that is due counts as full, and a milestone as a video, or the hub would hide the way to the screen that
// renews the one and pays the other.
bool HasVideosLeft(const Game& game)
{
    return !IsActive(game) || VideosLeft(game) > 0 || !Unclaimed(game).IsEmpty();
}

void Renew(Game& game)
{
    LeaveForHub(game, Unclaimed(game));
    const Node id = Rules(game)["ItemsPerDivision"].AtOrLast(CurrentWorld(game));
    game.Data("Ad")["ChainRewards"].Set({{"LastRefreshDate", game.Now()}, {"ChainRewardId", id}});
    for (const Text list : {"Chain", "Track"})
        Claims(game, list).Set(json::array());
}

void RenewIfDue(Game& game)
{
    if (!IsActive(game))
        Renew(game);
}

int64_t FirstUnclaimed(const Game& game)
{
    int64_t index = 0;
    while (IsClaimed(game, "Chain", index))
        ++index;
    return index;
}

PendingId Take(Game& game, Text list, int64_t index, const Node& bundle)
{
    Require(bundle.Exists() && !IsClaimed(game, list, index), "There is no such reward to claim");
    Claims(game, list).Append(index);
    return AddPending(game, PendingType::AdReward, Rewards::FromBundle(bundle));
}

PendingId ClaimVideo(Game& game, int64_t index)
{
    // The chain may have run out while the video played.
    RenewIfDue(game);
    Require(VideosLeft(game) > InOrderAtEnd(game) || index == FirstUnclaimed(game), "The last rewards go in order");
    Announce(game, VideoWatched{});
    return Take(game, "Chain", index, Chain(game)["Rewards"][index]);
}

PendingId ClaimMilestone(Game& game, int64_t index)
{
    const Node milestone = Chain(game)["RewardTrack"][index];
    Require(IsReached(game, milestone), "The milestone is not reached");
    return Take(game, "Track", index, milestone["Reward"]);
}

const Defaults kDefaults{R"({"KitData": {"Video": {"Chain": [], "Track": []}}})"};

const Module<"ad_core"> kCore{
    {"get_chain_video_rewards_current_reward_id", ChainId},
    {"get_total_chain_video_rewards_claimed", VideosClaimed},
};

const Module<"ads_manager"> kManager{
    {"has_chain_reward_videos_active", IsActive},
    {"has_chain_reward_videos_left", HasVideosLeft},
    {"get_current_chain_reward_time_left", TimeLeft},
    {"get_chain_video_number_of_ads_in_order_at_end", InOrderAtEnd},
    {"get_total_chain_video_reward_item_reward",
     [](const Game& game, Text id) { return Rules(game)["Items"][id]["Rewards"].Size(); }},
    {"get_chain_video_reward_claimed", [](const Game& game, int64_t index) { return IsClaimed(game, "Chain", index); }},
    {"get_reward_track_item_claimed", [](const Game& game, int64_t index) { return IsClaimed(game, "Track", index); }},
    {"get_reward_track_items_claimed", [](const Game& game) { return Claims(game, "Track").Size(); }},
};

const Commands kCommands{
    {"RefreshChainVideoRewards", RenewIfDue},
    {"ClaimNextChainVideoReward", ClaimVideo},
    {"ClaimRewardTrackReward", ClaimMilestone},
    {"Debug_RefreshChainVideoRewards", Renew},
};

} // namespace
} // namespace kit

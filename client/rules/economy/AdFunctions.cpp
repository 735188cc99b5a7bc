#include "client/rules/economy/AdFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "engine/base/Lists.h"

namespace GameServer {

using Registry::ad_core;
using Registry::ads_manager;
using Registry::crates_manager;
using ServerTime::ClientTimeToUnixTime;

bool AdFunctions::ShouldDisplayBannerAd(std::string_view placementName) const
{
    const AdsTuning::BannerAdTuning& banners = *Ads().BannerAds;
    return banners.Active && IndexOf(banners.ActivePlacements, placementName) >= 0 && !IsAdPassPurchased();
}

bool AdFunctions::IsAdPassPurchased() const
{
    return ads_manager.Call("has_purchased_ad_pass").GetBool();
}

int AdFunctions::GetTotalVideoAdsWatched() const
{
    return ads_manager.Call("get_total_video_ads_watched").GetInt();
}

bool AdFunctions::HasRewardToday() const
{
    return ads_manager.Call("has_reward_today").GetBool();
}

bool AdFunctions::HasRewardMultiplier() const
{
    return ads_manager.Call("has_reward_multiplier", ClientTimeToUnixTime()).GetBool();
}

int AdFunctions::GetStoreFreeItemClaimsRemaining() const
{
    return ads_manager.Call("get_store_free_item_claims_remaining").GetInt();
}

CurrencyDict AdFunctions::GetPostGameAdOfferReward() const
{
    return ads_manager.Call("get_post_game_ad_offer_reward").GetCurrency();
}

CurrencyDict AdFunctions::GetPostGameAdOfferRewardCategory(std::string_view category) const
{
    return ads_manager.Call("get_post_game_ad_offer_reward_category", category).GetCurrency();
}

int64_t AdFunctions::GetMaxTrophiesRewardedFromAfterMatchAd() const
{
    return ads_manager.Call("get_max_trophies_rewarded_from_after_match_ad").GetLong();
}

bool AdFunctions::CanReduceMoreSecondsFromMatchCrate(int slotIndex) const
{
    return crates_manager.Call("can_reduce_more_seconds_from_match_crate", slotIndex).GetBool();
}

double AdFunctions::GetMatchWinCrateReduceTime(std::string_view poolKey) const
{
    return Ads().MatchWinCrateSecondsToReduce.ValueOr(poolKey, {}).Seconds;
}

double AdFunctions::GetMatchWinCrateMaxAllowedReducedSeconds(std::string_view poolKey) const
{
    return Ads().MatchWinCrateSecondsToReduce.ValueOr(poolKey, {}).MaxAllowedSeconds;
}

bool AdFunctions::CanAddCardsToMatchWinCrate(int slotIndex) const
{
    return crates_manager.Call("can_add_cards_to_match_win_crate", slotIndex).GetBool();
}

bool AdFunctions::HasChainRewardVideosActive() const
{
    return ads_manager.Call("has_chain_reward_videos_active", ClientTimeToUnixTime()).GetBool();
}

bool AdFunctions::HasChainRewardVideosLeft() const
{
    return ads_manager.Call("has_chain_reward_videos_left", ClientTimeToUnixTime()).GetBool();
}

TimeSpan AdFunctions::GetCurrentChainRewardTimeLeft() const
{
    return ads_manager.Call("get_current_chain_reward_time_left", ClientTimeToUnixTime()).GetSeconds();
}

std::string AdFunctions::GetChainVideoRewardsCurrentRewardId() const
{
    return ad_core.Call("get_chain_video_rewards_current_reward_id").GetString();
}

int AdFunctions::GetChainAdWorldIndex(std::string_view chainId) const
{
    return std::max(IndexOf(Ads().ChainVideoRewards->ItemsPerDivision, chainId), 0);
}

const std::vector<LoginRewardData::LoginRewards>&
AdFunctions::GetChainVideoRewardItemReward(std::string_view chainId) const
{
    return Ads().ChainVideoRewards->Items.At(chainId).Rewards;
}

int AdFunctions::GetTotalChainVideoRewardItemReward(std::string_view chainId) const
{
    return ads_manager.Call("get_total_chain_video_reward_item_reward", chainId).GetInt();
}

int AdFunctions::GetChainVideoNumberOfAdsInOrderAtEnd() const
{
    return ads_manager.Call("get_chain_video_number_of_ads_in_order_at_end").GetInt();
}

bool AdFunctions::GetChainVideoRewardClaimed(int index) const
{
    return ads_manager.Call("get_chain_video_reward_claimed", index, ClientTimeToUnixTime()).GetBool();
}

int AdFunctions::GetTotalChainVideoRewardsClaimed() const
{
    return ad_core.Call("get_total_chain_video_rewards_claimed").GetInt();
}

const std::vector<AdsTuning::RewardTrackData>&
AdFunctions::GetChainVideoRewardTrackRewards(std::string_view chainId) const
{
    return Ads().ChainVideoRewards->Items.At(chainId).RewardTrack;
}

bool AdFunctions::GetRewardTrackItemClaimed(int index) const
{
    return ads_manager.Call("get_reward_track_item_claimed", index, ClientTimeToUnixTime()).GetBool();
}

int AdFunctions::GetRewardTrackItemsClaimed() const
{
    return ads_manager.Call("get_reward_track_items_claimed").GetInt();
}

} // namespace GameServer

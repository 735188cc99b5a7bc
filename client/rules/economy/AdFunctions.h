#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/AdsTuning.h"

namespace GameServer {

// Where advertisements show, and what watching a video earns.
class AdFunctions final : public TuningFacade<AdFunctions> {
public:
    using TuningFacade::TuningFacade;

    bool ShouldDisplayIDFAPrompt() const { return Ads().ShouldShowIDFAPrompt; }
    bool DayOneGoalOverrideVideoTab() const { return Ads().DayOneGoalOverrideVideoTab; }
    const std::string& TapJoyOfferwall() const { return Ads().TapJoyOfferwall; }

    // Those that come unasked, and the pass that removes them. Times are in seconds.
    bool AreInterstitialAdsEnabled() const { return Ads().InterstitialAds->Active; }
    double TimeBeforeInterstitialAds() const { return Ads().InterstitialAds->InitialTime; }
    double TimeBetweenInterstitialAds() const { return Ads().InterstitialAds->BetweenTime; }
    int GamesBetweenInterstitialAds() const { return Ads().InterstitialAds->BetweenGameCount; }
    bool ShouldDisplayBannerAd(std::string_view placementName) const;
    const std::string& AdPassOfferID() const { return Ads().AdPassOfferID; }
    bool IsAdPassPurchased() const;

    // Single videos.
    int GetTotalVideoAdsWatched() const;
    // So many videos a day are paid with energy.
    bool HasRewardToday() const;
    bool HasRewardMultiplier() const;
    float GetRewardMultiplier() const { return HasRewardMultiplier() ? Ads().AdViewMultiplier : 1; }
    int GetStoreFreeItemClaimsRemaining() const;

    // After a match.
    bool IsPostGameBonusAdOfferEnabled() const { return Ads().PostGameBonusAdOffer->Enabled; }
    double GetPostGameAdOfferMultiplier() const { return Ads().PostGameBonusAdOffer->Multiplier; }
    int64_t MinGamesPlayedRV() const { return Ads().PostGameBonusAdOffer->MinGP; }
    CurrencyDict GetPostGameAdOfferReward() const;
    CurrencyDict GetPostGameAdOfferRewardCategory(std::string_view category) const;
    int64_t GetMaxTrophiesRewardedFromAfterMatchAd() const;

    // For a crate in a slot. The seconds of one video and of all together are 0 for an unknown pool.
    bool CanReduceMoreSecondsFromMatchCrate(int slotIndex) const;
    double GetMatchWinCrateReduceTime(std::string_view poolKey) const;
    double GetMatchWinCrateMaxAllowedReducedSeconds(std::string_view poolKey) const;
    bool CanAddCardsToMatchWinCrate(int slotIndex) const;
    int GetMatchWinCrateCardsToAdd() const { return 0; }

    // The chain of videos.
    bool HasChainRewardVideosActive() const;
    bool HasChainRewardVideosLeft() const;
    TimeSpan GetCurrentChainRewardTimeLeft() const;
    // The id of the current chain.
    std::string GetChainVideoRewardsCurrentRewardId() const;
    // The first world that has the chain, or 0.
    int GetChainAdWorldIndex(std::string_view chainId) const;
    // One for each video, and how many those are.
    const std::vector<LoginRewardData::LoginRewards>& GetChainVideoRewardItemReward(std::string_view chainId) const;
    int GetTotalChainVideoRewardItemReward(std::string_view chainId) const;
    int GetChainVideoNumberOfAdsInOrderAtEnd() const;
    bool GetChainVideoRewardClaimed(int index) const;
    int GetTotalChainVideoRewardsClaimed() const;

    // The milestones along it.
    const std::vector<AdsTuning::RewardTrackData>& GetChainVideoRewardTrackRewards(std::string_view chainId) const;
    bool GetRewardTrackItemClaimed(int index) const;
    int GetRewardTrackItemsClaimed() const;

private:
    const AdsTuning& Ads() const { return *m_tuning->ads; }
};

} // namespace GameServer

#include "client/rules/economy/AdFunctions.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(Ads, TellWhatAVideoEarns)
{
    RichPlayer player;
    const AdFunctions ads = player.api.Ads();
    player.tuning->ads->ShouldShowIDFAPrompt = true;
    player.tuning->ads->TapJoyOfferwall = "wall";
    player.tuning->ads->InterstitialAds->InitialTime = 60;
    player.Do("RefreshChainVideoRewards");
    for (int video = 0; video < 3; ++video)
        player.Do("ClaimNextChainVideoReward", video);
    player.Do("ClaimRewardTrackReward", 0);

    const std::vector questions{
        ASK(ads.ShouldDisplayIDFAPrompt(), "true"),
        ASK(ads.DayOneGoalOverrideVideoTab(), "false"),
        ASK(ads.TapJoyOfferwall(), "wall"),
        ASK(ads.AreInterstitialAdsEnabled(), "false"),
        ASK(ads.TimeBeforeInterstitialAds(), "60.0"),
        ASK(ads.TimeBetweenInterstitialAds(), "120.0"),
        ASK(ads.GamesBetweenInterstitialAds(), "3"),
        ASK(ads.AdPassOfferID(), "ad_pass"),
        ASK(ads.IsAdPassPurchased(), "false"),

        ASK(ads.GetTotalVideoAdsWatched(), "3", "0"),
        ASK(ads.HasRewardMultiplier(), "true", "false"),
        ASK(ads.GetRewardMultiplier(), "2.0", "1.0"),
        ASK(ads.GetStoreFreeItemClaimsRemaining(), "2", "0"),
        ASK(ads.IsPostGameBonusAdOfferEnabled(), "true"),
        ASK(ads.GetPostGameAdOfferMultiplier(), "1.5"),
        ASK(ads.MinGamesPlayedRV(), "3"),
        ASK(ads.GetPostGameAdOfferReward().Keys(), "[Regular]", "[]"),
        ASK(ads.GetPostGameAdOfferRewardCategory("RegainTrophies"), "{}"),
        ASK(ads.GetMaxTrophiesRewardedFromAfterMatchAd(), "30", "0"),

        ASK(ads.CanReduceMoreSecondsFromMatchCrate(3), "true", "false"),
        ASK(ads.GetMatchWinCrateReduceTime("silver"), "1800.0"),
        ASK(ads.GetMatchWinCrateReduceTime("tin"), "0.0"),
        ASK(ads.GetMatchWinCrateMaxAllowedReducedSeconds("silver"), "5400.0"),
        ASK(ads.CanAddCardsToMatchWinCrate(3), "true", "false"),
        ASK(ads.GetMatchWinCrateCardsToAdd(), "0"),

        ASK(ads.HasChainRewardVideosActive(), "true", "false"),
        ASK(ads.HasChainRewardVideosLeft(), "true", "false"),
        ASK(ads.GetCurrentChainRewardTimeLeft().TotalHours(), "24.0", "0.0"),
        ASK(ads.GetChainVideoRewardsCurrentRewardId(), "chain_2", ""),
        ASK(ads.GetChainAdWorldIndex("chain_2"), "2"),
        ASK(ads.GetChainAdWorldIndex("chain_9"), "0"),
        ASK(ads.GetChainVideoRewardItemReward("chain_2").size(), "5"),
        ASK(ads.GetChainVideoRewardItemReward("chain_9").size(), "LookupError"),
        ASK(ads.GetTotalChainVideoRewardItemReward("chain_2"), "5", "0"),
        ASK(ads.GetChainVideoNumberOfAdsInOrderAtEnd(), "2", "0"),
        ASK(ads.GetChainVideoRewardClaimed(2), "true", "false"),
        ASK(ads.GetTotalChainVideoRewardsClaimed(), "3", "0"),
        ASK(ads.GetChainVideoRewardTrackRewards("chain_2").at(0).WatchRequirement, "2"),
        ASK(ads.GetRewardTrackItemClaimed(0), "true", "false"),
        ASK(ads.GetRewardTrackItemClaimed(1), "false"),
        ASK(ads.GetRewardTrackItemsClaimed(), "1", "0"),
    };
    ExpectAnswers(player, questions);
}

TEST(Ads, ShowABannerOnlyWhereItIsListedAndNeverWithThePass)
{
    RulesStage player;
    const AdFunctions ads = player.api.Ads();
    player.tuning->ads->BannerAds->ActivePlacements = {"Hub"};
    EXPECT_FALSE(ads.ShouldDisplayBannerAd("Hub"));
    player.tuning->ads->BannerAds->Active = true;
    EXPECT_TRUE(ads.ShouldDisplayBannerAd("Hub"));
    EXPECT_FALSE(ads.ShouldDisplayBannerAd("Store"));
    FakeAnswer("has_purchased_ad_pass", "1");
    EXPECT_FALSE(ads.ShouldDisplayBannerAd("Hub"));
}

} // namespace
} // namespace GameServer

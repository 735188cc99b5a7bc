#include "client/ui/store/videos/RewardedVideo.h"

#include "client/common/CoroutineManager.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/ads/AdManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"

void RewardedVideo::Show(std::string placementName, const Callback<>& onWatched, const Callback<>& onNoReward)
{
    const Callback<AdManager::Failure> onFailed = [onNoReward](AdManager::Failure failure) {
        onNoReward();
        if (failure != AdManager::Failure::NoVideo)
            return;
        Analytics::RecordUIView("VIDEO_NO_VIDEOS_LEFT");
        GenericPopupScreen::DisplayMessageAndShow("", "VIDEO_NO_VIDEOS_LEFT", false, false);
    };
    CoroutineManager::StartCoroutine(AdManager::Instance()->ShowAd(onWatched, std::move(placementName), onFailed));
}

void RewardedVideo::ReportWatched()
{
    Analytics::TrackVideoWatch(gamestate()->Ads().GetTotalVideoAdsWatched());
}

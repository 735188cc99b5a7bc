#pragma once

#include "client/common/Singleton.h"

// Shows rewarded videos and interstitials, one at a time. While one shows, the sound is off and the status WATCHING_AD
// is set.
//
//     StartRoutine(AdManager::Instance()->ShowAd({this, &Offer::Grant}, "GearAdPack", {this, &Offer::OnNoReward}));
class AdManager : public PersistentSingleton<AdManager> {
public:
    // Only the first is news to the player.
    enum class Failure { NoVideo, NotFinished, AnotherIsShowing };

    AdManager();
    ~AdManager() override;

    // Exactly one of the callbacks comes, at once for an owner of the ad pass. The routine ends when the show has been
    // started or refused.
    Routine ShowAd(Callback<> successCallback, std::string placementName, Callback<Failure> failedCallback);
    bool IsAdAvailable() const;
    // Ends the running show from outside.
    void OnAdComplete(bool success);
    // This platform asks nothing.
    void TriggerIDFAPrompt(const Callback<>& promptFinished) const { promptFinished(); }

    bool CanDisplayInterstitialAd() const;
    // The callback comes only if one was ready.
    void ShowInterstitialAd(const std::string& placementName, Callback<> onComplete = {});
    void PreloadInterstitialAd();

    int StartOfSessionMatchCount = 0;

private:
    struct Show;

    void OnAwake() override;
    void OnPause(bool paused) override;
    void OnBootComplete();
    void ListenToNetwork();

    void BeginShow(std::unique_ptr<Show>);
    void OnVideoRewarded(const std::string& placement);
    void OnVideoClosed();
    void OnInterstitialClosed();
    Routine FrameDelay_PreloadInterstitialAd();

    std::string m_ironSourceAndroidIdDev;
    std::string m_ironSourceAndroidIdProd;

    bool m_isListening = false;
    std::unique_ptr<Show> m_show;
    // Of the latest video.
    std::string m_placementName;
    double m_lastInterstitialTime = 0;

    BOOST_DESCRIBE_CLASS(AdManager, (PersistentSingleton<AdManager>), (), (),
                         (m_ironSourceAndroidIdDev, m_ironSourceAndroidIdProd))
};

#pragma once

#include "platform/ads/AdNetwork.h"
#include "platform/stand_in/StandIn.h"

namespace platform {

// Its video is a placard, and it has no interstitials. A test may choose otherwise, for all shows from then on.
class LocalAdNetwork final : public AdNetwork, public StandIn {
public:
    enum class Video { Placard, None, Watched, WatchedCloseFirst, WatchedNeverClosed, ClosedEarly, Never };
    enum class Interstitial { None, Closed, Clicked, Never };

    LocalAdNetwork()
        : StandIn("ads")
    {}

    void setConsent(bool) override;
    void setMetaData(const std::string& key, const std::string& value) override;
    void setUserId(const std::string&) override;
    void init(const std::string& appKey) override;
    void validateIntegration() override;
    void onApplicationPause(bool paused) override;
    bool isRewardedVideoAvailable() const override { return video != Video::None; }
    void showRewardedVideo(const std::string& placement) override;
    void loadInterstitial() override;
    bool isInterstitialReady() const override { return m_isLoaded && interstitial != Interstitial::None; }
    void showInterstitial(const std::string& placement) override;

    Video video = Video::Placard;
    Interstitial interstitial = Interstitial::None;
    // Before each event of a show that a test chose.
    int framesPerEvent = 1;
    // What each show earns. Without it there is no impression data.
    std::optional<double> revenue;

private:
    void ReportImpression(const std::string& placement, const std::string& adUnit);
    void Play(std::vector<engine::Callback<>> events);

    bool m_isLoaded = false;
};

} // namespace platform

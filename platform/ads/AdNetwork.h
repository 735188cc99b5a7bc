#pragma once

#include "engine/base/Event.h"
#include "platform/ads/AdImpression.h"

#include <memory>
#include <string>

namespace platform {

// The mediation that shows videos and interstitials. Its events come on the main thread, in a later frame than the
// show.
class AdNetwork {
public:
    struct AdInfo {
        std::string instanceId;
    };

    // The local one, unless another was installed in this run of the engine.
    static AdNetwork& Current();
    static void Install(std::unique_ptr<AdNetwork>);

    virtual ~AdNetwork() = default;

    virtual void setConsent(bool) = 0;
    virtual void setMetaData(const std::string& key, const std::string& value) = 0;
    virtual void setUserId(const std::string&) = 0;
    virtual void init(const std::string& appKey) = 0;
    virtual void validateIntegration() = 0;
    virtual void onApplicationPause(bool paused) = 0;

    virtual bool isRewardedVideoAvailable() const = 0;
    virtual void showRewardedVideo(const std::string& placement) = 0;

    virtual void loadInterstitial() = 0;
    virtual bool isInterstitialReady() const = 0;
    virtual void showInterstitial(const std::string& placement) = 0;

    // A video that was watched raises these two in either order; one that was left early only closes.
    engine::Event<const std::string& /*placement*/, const AdInfo&> onVideoRewarded;
    engine::Event<const AdInfo&> onVideoClosed;
    engine::Event<const AdInfo&> onInterstitialClicked;
    engine::Event<const AdInfo&> onInterstitialClosed;
    engine::Event<const AdImpression&> onImpressionDataReady;
};

} // namespace platform

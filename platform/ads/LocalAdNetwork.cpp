#include "platform/ads/LocalAdNetwork.h"

#include "platform/Installed.h"
#include "platform/ads/VideoPlacard.h"

namespace platform {

using namespace engine;

namespace {

const AdNetwork::AdInfo kAd{.instanceId = "local"};

} // namespace

AdNetwork& AdNetwork::Current()
{
    return *Installed<AdNetwork, LocalAdNetwork>();
}

void AdNetwork::Install(std::unique_ptr<AdNetwork> service)
{
    Installed<AdNetwork, LocalAdNetwork>() = std::move(service);
}

void LocalAdNetwork::setConsent(bool consent)
{
    Note("setConsent", {{"consent", consent}});
}

void LocalAdNetwork::setMetaData(const std::string& key, const std::string& value)
{
    Note("setMetaData", {{key, value}});
}

void LocalAdNetwork::setUserId(const std::string& userId)
{
    Note("setUserId", {{"userId", userId}});
}

void LocalAdNetwork::init(const std::string&)
{
    Note("init");
}

void LocalAdNetwork::validateIntegration()
{
    Note("validateIntegration");
}

void LocalAdNetwork::onApplicationPause(bool paused)
{
    Note("onApplicationPause", {{"paused", paused}});
}

void LocalAdNetwork::showRewardedVideo(const std::string& placement)
{
    Note("showRewardedVideo", {{"placement", placement}});
    ReportImpression(placement, "rewarded_video");
    const Callback<> reward(this, [=, this] { onVideoRewarded.CallGuarded(placement, kAd); });
    const Callback<> close(this, [this] { onVideoClosed.CallGuarded(kAd); });

    switch (video) {
    case Video::Placard:
        return VideoPlacard::Show(reward, close);
    case Video::Watched:
        return Play({reward, close});
    case Video::WatchedCloseFirst:
        return Play({close, reward});
    case Video::WatchedNeverClosed:
        return Play({reward});
    case Video::ClosedEarly:
        return Play({close});
    case Video::None:
    case Video::Never:
        return;
    }
}

void LocalAdNetwork::loadInterstitial()
{
    Note("loadInterstitial");
    m_isLoaded = true;
}

void LocalAdNetwork::showInterstitial(const std::string& placement)
{
    Note("showInterstitial", {{"placement", placement}});
    ReportImpression(placement, "interstitial");
    m_isLoaded = false;
    const Callback<> click = [this] { onInterstitialClicked.CallGuarded(kAd); };
    const Callback<> close = [this] { onInterstitialClosed.CallGuarded(kAd); };

    if (interstitial == Interstitial::Clicked)
        Play({click, close});
    else if (interstitial == Interstitial::Closed)
        Play({close});
}

void LocalAdNetwork::ReportImpression(const std::string& placement, const std::string& adUnit)
{
    if (!revenue)
        return;
    const AdImpression data{.revenue = revenue,
                            .instanceId = kAd.instanceId,
                            .adNetwork = "local",
                            .placement = placement,
                            .adUnit = adUnit};
    After(1, [=, this] { onImpressionDataReady.CallGuarded(data); });
}

void LocalAdNetwork::Play(std::vector<Callback<>> events)
{
    int frames = 0;
    for (const Callback<>& event : events)
        After(frames += framesPerEvent, event);
}

} // namespace platform

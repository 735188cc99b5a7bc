#include "client/services/ads/AdManager.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/common/BuildConfig.h"
#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/AnalyticsManager.h"
#include "client/services/TimeLimit.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "platform/ads/AdNetwork.h"

using namespace platform;

REGISTER_CLASS(AdManager);

// Its time limits end with it, so nothing of one show reaches the next.
struct AdManager::Show : Tracked {
    bool isVideo = false;
    Callback<> onSuccess;
    Callback<Failure> onFailure;
    bool isRewarded = false;
    bool isClosed = false;
};

namespace {

constexpr float kWaitForLateReward = 1;

void SetWatching(bool isWatching)
{
    if (isWatching)
        AudioManagerBehaviour::Suspend();
    else
        AudioManagerBehaviour::Resume();
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::WATCHING_AD, isWatching));
}

// Its owners get what videos pay without watching them.
bool HasAdPass()
{
    return GameServerManager::IsReady() && GameServerManager::GetGameStateApi()->Ads().IsAdPassPurchased();
}

void Report(AdAction action, AdType type, const std::string& placement)
{
    AnalyticsManager::CreateAdEvent(action, type, "ironsource", placement);
}

} // namespace

AdManager::AdManager() = default;
AdManager::~AdManager() = default;

Routine AdManager::ShowAd(Callback<> successCallback, std::string placementName, Callback<Failure> failedCallback)
{
    Log::Info("AdManager.ShowAd: " + placementName + ".");
    if (m_show)
        co_return failedCallback(Failure::AnotherIsShowing);
    if (HasAdPass())
        co_return successCallback();

    m_placementName = placementName;
    Log::Info(Format("Is Rewarded Video Available: {0}.", IsAdAvailable()));
    if (!IsAdAvailable())
        co_return failedCallback(Failure::NoVideo);

    auto show = std::make_unique<Show>();
    show->isVideo = true;
    show->onSuccess = successCallback;
    show->onFailure = failedCallback;
    BeginShow(std::move(show));
    Report(AdAction::Show, AdType::RewardedVideo, placementName);
    AdNetwork::Current().showRewardedVideo(placementName);
}

bool AdManager::IsAdAvailable() const
{
    return AdNetwork::Current().isRewardedVideoAvailable() || HasAdPass();
}

void AdManager::OnAdComplete(bool success)
{
    // Taken first, because a callback may start the next show.
    const std::unique_ptr<Show> show = std::move(m_show);
    if (!show)
        return;
    if (!show->isClosed)
        SetWatching(false);
    if (success)
        show->onSuccess();
    else
        show->onFailure(Failure::NotFinished);
}

bool AdManager::CanDisplayInterstitialAd() const
{
    const auto gamestate = GameServerManager::GetGameStateApi();
    const GameServer::AdFunctions ads = gamestate->Ads();
    if (!ads.AreInterstitialAdsEnabled() || ads.IsAdPassPurchased())
        return false;

    const int games = gamestate->Match().GamesPlayed() - StartOfSessionMatchCount;
    const double limit = games <= 0 ? ads.TimeBeforeInterstitialAds() : ads.TimeBetweenInterstitialAds();
    return Clock::RealTime() - m_lastInterstitialTime > limit || games > ads.GamesBetweenInterstitialAds();
}

void AdManager::ShowInterstitialAd(const std::string& placementName, Callback<> onComplete)
{
    if (m_show || !AdNetwork::Current().isInterstitialReady())
        return Report(AdAction::FailedShow, AdType::Interstitial, placementName);

    Report(AdAction::Show, AdType::Interstitial, placementName);
    auto show = std::make_unique<Show>();
    show->onSuccess = std::move(onComplete);
    BeginShow(std::move(show));
    AdNetwork::Current().showInterstitial(placementName);
    m_lastInterstitialTime = Clock::RealTime();
}

void AdManager::PreloadInterstitialAd()
{
    AdNetwork::Current().loadInterstitial();
}

void AdManager::OnAwake()
{
    EventManager::AddListener<GameEvents::BootCompleteEvent>(this, &AdManager::OnBootComplete);
}

void AdManager::OnPause(bool paused)
{
    AdNetwork::Current().onApplicationPause(paused);
}

void AdManager::OnBootComplete()
{
    if (!std::exchange(m_isListening, true))
        ListenToNetwork();

    AdNetwork& network = AdNetwork::Current();
    network.setConsent(true);
    network.setMetaData("do_not_sell", "false");
    network.setUserId(Analytics::GetUserId());
    network.init(BuildConfig::IsDevBuild() ? m_ironSourceAndroidIdDev : m_ironSourceAndroidIdProd);
    if (BuildConfig::IsDevBuild())
        network.validateIntegration();

    if (GameServerManager::IsReady())
        StartOfSessionMatchCount = GameServerManager::GetGameStateApi()->Match().GamesPlayed();
    m_lastInterstitialTime = Clock::RealTime();
    PreloadInterstitialAd();
}

void AdManager::ListenToNetwork()
{
    using AdInfo = AdNetwork::AdInfo;
    AdNetwork& network = AdNetwork::Current();
    network.onVideoClosed.Add(this, [this](const AdInfo&) { OnVideoClosed(); });
    network.onVideoRewarded.Add(this,
                                [this](const std::string& placement, const AdInfo&) { OnVideoRewarded(placement); });
    network.onInterstitialClicked.Add(
        this, [](const AdInfo& ad) { Report(AdAction::Clicked, AdType::Interstitial, ad.instanceId); });
    network.onInterstitialClosed.Add(this, [this](const AdInfo&) { OnInterstitialClosed(); });
    network.onImpressionDataReady.Add(
        this, [this](const AdImpression& data) { Analytics::VideoImpressionSuccess(m_placementName, &data); });
}

void AdManager::BeginShow(std::unique_ptr<Show> show)
{
    m_show = std::move(show);
    const auto giveUp = [this] { m_show->isVideo ? OnAdComplete(m_show->isRewarded) : OnInterstitialClosed(); };
    CallAfterWaiting(TimeLimit::kForPlayer, {m_show.get(), giveUp});
    SetWatching(true);
}

void AdManager::OnVideoRewarded(const std::string& placement)
{
    if (!m_show || !m_show->isVideo || placement != m_placementName)
        return;
    m_show->isRewarded = true;
    if (m_show->isClosed)
        OnAdComplete(true);
}

void AdManager::OnVideoClosed()
{
    if (!m_show || !m_show->isVideo)
        return;
    if (m_show->isRewarded)
        return OnAdComplete(true);

    m_show->isClosed = true;
    CallAfterWaiting(kWaitForLateReward, {m_show.get(), [this] { OnAdComplete(false); }});
    SetWatching(false);
}

void AdManager::OnInterstitialClosed()
{
    if (!m_show || m_show->isVideo)
        return;
    StartRoutine(FrameDelay_PreloadInterstitialAd());
    OnAdComplete(true);
}

Routine AdManager::FrameDelay_PreloadInterstitialAd()
{
    co_await NextFrame{};
    PreloadInterstitialAd();
}

#include "client/ui/store/videos/BoostVideoOfferButton.h"

#include "client/common/Localization.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/services/Analytics.h"
#include "client/services/ads/AdManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(BoostVideoOfferButton);
REGISTER_CLASS(BoostVideoPopupScreen);

using namespace GameServer;

namespace {

BossHuntFunctions Hunt()
{
    return gamestate()->BossHunt();
}

Routine ShowBoostTime(Ref<TimerText> timeLeft, Ref<ProgressSlider> bar)
{
    while (true) {
        const TimeSpan remaining = Hunt().GetRemainingVideoBoostTime();
        timeLeft->SetText(remaining > TimeSpan() ? Format("{0:00}:{1:00}:{2:00}", remaining.Hours(),
                                                          remaining.Minutes(), remaining.Seconds())
                                                 : Localization::Get("BOSS_VIDEO_BOOST_OFF"));
        const double most = std::max(1.0, Hunt().GetMaxVideoBoostDuration().TotalSeconds());
        bar->SetProgress(static_cast<float>(remaining.TotalSeconds() / most));
        co_await Seconds{1};
    }
}

std::string Filled(const std::string& term, const BossHunt::VideoData& boost)
{
    std::string text = Replace(Localization::Get(term), "[boost]", ToText(boost.BoostDamageAmount));
    text = Replace(text, "[min]", ToText(boost.TimePerVideo.Minutes()));
    return Replace(text, "[sec]", ToText(boost.TimePerVideo.Seconds()));
}

} // namespace

void BoostVideoOfferButton::OnFirstOpen()
{
    m_startPos = GetRectTransform()->AnchoredPosition();
}

void BoostVideoOfferButton::ShowOffer(bool show, const std::string& eventKey, const std::string&,
                                      OpsTuningType eventType)
{
    m_currentEventKey = eventKey;
    m_currentEventType = eventType;
    m_timer.Stop();
    m_slide.Kill();
    Owner()->SetActive(show && AdManager::Instance()->IsAdAvailable());
    if (!Owner()->IsActiveSelf())
        return;

    Analytics::RecordUIView("BoostVideoOffer_" + eventKey);
    const Ref<RectTransform> panel = GetRectTransform();
    panel->SetAnchoredPosition(m_startPos - Vector2{2 * panel->Size().x, 0});
    m_slide = Tweens::MoveAnchored(panel, m_startPos, 0.3f).With(Ease::OutBack, 1.2f).Delay(0.5f);
    m_timer = StartRoutine(ShowBoostTime(m_timeLeftText, m_remainingTimeProgressBar));
}

void BoostVideoOfferButton::OnClickVideoOffer()
{
    BoostVideoPopupScreen::Show(m_currentEventKey, m_currentEventType);
}

void BoostVideoPopupScreen::Show(const std::string& eventKey, OpsTuningType eventType)
{
    Open()->SetupScreen(eventKey, eventType);
}

void BoostVideoPopupScreen::SetupScreen(const std::string& eventKey, OpsTuningType eventType)
{
    m_hunt = OpScheduler().GetActiveEventMode(eventType);
    const BossHunt::VideoData boost = Hunt().GetVideoBoostData();
    m_boostTitleText->SetText(Localization::Get(boost.TitleText));
    m_boostDescriptionText->SetText(Localization::Get(boost.DescriptionText));
    m_boostButtonText->SetText(Filled(boost.WatchButtonText, boost));
    m_boostDetailsText->SetText(Filled(boost.DetailsText, boost));
    m_eventIcon->SetSpriteName(
        Localization::Get(Tuning::GetBossHuntVisualTuning(Hunt().GetVisualKey(eventKey, false))->eventBanner));
    RestartTimer();
}

void BoostVideoPopupScreen::RestartTimer()
{
    m_timer.Stop();
    m_timer = StartRoutine(ShowBoostTime(m_timeLeftText, m_remainingTimeProgressBar));
}

// A video pays only while the hunt runs and there is room for all the time that the button promises.
void BoostVideoPopupScreen::OnUpdateOnTop()
{
    if (!m_hunt.IsRunning(ServerTime::UtcNow()))
        return Close();
    const TimeSpan room = Hunt().GetMaxVideoBoostDuration() - Hunt().GetRemainingVideoBoostTime();
    m_watchButton->SetActive(Hunt().GetDurationPerVideo() <= room);
}

void BoostVideoPopupScreen::OnWatchVideo()
{
    RewardedVideo::Show("TimedBoostVideo", &OnAdCallback);
}

void BoostVideoPopupScreen::OnAdCallback()
{
    gamestate()->ExecuteCommand(CommandApi::AddVideoDamageBoostTime{.desiredAddTime = Hunt().GetDurationPerVideo()});
    RewardedVideo::ReportWatched();
    if (Instance() && Instance()->IsActiveAndEnabled())
        Instance()->RestartTimer();
}

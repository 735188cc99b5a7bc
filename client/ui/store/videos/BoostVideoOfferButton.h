#pragma once

#include "client/rules/core/OpsTuningType.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "engine/tween/Tween.h"

class DynamicImage;
class ProgressSlider;
class TimerText;

// Slides in on a boss hunt's screen, and shows how long the damage stays boosted.
class BoostVideoOfferButton : public GameMenuWidget {
public:
    // It stays away while no video is ready.
    void ShowOffer(bool show, const std::string& eventKey, const std::string& eventId, GameServer::OpsTuningType);
    void OnClickVideoOffer();

private:
    void OnFirstOpen() override;

    Ref<TimerText> m_timeLeftText;
    Ref<ProgressSlider> m_remainingTimeProgressBar;

    std::string m_currentEventKey;
    GameServer::OpsTuningType m_currentEventType = GameServer::OpsTuningType::Invalid;
    Vector2 m_startPos;
    Tween m_slide;
    RoutineHandle m_timer;

    BOOST_DESCRIBE_CLASS(BoostVideoOfferButton, (GameMenuWidget), (OnClickVideoOffer), (),
                         (m_timeLeftText, m_remainingTimeProgressBar))
};

// Explains the boost, and adds to its time for each video.
class BoostVideoPopupScreen : public GamePopup<BoostVideoPopupScreen> {
public:
    static void Show(const std::string& eventKey, GameServer::OpsTuningType eventType);
    void OnWatchVideo();

private:
    void OnUpdateOnTop() override;
    void SetupScreen(const std::string& eventKey, GameServer::OpsTuningType eventType);
    void RestartTimer();
    static void OnAdCallback();

    Ref<SceneObject> m_watchButton;
    Ref<Text> m_boostButtonText;
    Ref<Text> m_boostTitleText;
    Ref<Text> m_boostDetailsText;
    Ref<Text> m_boostDescriptionText;
    Ref<TimerText> m_timeLeftText;
    Ref<DynamicImage> m_eventIcon;
    Ref<ProgressSlider> m_remainingTimeProgressBar;
    GameServer::OpEventInfo m_hunt;
    RoutineHandle m_timer;

    BOOST_DESCRIBE_CLASS(BoostVideoPopupScreen, (GamePopup), (OnWatchVideo), (),
                         (m_watchButton, m_boostButtonText, m_boostTitleText, m_boostDetailsText,
                          m_boostDescriptionText, m_timeLeftText, m_eventIcon, m_remainingTimeProgressBar))
};

#pragma once

#include "client/rules/core/state/OpEventInfo.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class DynamicImageSlamPresentation;
class TimerText;

namespace engine {
class Particles;
}

// Announces a run of an event, once. Only a tap after the presentation closes it.
class EventUnlockedScreen : public GameMenu<EventUnlockedScreen>, public IHideBackButton {
public:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // Both answer whether it was due. The first takes the event that runs.
    static bool AttemptShowEventUnlockedScreen(const GameState&, bool forceUnlockedText);
    static bool AttemptShowEventUnlockedScreen(const GameState&, const GameServer::OpEventInfo&,
                                               bool forceUnlockedText);
    // `isUnlocked`: the player has not met this kind of event before.
    static void Show(const GameServer::OpEventInfo&, bool isUnlocked);

    void OnTapped();
    void OnBackPressed() override {}

private:
    void OnRefresh() override;

    void SetupScreen();
    Routine PresentWorld();
    Routine UpdateTimer();

    Ref<Text> m_headerTitle;
    Ref<TimerText> m_countdownTimerText;
    Ref<Transform> m_tapToContinueText;
    Ref<Transform> m_modeInfoPanel;
    Ref<Text> m_eventNameText;
    Ref<Text> m_fluffText;
    Ref<DynamicImageSlamPresentation> m_presentation;
    Ref<Particles> m_confetti;
    Ref<SceneObject> m_clanEventLogo;

    GameServer::OpEventInfo m_eventInfo;
    RoutineHandle m_presenting;
    RoutineHandle m_counting;
    bool m_isUnlocking = false;
    bool m_complete = false;

    BOOST_DESCRIBE_CLASS(EventUnlockedScreen, (GameMenu), (OnTapped), (),
                         (m_headerTitle, m_countdownTimerText, m_tapToContinueText, m_modeInfoPanel, m_eventNameText,
                          m_fluffText, m_presentation, m_confetti, m_clanEventLogo))
};

// Counts down to the next event.
class EventCountdownPopupScreen : public GamePopup<EventCountdownPopupScreen> {
public:
    // The title may be a term.
    static void Show(const std::string& titleText);

private:
    void OnOpen() override;
    void OnRefresh() override;

    void Restart();
    Routine UpdatePopup();

    Ref<Text> m_title;
    Ref<TimerText> m_description;

    RoutineHandle m_updateRoutine;

    BOOST_DESCRIBE_CLASS(EventCountdownPopupScreen, (GamePopup), (), (), (m_title, m_description))
};

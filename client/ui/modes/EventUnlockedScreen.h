#pragma once

#include "client/rules/core/state/OpEventInfo.h"
#include "client/ui/framework/Announcement.h"

class TimerText;

// Announces a run of an event, once.
class EventUnlockedScreen : public Announcement<EventUnlockedScreen> {
public:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // Both answer whether it was due. The first takes the event that runs.
    static bool AttemptShowEventUnlockedScreen(const GameState&, bool forceUnlockedText);
    static bool AttemptShowEventUnlockedScreen(const GameState&, const GameServer::OpEventInfo&,
                                               bool forceUnlockedText);
    // `isUnlocked`: the player has not met this kind of event before.
    static void Show(const GameServer::OpEventInfo&, bool isUnlocked);

private:
    void OnRefresh() override;
    void NoteSeen() override;

    void SetupScreen();
    Routine UpdateTimer();

    Ref<Text> m_headerTitle;
    Ref<TimerText> m_countdownTimerText;
    Ref<Text> m_eventNameText;
    Ref<Text> m_fluffText;
    Ref<SceneObject> m_clanEventLogo;

    GameServer::OpEventInfo m_eventInfo;
    RoutineHandle m_counting;
    bool m_isUnlocking = false;

    BOOST_DESCRIBE_CLASS(EventUnlockedScreen, (Announcement), (), (),
                         (m_headerTitle, m_countdownTimerText, m_eventNameText, m_fluffText, m_clanEventLogo))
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

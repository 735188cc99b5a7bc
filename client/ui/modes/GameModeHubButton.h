#pragma once

#include "client/ui/modes/EventEntry.h"
#include "engine/core/Component.h"

class DynamicImage;
class TimerText;

// The hub's tile of something that is running. The type Count stands for the game mode, and Invalid for the race.
class GameModeHubButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // It does not tick by itself.
    void Setup(const std::string& spriteName, TimeSpan timeLeft, DateTime startTime, const std::string& eventID,
               const std::string& eventKey, GameServer::OpsTuningType eventType);
    void OnClick();
    DateTime EventStartTime() const { return m_event.startTime; }

private:
    Ref<TimerText> m_timerText;
    Ref<DynamicImage> m_gameModeIcon;

    GameServer::OpEventInfo m_event;
    EventEntry::Lock m_lock;

    BOOST_DESCRIBE_CLASS(GameModeHubButton, (Component), (OnClick), (), (m_timerText, m_gameModeIcon))
};

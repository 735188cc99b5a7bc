#pragma once

#include "client/ui/framework/Announcement.h"

class TimerText;

// The game modes are open to the player.
class ModeUnlockedScreen : public Announcement<ModeUnlockedScreen> {
public:
    // Under which the rules note that it was seen.
    static constexpr auto modeKey = "GameMode";

    static void Show();
    // Answers whether it was due.
    static bool AttemptShowGameModeUnlockedScreen(const std::shared_ptr<GameServerManager::GameStateApi>&);

private:
    void NoteSeen() override;
    Routine CountDown();

    Ref<TimerText> m_countdownTimerText;
    RoutineHandle m_counting;

    BOOST_DESCRIBE_CLASS(ModeUnlockedScreen, (Announcement), (), (), (m_countdownTimerText))
};

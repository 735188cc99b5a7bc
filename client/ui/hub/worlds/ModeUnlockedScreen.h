#pragma once

#include "client/ui/framework/GameMenu.h"

class DynamicImageSlamPresentation;
class TimerText;

namespace engine {
class Particles;
}

// Announces that the game modes are open to the player. Only a tap after the presentation closes it.
class ModeUnlockedScreen : public GameMenu<ModeUnlockedScreen> {
public:
    // Under which the rules note that it was seen.
    static constexpr auto modeKey = "GameMode";

    static void Show();
    // Answers whether it was due.
    static bool AttemptShowGameModeUnlockedScreen(const std::shared_ptr<GameServerManager::GameStateApi>&);
    // Runs once. Ignored while the screen does not exist.
    static void SetOnCloseCallback(const Callback<>&);

    void OnTapped();
    void OnBackPressed() override {}

private:
    void OnRefresh() override;

    Routine Present();
    Routine CountDown();

    Ref<TimerText> m_countdownTimerText;
    Ref<Transform> m_tapToContinueText;
    Ref<Transform> m_modeInfoPanel;
    Ref<DynamicImageSlamPresentation> m_presentation;
    Ref<Particles> m_confetti;

    bool m_complete = false;
    Callback<> m_onCloseCallback;

    BOOST_DESCRIBE_CLASS(ModeUnlockedScreen, (GameMenu), (OnTapped), (),
                         (m_countdownTimerText, m_tapToContinueText, m_modeInfoPanel, m_presentation, m_confetti))
};

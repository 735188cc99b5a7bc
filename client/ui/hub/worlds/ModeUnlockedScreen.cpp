#include "client/ui/hub/worlds/ModeUnlockedScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/competition/GameEventFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/modes/GameModeTuning.h"
#include "engine/base/Finally.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

using namespace GameServer;

REGISTER_CLASS(ModeUnlockedScreen);

void ModeUnlockedScreen::Show()
{
    const Ref<ModeUnlockedScreen> screen = Open();
    if (!screen)
        return;
    HeaderPanelWidget::Instance()->ForceShowBackButton(false);
    screen->StopAllRoutines();
    screen->StartRoutine(screen->CountDown());
    screen->StartRoutine(screen->Present());
}

bool ModeUnlockedScreen::AttemptShowGameModeUnlockedScreen(
    const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    if (!gamestate->GameEvents().ShouldShowNewEventTypeDialog(modeKey) || !gamestate->GameModes().IsModeUnlocked())
        return false;
    Show();
    return true;
}

void ModeUnlockedScreen::SetOnCloseCallback(const Callback<>& callback)
{
    if (Instance())
        Instance()->m_onCloseCallback = callback;
}

void ModeUnlockedScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    HeaderPanelWidget::Instance()->ForceShowBackButton(false);
}

Routine ModeUnlockedScreen::Present()
{
    m_complete = false;
    // Also when another screen cuts it short: the tap is the only way out.
    const Finally end([&] { m_complete = true; });
    std::string key = gamestate()->GameModes().GetActiveGameMode().Key;
    if (key.empty())
        key = gamestate()->GameModes().GetFirstGameModeInScheduleOrder();

    m_presentation->SetSprite(Tuning::gameModes()->GetLargePictureName(key));
    m_modeInfoPanel->SetLocalScale({});
    m_tapToContinueText->SetLocalScale({});
    m_presentation->StartTweenPresentation(true);
    co_await Seconds{0.3f};
    Tuning::gameModes()->GetGameModeUnlockedStinger(key).Play();
    co_await Seconds{0.5f};
    m_confetti->Play();
    co_await Seconds{1};
    co_await Tweens::Scale(m_modeInfoPanel, 1, 0.3f);
    co_await Tweens::Scale(m_tapToContinueText, 1, 0.3f).With(Ease::OutBack);
}

Routine ModeUnlockedScreen::CountDown()
{
    while (true) {
        const auto [key, time] = gamestate()->GameModes().GetCurrentGameModeTimeLeft();
        const char* term = key.empty() ? "EVENT_STARTS_IN_TEXT" : "EVENT_ENDS_IN_TEXT";
        if (time < TimeSpan())
            m_countdownTimerText->SetText(Localization::Get("EVENT_COMING_SOON_TEXT"));
        else
            m_countdownTimerText->SetTime(time, {.formatStringForFinalResult = Localization::Get(term)});
        co_await Seconds{1};
    }
}

void ModeUnlockedScreen::OnTapped()
{
    if (!m_complete)
        return;
    gamestate()->ExecuteCommand(CommandApi::ViewedBossHuntEventUnlocked{.eventKey = modeKey});
    const Callback<> onClose = std::exchange(m_onCloseCallback, {});
    Close();
    onClose();
}

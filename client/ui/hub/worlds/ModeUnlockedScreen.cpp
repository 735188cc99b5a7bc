#include "client/ui/hub/worlds/ModeUnlockedScreen.h"

#include "client/common/Localization.h"
#include "client/rules/competition/GameEventFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/modes/GameModeTuning.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(ModeUnlockedScreen);

void ModeUnlockedScreen::Show()
{
    const Ref<ModeUnlockedScreen> screen = Open();
    if (!screen)
        return;
    screen->m_counting.Stop();
    screen->m_counting = screen->StartRoutine(screen->CountDown());

    std::string key = gamestate()->GameModes().GetActiveGameMode().Key;
    if (key.empty())
        key = gamestate()->GameModes().GetFirstGameModeInScheduleOrder();
    screen->m_presentation->SetSprite(Tuning::gameModes()->GetLargePictureName(key));
    screen->Present(Tuning::gameModes()->GetGameModeUnlockedStinger(key));
}

bool ModeUnlockedScreen::AttemptShowGameModeUnlockedScreen(
    const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    if (!gamestate->GameEvents().ShouldShowNewEventTypeDialog(modeKey) || !gamestate->GameModes().IsModeUnlocked())
        return false;
    Show();
    return true;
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

void ModeUnlockedScreen::NoteSeen()
{
    gamestate()->ExecuteCommand(CommandApi::ViewedBossHuntEventUnlocked{.eventKey = modeKey});
}

#include "client/ui/hub/worlds/ModeSelectButtons.h"

#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/GameStateApi.h"
#include "client/ui/hub/ActiveEvent.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(ModeSelectButtonVersus);
REGISTER_CLASS(ModeSelectButtonEvent);
REGISTER_CLASS(ModeSelectButtonGameMode);

void ModeSelectButtonBase::UpdateButtonState()
{
    const ModeState previous = std::exchange(currentModeState, ReadState());
    m_shouldShow = currentModeState == ModeState::Active && previous != ModeState::Active;
}

ModeSelectButtonBase::ModeState ModeSelectButtonVersus::ReadState()
{
    if (ActiveEvent::Unlocked().modeType == OpsTuningType::BatTournament)
        m_isBatBlitz = true;
    return ModeState::Active;
}

ModeSelectButtonBase::ModeState ModeSelectButtonEvent::ReadState()
{
    const OpEventInfo event = ActiveEvent::Unlocked();
    if (!event.IsValid())
        return ModeState::Locked;
    return event.IsRunning(ServerTime::UtcNow()) ? ModeState::Active : ModeState::InActive;
}

ModeSelectButtonBase::ModeState ModeSelectButtonGameMode::ReadState()
{
    const GameModeFunctions modes = gamestate()->GameModes();
    if (!modes.IsModeUnlocked())
        return ModeState::Locked;
    return modes.IsModeActive() ? ModeState::Active : ModeState::InActive;
}

#include "client/ui/modes/GameModeHubButton.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "client/ui/modes/GameModeScreen.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(GameModeHubButton);

using GameServer::OpsTuningType;

void GameModeHubButton::Setup(const std::string& spriteName, TimeSpan timeLeft, DateTime startTime,
                              const std::string& eventID, const std::string& eventKey, OpsTuningType eventType)
{
    Owner()->SetActive(true);
    m_event = {.modeKey = eventKey, .modeId = eventID, .modeType = eventType, .startTime = startTime};
    m_lock = EventEntry::LockOf(m_event);
    if (m_gameModeIcon->spriteName() != spriteName)
        m_gameModeIcon->SetSpriteName(spriteName);
    m_timerText->SetTime(timeLeft);
}

void GameModeHubButton::OnClick()
{
    if (m_event.IsValid()) {
        EventEntry::PlayEnterSound(m_event);
        // The other events explain themselves to those who may not enter yet.
        const bool isClosed = m_lock.isLocked && (m_event.modeType == OpsTuningType::SeasonTournament ||
                                                  m_event.modeType == OpsTuningType::ClanBossHunt);
        return isClosed ? GenericPopupScreen::Show("MODE_LOCKED_TITLE_TEXT", m_lock.Text(), false, false)
                        : EventEntry::Open(m_event);
    }
    Tuning::menuAudio()->buttonEntermatchGeneric.Play();
    if (m_event.modeType == OpsTuningType::Count)
        return GameModeScreen::Show(GameModeScreen::GameModeScreenTab::None);
    ModeSelectScreen::Show();
    if (!RosterScreen::CheckSalaryCap(gamestate()))
        WorldSelectScreen::Show();
}

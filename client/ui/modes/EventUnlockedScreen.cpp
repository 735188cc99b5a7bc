#include "client/ui/modes/EventUnlockedScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/competition/GameEventFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/modes/BatTournamentTuning.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/EliminationTournamentTuning.h"
#include "client/ui/modes/EventEntry.h"
#include "client/ui/modes/SeasonTournamentTuning.h"
#include "client/ui/modes/Tournaments.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(EventUnlockedScreen);
REGISTER_CLASS(EventCountdownPopupScreen);

using namespace GameServer;

namespace {

// All but the sound are terms.
struct Billing {
    std::string banner;
    std::string name;
    std::string fluff;
    FMODRandomProgrammerEventWrapper sound;
};

Billing BillingOf(const OpEventInfo& event)
{
    const auto player = gamestate();
    const auto& sounds = Tuning::menuAudio()->gamemodeunlock;
    const std::string& key = event.modeKey;
    switch (event.modeType) {
    case OpsTuningType::EliminationTournament: {
        const auto& visual =
            Tuning::eliminationTournament()->GetVisual(player->EliminationTournament().GetVisualKey(key));
        return {visual.DisplayData.EventBanner, "EVENT_BILLING_ELIMINATION", "OP_TEXT_GENERIC",
                sounds.eliminatorUnlocksting};
    }
    case OpsTuningType::BatTournament: {
        const auto& visual = Tuning::batTournament()->GetVisual(player->BatTournament().GetVisualKey(key));
        return {visual.eventBanner, "EVENT_BILLING_BAT_TOURNAMENT", "BAT_TOURNAMENT_TEXT", sounds.batblitzBegin};
    }
    case OpsTuningType::BossHunt:
    case OpsTuningType::ClanBossHunt: {
        const bool isClubEvent = event.modeType == OpsTuningType::ClanBossHunt;
        const auto visual = Tuning::GetBossHuntVisualTuning(player->BossHunt().GetVisualKey(key, isClubEvent));
        return {visual->eventBanner, visual->eventThemeLocId, visual->eventFluffLocId,
                visual->FrontEndDisplayData.EventUnlockedSoundEvent};
    }
    case OpsTuningType::SeasonTournament: {
        const auto visual = Tuning::GetSeasonTournamentVisualTuning(player->SeasonTournament().GetVisualKey(key));
        return {visual->eventBanner, visual->eventThemeLocId, visual->eventFluffLocId,
                visual->EventSoundEvents.EventUnlocked};
    }
    default:
        return {"Art/MODE_PENNANT_RACE", "MODE_UNLOCKED_NAME", "OP_TEXT_GENERIC", sounds.pennantraceUnlocked};
    }
}

} // namespace

bool EventUnlockedScreen::AttemptShowEventUnlockedScreen(const GameState& gamestate, bool forceUnlockedText)
{
    return AttemptShowEventUnlockedScreen(gamestate, ActiveEvent::Any(), forceUnlockedText);
}

bool EventUnlockedScreen::AttemptShowEventUnlockedScreen(const GameState& gamestate, const OpEventInfo& eventInfo,
                                                         bool forceUnlockedText)
{
    const GameEventFunctions events = gamestate->GameEvents();
    // Whoever may join a club hears of its events, but not a team that is too young for clubs.
    if (eventInfo.modeType == OpsTuningType::ClanBossHunt && !gamestate->Clubs().IsUnlocked())
        return false;
    if (!eventInfo.IsValid() || EventEntry::LockOf(eventInfo.modeType).isLocked ||
        EventEntry::HasMissedQualification(eventInfo) || !events.ShouldShowNewActiveEventDialog(eventInfo.modeId))
        return false;
    Show(eventInfo, forceUnlockedText || events.ShouldShowNewEventTypeDialog(eventInfo.modeKey));
    return true;
}

void EventUnlockedScreen::Show(const OpEventInfo& eventInfo, bool isUnlocked)
{
    const Ref<EventUnlockedScreen> screen = Open();
    if (!screen)
        return;
    screen->m_eventInfo = eventInfo;
    screen->m_isUnlocking = isUnlocked;
    screen->SetupScreen();
}

void EventUnlockedScreen::OnRefresh()
{
    Announcement::OnRefresh();
    SetupScreen();
}

void EventUnlockedScreen::SetupScreen()
{
    m_headerTitle->SetText(Localization::Get(m_isUnlocking ? "NEW_GAME_MODE_UNLOCKED_TEXT" : "NEW_EVENT_STARTED_TEXT"));
    m_clanEventLogo->SetActive(m_eventInfo.modeType == OpsTuningType::ClanBossHunt);
    m_counting.Stop();
    m_counting = StartRoutine(UpdateTimer());

    const Billing billing = BillingOf(m_eventInfo);
    m_presentation->SetSprite(Localization::Get(billing.banner));
    m_eventNameText->SetText(Translations::Text(billing.name));
    m_fluffText->SetText(Translations::Text(billing.fluff));
    Present(billing.sound);
}

Routine EventUnlockedScreen::UpdateTimer()
{
    while (true) {
        const TimeSpan toStart = OpScheduler::GetEventTimeLeftToStart(m_eventInfo);
        const bool isAhead = toStart > TimeSpan();
        const TimeSpan left = isAhead ? toStart : OpScheduler::GetEventTimeLeft(m_eventInfo);
        const std::string label = Localization::Get(isAhead ? "EVENT_STARTS_IN" : "EVENT_ENDS_IN");
        if (left > TimeSpan())
            m_countdownTimerText->SetTime(left, {.formatStringForFinalResult = label});
        else
            m_countdownTimerText->SetText("<color=#ffffff>MORE EVENTS COMING SOON!");
        co_await Seconds{1};
    }
}

void EventUnlockedScreen::NoteSeen()
{
    gamestate()->ExecuteCommand(CommandApi::ViewedBossHuntEventUnlocked{.eventKey = m_eventInfo.modeKey});
    gamestate()->ExecuteCommand(CommandApi::ViewedNewActiveEventDialog{.eventId = m_eventInfo.modeId});
}

void EventCountdownPopupScreen::Show(const std::string& titleText)
{
    Open()->m_title->SetText(Translations::Find(titleText).value_or(titleText));
}

void EventCountdownPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    Restart();
}

void EventCountdownPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Restart();
}

void EventCountdownPopupScreen::Restart()
{
    m_updateRoutine.Stop();
    m_updateRoutine = StartRoutine(UpdatePopup());
}

Routine EventCountdownPopupScreen::UpdatePopup()
{
    co_await Tournaments::CountDown(m_description, EventEntry::Upcoming().startTime,
                                    Localization::Get("EVENT_STARTS_IN_POPUP_TEXT"));
    m_description->SetText(Localization::Get("EVENT_COMING_SOON_TEXT"));
}

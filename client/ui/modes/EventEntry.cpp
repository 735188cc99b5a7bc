#include "client/ui/modes/EventEntry.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/battournament/BatTournamentPopupScreen.h"
#include "client/ui/modes/boss/BossHuntEntry.h"
#include "client/ui/modes/boss/ClanBossHuntScreen.h"
#include "client/ui/modes/elimination/EliminationTournamentScreen.h"
#include "client/ui/modes/season/SeasonTournamentEntryScreens.h"
#include "client/ui/modes/season/SeasonTournamentScreen.h"
#include "engine/base/Strings.h"
#include "engine/localisation/Translations.h"

using namespace GameServer;

namespace {

// Who has missed a qualifier, and has seen how it ended, may enter again while another one runs.
bool HasEnteredSeason(const OpEventInfo& event)
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    if (!season.IsUserEntered(event.modeId))
        return false;
    const DateTime now = ServerTime::UtcNow();
    if (!season.IsTournamentComplete(now) || season.ShouldFinalizeRound(now))
        return true;
    const SeasonTournamentFunctions::Preview preview(season, now, event.modeKey, season.GetDifficulty());
    return season.GetActiveRoundType(now) != SeasonTournamentFunctions::RoundFormat::Qualifier;
}

bool HasEnteredHunt(const OpEventInfo& event, bool isClubEvent)
{
    const BossHuntFunctions hunt = gamestate()->BossHunt();
    if (hunt.GetSelectedDifficulty(event.modeId, isClubEvent).empty())
        return false;
    return !isClubEvent || ClubHunt::IsWithOriginalClub();
}

template<class Front, class Rules>
void OpenFrontOrRules(const OpEventInfo& event, bool hasEntered)
{
    if (hasEntered)
        Front::Show(event.modeKey, event.modeId, event.modeType);
    else
        Rules::Show(event.modeKey, event.modeId, event.modeType, true);
}

} // namespace

std::string EventEntry::Lock::Text() const
{
    const std::string text = Translations::Text(textId);
    return token.empty() ? text : WithCount(text, token, count);
}

OpEventInfo EventEntry::Upcoming()
{
    return OpScheduler().GetNextUpcomingEventMode(OpsTuningType::Invalid);
}

bool EventEntry::IsPlayable(const OpEventInfo& event)
{
    return event.IsValid() && event.modeType != OpsTuningType::BatTournament &&
           OpScheduler::GetEventTimeLeft(event) > TimeSpan();
}

bool EventEntry::HasMissedQualification(const OpEventInfo& event)
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    if (event.modeType != OpsTuningType::SeasonTournament || season.IsUserEntered(event.modeId))
        return false;
    const DateTime now = ServerTime::UtcNow();
    const SeasonTournamentFunctions::Preview preview(season, now, event.modeKey, "Rookie");
    const auto round = season.GetActiveRoundType(now);
    return round != SeasonTournamentFunctions::RoundFormat::Qualifier && !season.IsEligibleForRound(round);
}

EventEntry::Lock EventEntry::LockOf(OpsTuningType type)
{
    const auto [unlocked, textId, token, count] = gamestate()->OpSchedule().IsUnlocked(type);
    return {!unlocked, textId, token, count};
}

EventEntry::Lock EventEntry::LockOf(const OpEventInfo& event)
{
    const Lock lock = LockOf(event.modeType);
    if (!lock.isLocked && HasMissedQualification(event))
        return {true, "DID_NOT_QUALIFY_TEXT", lock.token, lock.count};
    if (event.modeType == OpsTuningType::ClanBossHunt && !ClubStateData::IsCurrentPlayerInClub())
        return {true, "CLUBS_DESCRIPTION_TEXT", lock.token, lock.count};
    return lock;
}

std::string EventEntry::WithCount(std::string text, std::string_view token, int count)
{
    const size_t ending = text.find("[s]");
    const bool isLowerCase = ending != text.npos && ending > 0 && text[ending - 1] >= 'a';
    return Replace(Replace(text, token, std::to_string(count)), "[s]", count == 1 ? "" : isLowerCase ? "s" : "S");
}

void EventEntry::PlayEnterSound(const OpEventInfo& event)
{
    if (event.modeType != OpsTuningType::BossHunt && event.modeType != OpsTuningType::ClanBossHunt) {
        Tuning::menuAudio()->buttonEventTileGeneric.Play();
        return;
    }
    const std::string visualKey = gamestate()->BossHunt().GetVisualKey(event.modeKey, false);
    Tuning::GetBossHuntVisualTuning(visualKey)->FrontEndDisplayData.EnterEventSoundEvent.Play();
}

void EventEntry::Open(const OpEventInfo& event)
{
    switch (event.modeType) {
    case OpsTuningType::EliminationTournament:
        return EliminationTournamentScreen::Show(event.modeKey, event.modeId, event.modeType);
    case OpsTuningType::BatTournament:
        return BatTournamentPopupScreen::Show(event.modeKey, event.modeId, event.modeType);
    case OpsTuningType::SeasonTournament:
        return OpenFrontOrRules<SeasonTournamentScreen, SeasonTournamentRulesPopupScreen>(event,
                                                                                          HasEnteredSeason(event));
    case OpsTuningType::BossHunt:
        return OpenFrontOrRules<BossHuntScreen, BossHuntRulesPopupScreen>(event, HasEnteredHunt(event, false));
    case OpsTuningType::ClanBossHunt:
        return OpenFrontOrRules<ClanBossHuntScreen, ClanBossHuntRulesPopupScreen>(event, HasEnteredHunt(event, true));
    default:
        return;
    }
}

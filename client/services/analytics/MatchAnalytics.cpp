/*
 * Collects the events of a match while it is played and turns them into records only afterwards.
 * The listeners just store what they hear, in order; ProcessEvents then replays the list, where a
 * new at-bat closes the one before it and outcomes and batter stats fill in the current one. The
 * list is not cleared by this, so ProcessEvents should run once for each collector.
 */
#include "client/services/analytics/MatchAnalytics.h"

#include "client/rules/economy/CardFunctions.h"
#include "client/services/analytics/AnalyticsEventExtensions.h"
#include "client/services/analytics/Reports.h"
#include "engine/base/Rounding.h"

using AnalyticsEventExtensions::ToAnalyticsString;

MatchAnalytics::MatchAnalytics()
    : m_listeners{EventManager::AddListener(this, &MatchAnalytics::OnEvent<StartMatch>),
                  EventManager::AddListener(this, &MatchAnalytics::OnEvent<StartAtBat>),
                  EventManager::AddListener(this, &MatchAnalytics::OnEvent<HitOutcomeEvent>),
                  EventManager::AddListener(this, &MatchAnalytics::OnEvent<BatterStatEvent>)}
{}

MatchAnalytics::~MatchAnalytics()
{
    // The listeners point to this object, so they must be gone before it is.
    for (const EventManager::EventListenerHandle& listener : m_listeners)
        listener.Remove();
}

template<class MatchEvent>
void MatchAnalytics::OnEvent(const MatchEvent& event)
{
    m_matchEvents.emplace_back(event);
}

void MatchAnalytics::ProcessEvents(std::string_view matchId)
{
    m_battingResultParams = {};
    for (const auto& event : m_matchEvents) {
        if (const auto* atBat = std::get_if<StartAtBat>(&event)) {
            // Closes the previous at-bat before its parameters are replaced. At the first one
            // there is no outcome yet, and nothing is sent.
            RecordEvent();
            BeginAtBat(*atBat, matchId);
        } else if (const auto* outcome = std::get_if<HitOutcomeEvent>(&event)) {
            // A later outcome in the same at-bat replaces this one.
            m_battingResult = outcome->ScoreType;
            m_battingResultParams.Set("wall_index", ToText(outcome->DoorIndex));
        } else if (const auto* stat = std::get_if<BatterStatEvent>(&event)) {
            if (stat->Stat == GameServer::BatterStatKey::RBI)
                m_runsScored += stat->Value;
        }
    }
    // No further at-bat follows to close the last one.
    RecordEvent();
}

void MatchAnalytics::BeginAtBat(const StartAtBat& atBat, std::string_view matchId)
{
    // An at-bat without an outcome has left its own.
    m_battingResultParams = {};
    if (atBat.BatterId.empty())
        return;

    const std::string batterLevel = ToText(Reports::Gamestate().Cards().GetCardLevel(atBat.BatterId));
    // Drops the fraction, so a width of 2.7 is reported as 2.
    const auto wholeWidth = [](const DoorState& door) { return RoundTowardZero(door.width); };
    m_battingResultParams = Json::Object{
        {"wall_layout", ToAnalyticsString(atBat.DoorStates, "-", &DoorState::scoreType)},
        {"wall_widths", ToAnalyticsString(atBat.DoorStates, "-", wholeWidth)},
        {"card_at_bat", atBat.BatterId},
        {"card_at_bat_level", batterLevel},
        {"card_pitching", atBat.PitcherId},
        {"card_pitching_level", ToText(atBat.PitcherLevel)},
        // Despite its name.
        {"pitcher_level", batterLevel},
        {"pitch_name", atBat.PitchName},
        {"attribution_mission", matchId},
    };
}

void MatchAnalytics::RecordEvent()
{
    if (!m_battingResult)
        return;
    // Set only now, because runs can still be added until the at-bat closes.
    m_battingResultParams.Set("runs_scored", m_runsScored);
    Reports::Record("battingResult", ToText(*m_battingResult), m_battingResultParams.Members());
    m_battingResult.reset();
    m_runsScored = 0;
    m_battingResultParams = {};
}

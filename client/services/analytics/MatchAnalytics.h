#pragma once

#include "client/Prelude.h"
#include "client/match/engine/MatchEvents.h"
#include "engine/data/Json.h"

#include <variant>

// Listens to a match for as long as it lives, and in the end makes one record of each at-bat that had an outcome.
class MatchAnalytics : public Tracked {
public:
    MatchAnalytics();
    ~MatchAnalytics();

    void ProcessEvents(std::string_view matchId);

private:
    using StartMatch = GameEvents::Match::StartMatch;
    using StartAtBat = GameEvents::Match::StartAtBat;
    using HitOutcomeEvent = GameEvents::Match::HitOutcomeEvent;
    using BatterStatEvent = GameEvents::Match::BatterStatEvent;

    template<class MatchEvent>
    void OnEvent(const MatchEvent&);
    void BeginAtBat(const StartAtBat&, std::string_view matchId);
    void RecordEvent();

    std::vector<EventManager::EventListenerHandle> m_listeners;
    std::vector<std::variant<StartMatch, StartAtBat, HitOutcomeEvent, BatterStatEvent>> m_matchEvents;

    int m_runsScored = 0;
    std::optional<ScoreTypes> m_battingResult;
    Json m_battingResultParams;
};

#pragma once

#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/rules/competition/OpScheduler.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

// Joins the next season and asks for a match of it, which costs 50 coins where others cost energy.
inline GameServer::OpEventInfo SearchInSeason(GameStage& game)
{
    using namespace GameServer;
    const OpEventInfo event = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::SeasonTournament);
    game.Wait(OpScheduler::GetEventTimeLeftToStart(event) + TimeSpan::FromHours(1));
    RulesStage::Do("CreateSeasonTournament", event.modeKey, "Rookie");
    MatchmakingScreen::Show(1, OpsTuningType::SeasonTournament, false);
    return event;
}

#pragma once

#include "client/match/engine/PostMatchData.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/modes/EventEntry.h"
#include "client/ui/modes/elimination/EliminationTournamentMatchResultsScreen.h"
#include "client/ui/modes/season/SeasonTournamentScreen.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

// Short cuts through the two tournaments, for a player who has events unlocked.
namespace TournamentSteps {

// Until an hour into the next event of that kind, whose announcement counts as seen.
inline GameServer::OpEventInfo WaitForEvent(GameStage& game, GameServer::OpsTuningType kind)
{
    const GameServer::OpEventInfo event = GameServer::OpScheduler().GetNextUpcomingEventMode(kind);
    game.Wait(GameServer::OpScheduler::GetEventTimeLeftToStart(event) + TimeSpan::FromHours(1));
    RulesStage::Do("ViewedNewActiveEventDialog", event.modeId);
    // The matches to come unlock the game modes.
    RulesStage::Do("ViewedBossHuntEventUnlocked", "GameMode");
    return event;
}

inline void EnterCup(GameStage& game)
{
    const GameServer::OpEventInfo event = WaitForEvent(game, GameServer::OpsTuningType::EliminationTournament);
    RulesStage::Do("EnterEliminationTournament", "Rookie");
    EventEntry::Open(event);
}

// Starts the ladder's next match, and ends it with that score before its field has loaded.
inline void PlayRung(GameStage& game, int score, int opponentScore)
{
    game.Tap("PLAY");
    game.Frame(2);
    PostMatchData& match = GameManager::Instance()->postMatchData->Reset();
    match.playersMatchStats[0].score = score;
    match.playersMatchStats[1].score = opponentScore;
    EliminationTournamentMatchResultsScreen::Show();
}

// Without matches, and without telling the screen.
inline void WinRungs(int count)
{
    for (int rung = 0; rung < count; ++rung)
        RulesStage::Do("PlayCurrentEliminationTournament", true);
    GameServerManager::Save("Test");
}

inline void EnterSeason(GameStage& game)
{
    const GameServer::OpEventInfo event = WaitForEvent(game, GameServer::OpsTuningType::SeasonTournament);
    RulesStage::Do("CreateSeasonTournament", event.modeKey, "Rookie");
    EventEntry::Open(event);
}

// On the season's screen.
inline void PlaySeasonMatches(GameStage& game, int wins, int losses = 0)
{
    for (int match = 0; match < wins + losses; ++match) {
        const Ref<SeasonTournamentScreen> screen = SeasonTournamentScreen::Instance();
        match < wins ? screen->DebugWinMatchQuick() : screen->DebugLoseMatchQuick();
        game.Run(0.5);
    }
}

inline void EndRound(GameStage& game)
{
    const DateTime end = GameStage::State()->SeasonTournament().GetEndTimeForActiveRound();
    game.Wait(end - GameServer::ServerTime::UtcNow() + TimeSpan::FromMinutes(10));
}

} // namespace TournamentSteps

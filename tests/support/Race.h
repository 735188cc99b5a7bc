#pragma once

#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/session/QSDKLocalCache.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/Tournaments.h"

// Short cuts through the big swing race, for a player who has it unlocked.
namespace RaceSteps {

inline GameServer::MetagameFunctions Race()
{
    return GameStage::State()->Metagame();
}

// Until the next race is announced. Answers the time that is still to wait then.
inline TimeSpan WaitForPreview(GameStage& game)
{
    RulesStage::Do("ViewedBossHuntEventUnlocked", "GameMode");
    while (Race().GetMetagamePreview().first.empty())
        game.Wait(TimeSpan::FromHours(6));
    return Race().GetMetagamePreview().second;
}

// Wins that many matches of the race that runs, and fetches its board.
inline void Win(GameStage& game, int matches)
{
    for (int match = 0; match < matches; ++match)
        RulesStage::WinMatch();
    RulesStage::Do("ViewedBossHuntEventUnlocked", "GameMode");
    GameServerManager::Save("Test");
    QSDKLocalCache::ForceUpdate<GameServer::MetagameLeaderboardStateData>(true);
    game.Run(1);
}

} // namespace RaceSteps

#include "client/match/presentation/tutorial/Tutorial.h"

#include "client/rules/competition/MatchFunctions.h"
#include "client/session/GameStateApi.h"

int Tutorial::GetMatchCount()
{
    return GameServerManager::IsReady() ? GameServerManager::GetGameStateApi()->Match().AllMatchesPlayed() : 0;
}

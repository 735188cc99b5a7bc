#include "client/session/GameServerManager.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(GameServerManager);

void GameServerManager::LoadTuning()
{
    NotYetBuilt("GameServerManager.LoadTuning");
}

void GameServerManager::InitGameServer()
{
    NotYetBuilt("GameServerManager.InitGameServer");
}

void GameServerManager::LoadGameState(bool, bool)
{
    NotYetBuilt("GameServerManager.LoadGameState");
}

std::shared_ptr<const GameServer::TuningData> GameServerManager::Tuning()
{
    return Instance()->m_tuning;
}

void GameServerManager::SetInMatchState(bool isInMatch)
{
    Instance()->m_inMatch = isInMatch;
    Plugin::NimbusBulkCommandQueue_SetNetworkPaused(isInMatch);
}

void GameServerManager::OnAwake() {}

void GameServerManager::OnFocus(bool) {}

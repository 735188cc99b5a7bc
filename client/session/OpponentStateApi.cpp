#include "client/session/OpponentStateApi.h"

#include "client/session/GameStateApi.h"

using OpponentView = GameServerManager::OpponentStateApi;

GameServer::Section<GameServer::OpponentStateData> OpponentView::GetGameStateData() const
{
    return m_gamestate ? m_gamestate : Instance()->m_opGs;
}

FOR_EACH_SHARED_FACADE(DEFINE_INTERFACE_GETTER, OpponentView)

std::shared_ptr<GameServerManager::I_GameStateApi> StateOfSide(int playerIndex)
{
    if (playerIndex == 0)
        return gamestate();
    return GameServerManager::GetOpponentStateApi();
}

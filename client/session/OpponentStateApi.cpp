#include "client/session/OpponentStateApi.h"

#include "client/session/GameStateApi.h"

using OpponentView = GameServerManager::OpponentStateApi;

GameServer::Section<GameServer::OpponentStateData> OpponentView::GetGameStateData() const
{
    return m_gamestate ? m_gamestate : Instance()->m_opGs;
}

// The player's view goes by that name in its own file, which may be compiled together with this one.
#define View OpponentView
FOR_EACH_SHARED_FACADE(DEFINE_INTERFACE_GETTER)
#undef View

std::shared_ptr<GameServerManager::I_GameStateApi> StateOfSide(int playerIndex)
{
    if (playerIndex == 0)
        return gamestate();
    return GameServerManager::GetOpponentStateApi();
}

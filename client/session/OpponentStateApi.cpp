#include "client/session/OpponentStateApi.h"

using View = GameServerManager::OpponentStateApi;

GameServer::Section<GameServer::OpponentStateData> View::GetGameStateData() const
{
    return m_gamestate ? m_gamestate : Instance()->m_opGs;
}

FOR_EACH_SHARED_FACADE(DEFINE_INTERFACE_GETTER)

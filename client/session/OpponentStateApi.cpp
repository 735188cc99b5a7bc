#include "client/session/OpponentStateApi.h"

using OpponentView = GameServerManager::OpponentStateApi;

GameServer::Section<GameServer::OpponentStateData> OpponentView::GetGameStateData() const
{
    return m_gamestate ? m_gamestate : Instance()->m_opGs;
}

DEFINE_INTERFACE_GETTER(OpponentView, Cards, ICardFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, Trophies, ITrophyFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, User, IUserFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, Match, IMatchFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, Bats, IBatFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, Social, ISocialFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, Clubs, IClubFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, SeasonPass, ISeasonPassFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, Cosmetics, ICosmeticsFunctions)
DEFINE_INTERFACE_GETTER(OpponentView, Equipment, IEquipmentFunctions)

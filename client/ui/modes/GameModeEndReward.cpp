#include "client/ui/modes/GameModeEndReward.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(GameModeEndReward);

void GameModeEndReward::Setup(GameServer::CurrencyType, int)
{
    NotYetBuilt("GameModeEndReward.Setup");
}

void GameModeEndReward::Setup(const std::string&)
{
    NotYetBuilt("GameModeEndReward.Setup");
}

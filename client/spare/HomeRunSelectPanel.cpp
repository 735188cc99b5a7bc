#include "client/spare/HomeRunSelectPanel.h"

#include "client/rules/core/commands/CosmeticsCommands.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(HomeRunSelectPanel);

void HomeRunSelectPanel::Setup()
{
    CosmeticSelectPanel::Setup();
    gamestate()->ExecuteCommand(GameServer::CommandApi::CosmeticsCommands::SetViewedHomeRun{});
}

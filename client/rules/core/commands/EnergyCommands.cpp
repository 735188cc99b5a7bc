#include "client/rules/core/commands/EnergyCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::EnergyCommands {

REGISTER_COMMAND(CheckForEnergyRefill);
REGISTER_COMMAND(UpdateEnergyData);
REGISTER_COMMAND(Debug_RemoveEnergy);

DEFINE_COMMAND(PurchaseEnergyConversion, "Command_PurchaseEnergyConversion");
DEFINE_COMMAND(Debug_GrantMaxEnergy, "Command_DEBUG_GrantMaxEnergy");

} // namespace GameServer::CommandApi::EnergyCommands

#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/core/commands/Purchase.h"

namespace GameServer::CommandApi::EnergyCommands {

struct CheckForEnergyRefill : PlainCommand<"Command_CheckForEnergyRefill"> {};
struct UpdateEnergyData : PlainCommand<"Command_UpdateEnergyData"> {};

struct PurchaseEnergyConversion : BaseCommand {
    using Result = Purchase;

    Result Execute() const;
};

struct Debug_GrantMaxEnergy : BaseCommand {
    std::optional<GrantedRewards> Execute() const;
};

struct Debug_RemoveEnergy : PlainCommand<"Command_DEBUG_RemoveEnergy"> {};

} // namespace GameServer::CommandApi::EnergyCommands

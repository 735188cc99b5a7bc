/*
 * Declares the commands that choose active cosmetics, mark them as viewed or grant them for
 * debugging; none returns a result.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::CosmeticsCommands {

// Both fields are strings, so set them by name: swapped values would compile unnoticed.
struct SetActiveCosmetic : BaseCommand {
    std::string cosmeticId;
    std::string cosmetictype;

    void Execute() const;
};

struct SetActiveCosmeticIndex : BaseCommand {
    std::string cosmeticId;
    std::string cosmetictype;
    int index = 0;

    void Execute() const;
};

struct SetActiveHomeRun : BaseCommand {
    std::string homeRun;

    void Execute() const;
};

struct SetViewedCosmetic : BaseCommand {
    std::string cosmetictype;

    void Execute() const;
};

// The script name has a New and a plural that the class name lacks.
struct SetViewedHomeRun : PlainCommand<"Command_SetViewedNewHomeRuns"> {};
struct DEBUG_GrantAllBallTrails : PlainCommand<"Command_DEBUG_GrantAllBallTrails"> {};
struct DEBUG_GrantAllHomeRuns : PlainCommand<"Command_DEBUG_GrantAllHomeRuns"> {};

} // namespace GameServer::CommandApi::CosmeticsCommands

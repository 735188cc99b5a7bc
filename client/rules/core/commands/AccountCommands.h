#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi {

struct CreateNewGameState : BaseCommand {
    std::string nimbusTeamId;
    // Only the player's own state is in the kit.
    bool isUser = false;

    void Execute() const;
};

struct FixupGameState : BaseCommand {
    struct Result {};

    std::string fallbackAnalyticsId;

    Result Execute() const;
};

struct UpdatePlayerName : BaseCommand {
    struct Result {
        // As the kit has it now.
        std::string name;
        bool success = false;
    };

    std::string name;

    std::optional<Result> Execute() const;
};

struct PrivacyPolicyAccepted : PlainCommand<"Command_PrivacyPolicyAccepted"> {};

} // namespace GameServer::CommandApi

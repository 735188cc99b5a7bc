/*
 * Declares the account commands as structs: the caller fills the fields, then Execute sends them
 * to the script.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "engine/base/Enum.h"

namespace GameServer {
BOOST_DEFINE_ENUM_CLASS(WarningType, GenericClientWarning, PvpPlayerDisconnect)
}

namespace GameServer::CommandApi {

struct CreateNewGameState : BaseCommand {
    std::string nimbusTeamId;
    // Only the player's own state is in the kit.
    bool isUser = false;

    // Sends nothing unless isUser is set.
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

    // None if skip_qsdk_command is set or the script's answer holds no value.
    std::optional<Result> Execute() const;
};

struct PrivacyPolicyAccepted : PlainCommand<"Command_PrivacyPolicyAccepted"> {};

struct RaiseWarning : BaseCommand {
    std::string error;
    // Starts as GenericClientWarning, the enumerator with the value 0.
    WarningType warningType{};

    void Execute() const;
};

} // namespace GameServer::CommandApi

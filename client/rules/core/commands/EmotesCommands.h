#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::EmotesCommands {

struct SetActiveEmote : BaseCommand {
    std::string emote;
    // The place on the wheel.
    int index = 0;

    void Execute() const;
};

struct SetViewedNewEmotes : PlainCommand<"Command_SetViewedNewEmotes"> {};
struct DEBUG_GrantAllEmotes : PlainCommand<"Command_DEBUG_GrantAllEmotes"> {};

} // namespace GameServer::CommandApi::EmotesCommands

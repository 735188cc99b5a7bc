/*
 * Declares commands that change a user's settings, tutorial progress and profile. Each setter
 * carries one value and answers nothing, so the return value tells a caller of no refusal; the two
 * plain commands carry no value at all.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::UserCommands {

struct SetAllowPushNotifications : BaseCommand {
    bool allow = false;

    void Execute() const;
};

struct SetBlockingTutorialProgress : BaseCommand {
    int progress = 0;

    void Execute() const;
};

struct SetProfilePicture : BaseCommand {
    std::string profilePicture;

    void Execute() const;
};

struct SetProfilePortrait : BaseCommand {
    std::string profilePortrait;

    void Execute() const;
};

struct SetViewedNewProfilePortraits : PlainCommand<"Command_SetViewedNewProfilePortraits"> {};
struct DEBUG_GrantAllPortraitFrames : PlainCommand<"Command_DEBUG_GrantAllPortraitFrames"> {};

} // namespace GameServer::CommandApi::UserCommands

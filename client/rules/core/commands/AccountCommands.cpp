/*
 * Registers the account commands and passes their fields to the kit's scripts. Bodies that may
 * send nothing are written out; macros make the others.
 */
#include "client/rules/core/commands/AccountCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi {

BOOST_DESCRIBE_STRUCT(UpdatePlayerName::Result, (), (name, success))

REGISTER_COMMAND(PrivacyPolicyAccepted);

DEFINE_COMMAND(FixupGameState, "Command_FixupGameState", fallbackAnalyticsId);

REGISTER_COMMAND(RaiseWarning);
DEFINE_EXECUTE(RaiseWarning, "Command_RaiseWarning", warningType, error);

REGISTER_COMMAND(CreateNewGameState, nimbusTeamId, isUser);
REGISTER_COMMAND(UpdatePlayerName, name);

void CreateNewGameState::Execute() const
{
    if (isUser)
        CallScript("Command_CreateNewGameState", nimbusTeamId);
}

std::optional<UpdatePlayerName::Result> UpdatePlayerName::Execute() const
{
    // Comes before the call, so a skipped command never reaches the script.
    if (skip_qsdk_command)
        return std::nullopt;
    // The script gets the name encoded anew from its code points; the field keeps the caller's
    // text.
    const std::string wellFormed = FromCodePoints(ToCodePoints(name));
    return ParamExtensions::As<Result>(CallScript("Command_UpdatePlayerName", wellFormed));
}

} // namespace GameServer::CommandApi

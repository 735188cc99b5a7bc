#include "client/rules/core/commands/AccountCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi {

REGISTER_COMMAND(CreateNewGameState, nimbusTeamId, isUser);
REGISTER_COMMAND(FixupGameState, fallbackAnalyticsId);
REGISTER_COMMAND(UpdatePlayerName, name);
REGISTER_COMMAND(PrivacyPolicyAccepted);

BOOST_DESCRIBE_STRUCT(UpdatePlayerName::Result, (), (name, success))

void CreateNewGameState::Execute() const
{
    if (isUser)
        Plugin::CallQSDKFunction("Command_CreateNewGameState", nimbusTeamId);
}

FixupGameState::Result FixupGameState::Execute() const
{
    Plugin::CallQSDKFunction("Command_FixupGameState", fallbackAnalyticsId);
    return {};
}

std::optional<UpdatePlayerName::Result> UpdatePlayerName::Execute() const
{
    if (skip_qsdk_command)
        return std::nullopt;
    const std::string wellFormed = FromCodePoints(ToCodePoints(name));
    return ParamExtensions::As<Result>(Plugin::CallQSDKFunction("Command_UpdatePlayerName", wellFormed));
}

} // namespace GameServer::CommandApi

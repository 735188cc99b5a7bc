#include "client/rules/core/commands/DebugCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi {

REGISTER_COMMAND(Debug_GrantCurrency, currency);

std::optional<GrantedRewards> Debug_GrantCurrency::Execute() const
{
    const Param answer =
        Plugin::CallQSDKFunction("Command_Debug_GrantCurrency", Joined(currency.Keys()), Joined(currency.Values()));
    return GrantedRewards::FromJSONNode(answer.GetJSONNode());
}

} // namespace GameServer::CommandApi

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer {

void CallWithoutValues(const char* scriptFunction)
{
    Plugin::CallQSDKFunction(scriptFunction);
}

std::string PendingRewardIdOf(const Param& answer)
{
    return answer.GetJSONNode()["pendingRewardId"].GetString();
}

} // namespace GameServer

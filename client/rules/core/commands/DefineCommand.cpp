#include "client/rules/core/commands/DefineCommand.h"

#include "client/rules/core/util/Debug.h"

namespace GameServer {

void CallWithoutValues(const char* scriptFunction)
{
    CallScript(scriptFunction);
}

JSONNode RequiredNodeOf(const Param& answer)
{
    JSONNode node = answer.GetJSONNode();
    Util::Debug::Assert(static_cast<bool>(node), "The script gave no answer.");
    return node;
}

std::optional<GrantedRewards> RewardsOf(const Param& answer)
{
    return GrantedRewards::FromJSONNode(answer.GetJSONNode());
}

Purchase PurchaseOf(const Param& answer)
{
    return {RewardsOf(answer), BagAt(answer, "cost")};
}

CurrencyDict BagAt(const Param& answer, std::string_view key)
{
    return CurrencyDict::Create(answer.GetJSONNode()[key]);
}

PendingRewardId PendingRewardIdOf(const Param& answer)
{
    return answer.GetJSONNode()["pendingRewardId"].GetString();
}

} // namespace GameServer

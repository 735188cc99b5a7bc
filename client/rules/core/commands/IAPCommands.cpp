#include "client/rules/core/commands/IAPCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::IAP {

BOOST_DESCRIBE_STRUCT(CompleteIAP::Result, (), (iapTuningKey))

DEFINE_COMMAND(CompleteIAP, "Command_CompleteIAP", productId);
DEFINE_COMMAND(FailPurchase, "Command_FailPurchase", _productID);

REGISTER_COMMAND(InitiatePurchase, productId, iapTuningKey);

InitiatePurchase::Result InitiatePurchase::Execute() const
{
    if (skip_qsdk_command)
        return {.success = true};
    const Param answer = CallScript("Command_InitiatePurchase", productId, iapTuningKey);
    return {.success = answer.GetJSONNode()["success"].GetBool()};
}

} // namespace GameServer::CommandApi::IAP

/*
 * Runs the three boost commands: each hands its fields to a script function and turns the JSON
 * answer into the Success of its result.
 */
#include "client/rules/core/commands/BoostCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::Boost {

REGISTER_COMMAND(PurchaseBoost, _boostID, _amount, _isCardOffer);
REGISTER_COMMAND(ActivateBoost, _boostID);
REGISTER_COMMAND(UseBoost, _boostID, _inning);

PurchaseBoost::Result PurchaseBoost::Execute() const
{
    const Param answer = CallScript("Command_PurchaseBoost", _boostID, _amount, _isCardOffer);
    // One answer fills both parts: the Purchase base comes first in the braces, Success after it.
    return {PurchaseOf(answer), answer.GetJSONNode().GetBool()};
}

ActivateBoost::Result ActivateBoost::Execute() const
{
    return {CallScript("Command_ActivateBoost", _boostID).GetJSONNode().GetBool()};
}

UseBoost::Result UseBoost::Execute() const
{
    return {CallScript("Command_UseBoost", _boostID, _inning).GetJSONNode().GetBool()};
}

} // namespace GameServer::CommandApi::Boost

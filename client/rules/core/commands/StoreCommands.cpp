/*
 * Binds the store commands to their kit scripts and reads what the scripts answer. The simple
 * commands leave both to the macros; the others call the script by hand because their Result has
 * its own member names or the answer needs a check. Results that hold a reward are filled by
 * position, so the reward must stay their first member.
 */
#include "client/rules/core/commands/StoreCommands.h"

#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::Store {

namespace {

// Shared by both currency conversions, whose scripts answer in the same form.
PurchaseCurrencyConversionItem::Result ConversionOf(const Param& answer)
{
    return {RewardsOf(answer), BagAt(answer, "currencyCost")};
}

} // namespace

REGISTER_COMMAND(RefreshEventStartSalesOfferTriggers);

DEFINE_COMMAND(PurchaseStoreCrate, "Command_PurchaseStoreCrate", storeItemId, pullCount);
DEFINE_COMMAND(PurchaseBats, "Command_PurchaseBats", batId, selectionIndex, isCardOffer);
DEFINE_COMMAND(PurchaseCosmetics, "Command_PurchaseCosmetics", cosmeticType, cosmeticId, selectionIndex);
DEFINE_COMMAND(DisplaySalesOffer, "Command_DisplaySalesOffer", offerKey);
DEFINE_COMMAND(ClaimSpecialOffer, "Command_ClaimSpecialOffer", offerId);

REGISTER_COMMAND(PurchaseEquipment, _equipmentId);
REGISTER_COMMAND(PurchaseCardOffer, cardId);
REGISTER_COMMAND(PurchaseSpecialBatOffer, _batId, _modeSource);
REGISTER_COMMAND(PurchaseCurrencyConversionItem, storeItemId);
REGISTER_COMMAND(PurchaseCurrencyConversionDynamicOffer, offerReward);
REGISTER_COMMAND(ClaimFreeItemOffer, _isRewardVideo);
REGISTER_COMMAND(RefreshCardOffers, _isPurchasedRefresh);
REGISTER_COMMAND(RefreshSalesOffers);

PurchaseEquipment::Result PurchaseEquipment::Execute() const
{
    const auto [reward, cost] = PurchaseOf(CallScript("Command_PurchaseEquipment", _equipmentId));
    return {reward, cost};
}

PurchaseCardOffer::Result PurchaseCardOffer::Execute() const
{
    const Param answer = CallScript("Command_PurchaseCardOffer", cardId);
    const auto [rewards, cost] = PurchaseOf(answer);
    // The answer is kept because the flag sits beside the purchase in it. On a refusal the rewards
    // and cost already read are dropped.
    if (!answer.GetJSONNode()["success"].GetBool())
        throw InvalidCommandException("Could not purchase " + cardId + ".  Not available.");
    return {rewards, cost};
}

bool PurchaseSpecialBatOffer::Execute() const
{
    // This script spells its key with a capital, unlike the one for card offers.
    return CallScript("Command_PurchaseSpecialBatOffer", _batId, _modeSource).GetJSONNode()["Success"].GetBool();
}

PurchaseCurrencyConversionItem::Result PurchaseCurrencyConversionItem::Execute() const
{
    return ConversionOf(CallScript("Command_PurchaseCurrencyConversionItem", storeItemId));
}

PurchaseCurrencyConversionItem::Result PurchaseCurrencyConversionDynamicOffer::Execute() const
{
    return ConversionOf(CallScript("Command_PurchaseCurrencyConversionDynamicOffer", offerReward));
}

ClaimFreeItemOffer::Result ClaimFreeItemOffer::Execute() const
{
    const Param answer = CallScript("Command_ClaimFreeItemOffer", _isRewardVideo);
    return {RewardsOf(answer), answer.GetJSONNode()["offerType"].GetString()};
}

RefreshCardOffers::Result RefreshCardOffers::Execute() const
{
    // The whole answer is the cost, with no key around it.
    return {CurrencyDict::Create(RequiredNodeOf(CallScript("Command_RefreshCardOffers", _isPurchasedRefresh)))};
}

std::optional<RefreshSalesOffers::Result> RefreshSalesOffers::Execute() const
{
    // Gives a present Result with two empty lists, not an empty optional, and the script is not
    // called.
    if (skip_qsdk_command)
        return Result{};
    return ParamExtensions::As<Result>(CallScript("Command_RefreshSalesOffers"));
}

} // namespace GameServer::CommandApi::Store

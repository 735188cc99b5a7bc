/*
 * Registers the card, deck and equipment commands and links them to their script functions.
 * Results with several members are described first, so that a script's answer can be turned into a
 * struct by member name. SetDeckContents and LevelUpEquipment have their Execute written out
 * below.
 */
#include "client/rules/core/commands/CollectionCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi {

// Boost.Describe needs these in the struct's own namespace; the empty brackets are the list of
// bases. A member added to a Result must be added here too, or it stays undescribed.
BOOST_DESCRIBE_STRUCT(LevelUpCard::Result, (), (NewCardLevel, Duplicates, Price, XP, TeamLevelChange, PendingRewardId))
BOOST_DESCRIBE_STRUCT(ExchangeCardTokens::Result, (), (GrantedCards, Cost))
BOOST_DESCRIBE_STRUCT(LevelUpEquipment::Result, (), (NewCardLevel, Duplicates, Price))

REGISTER_COMMAND(IncrementOpenedEquipmentCrates);
REGISTER_COMMAND(UpdateEquipPipCooldown);
REGISTER_COMMAND(BetterBatCalloutViewed);
REGISTER_COMMAND(ConsumeSupportItems);

DEFINE_COMMAND(LevelUpCard, "Command_LevelUpCard", cardId);
DEFINE_COMMAND(ExchangeCardTokens, "Command_ExchangeCardTokens", tokenKey, appliedCards);
DEFINE_COMMAND(IncrementCardViewedCount, "Command_IncrementCardViewedCount", cardId);
DEFINE_COMMAND(ViewedNewCardDisplay, "Command_ViewedNewCardDisplay", cardId);
DEFINE_COMMAND(SwapActiveDeckCard, "Command_SwapActiveDeckCard", cardIdIn, cardIdOut);
DEFINE_COMMAND(SaveBattingOrder, "Command_SaveBattingOrder", order);
DEFINE_COMMAND(SetBattingOrder, "Command_SetBattingOrder", order);
// Takes the old card first and then the new one, the reverse of SwapActiveDeckCard, which puts
// cardIdIn first.
DEFINE_COMMAND(SwapBattingOrderCard, "Command_ChangeBattingOrderPlayer", oldCardName, cardName);
DEFINE_COMMAND(SwapActiveBat, "Command_SwapActiveBat", batId);
DEFINE_COMMAND(GrantPreMatchBat, "Command_GrantPreMatchBat", _batID);

REGISTER_COMMAND(SetActiveEquipment);
DEFINE_EXECUTE(SetActiveEquipment, "Command_SetActiveEquipment", cardId);

REGISTER_COMMAND(UnsetActiveEquipment);
DEFINE_EXECUTE(UnsetActiveEquipment, "Command_UnsetActiveEquipment", equipmentType);

REGISTER_COMMAND(SetEquipmentViewed);
DEFINE_EXECUTE(SetEquipmentViewed, "Command_SetEquipmentViewed", cardId);

REGISTER_COMMAND(SetDeckContents, cardIds);
REGISTER_COMMAND(LevelUpEquipment);

void SetDeckContents::Execute() const
{
    // With the flag set, the command can still be run or replayed but calls no script.
    if (!skip_qsdk_command)
        CallScript("Command_SetDeckContents", cardIds);
}

std::optional<LevelUpEquipment::Result> LevelUpEquipment::Execute() const
{
    return ParamExtensions::To<Result>(CallScript("Command_LevelUpEquipment", cardId));
}

} // namespace GameServer::CommandApi

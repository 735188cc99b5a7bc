/*
 * Registers the crate commands and links those with values to their script functions: match win
 * crates go by slot, win track crates by world. AddHomeRunCrate is the one with its Execute
 * written out below.
 */
#include "client/rules/core/commands/CrateCommands.h"

#include "client/rules/core/commands/DefineCommand.h"

namespace GameServer::CommandApi::Crates {

REGISTER_COMMAND(AddFreeCrate);
REGISTER_COMMAND(AddEquipmentAdCrate);
REGISTER_COMMAND(OpenFreeCrate);
REGISTER_COMMAND(OpenHomeRunCrate);
REGISTER_COMMAND(OpenEquipmentAdCrate);
REGISTER_COMMAND(ActuallyOpenPendingCrates);
REGISTER_COMMAND(RollWinTrackCrates);
REGISTER_COMMAND(ResetWinTracks);
REGISTER_COMMAND(DEBUG_CompleteAllWinTracks);

DEFINE_COMMAND(StartMatchWinCrate, "Command_StartMatchWinCrate", slotIndex);
DEFINE_COMMAND(ReduceMatchWinCrateTimer, "Command_ReduceMatchWinCrateTimer", slotIndex);
DEFINE_COMMAND(AddCardsToMatchWinCrate, "Command_AddCardsToMatchWinCrate", slotIndex);
DEFINE_COMMAND(OpenMatchWinCrate, "Command_OpenMatchWinCrate", slotIndex);
DEFINE_COMMAND(ForceOpenMatchWinCrate, "Command_ForceOpenMatchWinCrate", slotIndex);
// Carries a flag in place of a slot.
DEFINE_COMMAND(OpenAdBonusCrate, "Command_OpenAdBonusCrate", bonusAdWatched);
DEFINE_COMMAND(ClaimWinTrackCrate, "Command_ClaimWinTrackCrate", worldIndex);
DEFINE_COMMAND(PaythroughWinTrackCrate, "Command_PaythroughWinTrackCrate", worldIndex);

REGISTER_COMMAND(AddHomeRunCrate);

void AddHomeRunCrate::Execute() const
{
    // A PlainCommand would call the script regardless of the flag; here a set flag means that
    // nothing happens.
    if (!skip_qsdk_command)
        CallScript("Command_AddHomeRunCrate");
}

} // namespace GameServer::CommandApi::Crates

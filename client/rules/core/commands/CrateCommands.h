/*
 * Declares the commands that add, time, open and roll crates. Those that open a match win, ad,
 * home run or free crate are live, and ActuallyOpenPendingCrates also sets the refresh flag. The
 * win track commands are neither live nor refreshing.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::Crates {

// None of these has a result: what a crate held comes with the next post.

struct StartMatchWinCrate : BaseCommand {
    // Starts at 0, which is also a value that gets sent, so a forgotten slot looks the same as
    // slot 0.
    int slotIndex = 0;

    void Execute() const;
};

struct ReduceMatchWinCrateTimer : BaseCommand {
    int slotIndex = 0;

    void Execute() const;
};

struct AddCardsToMatchWinCrate : BaseCommand {
    int slotIndex = 0;

    void Execute() const;
};

struct OpenMatchWinCrate : LiveCommand {
    int slotIndex = 0;

    void Execute() const;
};

struct ForceOpenMatchWinCrate : LiveCommand {
    int slotIndex = 0;

    void Execute() const;
};

struct OpenAdBonusCrate : LiveCommand {
    bool bonusAdWatched = false;

    void Execute() const;
};

// Has no values yet is no PlainCommand, because its Execute looks at skip_qsdk_command first.
struct AddHomeRunCrate : BaseCommand {
    void Execute() const;
};

struct AddFreeCrate : PlainCommand<"Command_AddFreeCrate"> {};
struct AddEquipmentAdCrate : PlainCommand<"Command_AddEquipmentAdCrate"> {};
struct OpenFreeCrate : PlainCommand<"Command_OpenFreeCrate", LiveCommand> {};
struct OpenHomeRunCrate : PlainCommand<"Command_OpenHomeRunCrate", LiveCommand> {};
struct OpenEquipmentAdCrate : PlainCommand<"Command_OpenEquipmentAdCrate", LiveCommand> {};
struct ActuallyOpenPendingCrates : PlainCommand<"Command_ActuallyOpenPendingCrates", RefreshingLiveCommand> {};

struct ClaimWinTrackCrate : BaseCommand {
    int worldIndex = 0;

    void Execute() const;
};

struct PaythroughWinTrackCrate : BaseCommand {
    int worldIndex = 0;

    void Execute() const;
};

struct RollWinTrackCrates : PlainCommand<"Command_RollWinTrackCrates"> {
    struct Result {
        std::string crateKey;
    };
};
struct ResetWinTracks : PlainCommand<"Command_ResetWinTracks"> {};
// DEBUG in the class, Debug in the script name: the case differs.
struct DEBUG_CompleteAllWinTracks : PlainCommand<"Command_Debug_CompleteAllWinTracks"> {};

} // namespace GameServer::CommandApi::Crates

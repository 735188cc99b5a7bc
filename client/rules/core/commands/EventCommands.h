#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi {

struct StartGameModeMatch : BaseCommand {
    struct Result {
        CurrencyDict cost;
    };

    std::string gameModeId;
    std::string gameModeKey;

    std::optional<Result> Execute() const;
};

// From then on a match counts so, even if the program ends before its results.
struct DecideGameModeMatch : BaseCommand {
    int finalScore = 0;

    void Execute() const;
};

struct EndGameModeMatch : LiveCommand {
    std::string gameModeId;
    int finalScore = 0;

    void Execute() const;
};

struct PremiumPurchaseTicket : BaseCommand {
    std::string gameModeKey;

    void Execute() const;
};

struct SetVisitedCurrentGameMode : PlainCommand<"Command_VisitedCurrentGameModeScreen"> {};

struct EnterBossHuntEvent : BaseCommand {
    std::string eventKey;
    std::string eventId;
    std::string eventDifficulty;

    void Execute() const;
};

struct StartBossHuntMatch : BaseCommand {
    bool isClanEvent = false;

    // False when it is refused.
    bool Execute() const;
};

struct DecideBossHuntMatch : BaseCommand {
    int damageAmount = 0;

    void Execute() const;
};

struct FinishBossHuntMatch : LiveCommand {
    float damageAmount = 0;
    bool isClanEvent = false;

    void Execute() const;
};

// A match that was left undecided counts no damage.
struct AbandonBossHuntMatch : PlainCommand<"Command_AbandonBossHuntMatch"> {};

struct ShouldShowBossHuntSecondChanceAd : BaseCommand {
    bool Execute() const;
};

struct WatchBossHuntSecondChanceAd : PlainCommand<"Command_WatchBossHuntSecondChanceAd"> {};
struct DismissBossHuntSecondChanceAd : PlainCommand<"Command_DismissBossHuntSecondChanceAd"> {};

struct AddVideoDamageBoostTime : BaseCommand {
    TimeSpan desiredAddTime;

    void Execute() const;
};

struct EnterClanBossHuntEvent : PlainCommand<"Command_EnterClanBossHuntEvent", LiveCommand> {};
struct ClaimClanBossHuntNextReward : PlainCommand<"Command_ClaimClanBossHuntNextReward", LiveCommand> {};
struct LeftClanDuringBossRush : PlainCommand<"Command_LeftClanDuringBossRush"> {};

struct EnterEliminationTournament : BaseCommand {
    std::string tournamentDifficulty;

    void Execute() const;
};

struct PlayCurrentEliminationTournament : LiveCommand {
    bool isVictory = false;

    void Execute() const;
};

struct BuyBackEliminationTournament : PlainCommand<"Command_BuyBackEliminationTournament"> {};
struct ForfeitEliminationTournament : PlainCommand<"Command_ForfeitEliminationTournament"> {};

struct UpdateBatTournamentMode : BaseCommand {
    std::string tournamentKey;
    std::string tournamentId;

    void Execute() const;
};

struct ViewedBossHuntEventUnlocked : BaseCommand {
    std::string eventKey;

    void Execute() const;
};

struct ViewedNewActiveEventDialog : BaseCommand {
    std::string eventId;

    void Execute() const;
};

} // namespace GameServer::CommandApi

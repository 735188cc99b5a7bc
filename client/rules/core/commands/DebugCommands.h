#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchStats.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/core/commands/MatchResults.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/economy/CardRarities.h"

namespace GameServer::CommandApi {

struct Debug_GrantCurrency : BaseCommand {
    CurrencyDict currency;

    std::optional<GrantedRewards> Execute() const;
};

struct Debug_AddTeamXP : BaseCommand {
    int xpAdded = 0;

    void Execute() const;
};

struct Debug_UnlockWorld : BaseCommand {
    int worldIndex = 0;

    void Execute() const;
};

struct Debug_GrantBats : BaseCommand {
    std::string batId;
    int amount = 0;

    void Execute() const;
};

struct Debug_GrantCards : BaseCommand {
    std::vector<std::string> cards;
    int count = 0;

    std::optional<GrantedRewards> Execute() const;
};

struct Debug_GrantAllCards : BaseCommand {
    int count = 0;

    std::optional<GrantedRewards> Execute(GameStateData*, const CommandContext&) const;
};

struct Debug_SetCardsLevel : BaseCommand {
    std::vector<std::string> cards;
    int level = 0;

    void Execute(GameStateData*, const CommandContext&) const;
};

struct Debug_SetAllCardsLevel : BaseCommand {
    int level = 0;

    void Execute(GameStateData*, const CommandContext&) const;
};

struct Debug_SetupPvpRoster : BaseCommand {
    void Execute(GameStateData*, const CommandContext&) const;
};

struct DEBUG_GrantPermanentSalaryCap : BaseCommand {
    int amount = 0;

    void Execute() const;
};

struct DEBUG_GrantMaxPermanentSalaryCap : PlainCommand<"Command_DEBUG_GrantMaxPermanentSalaryCap"> {};
struct Debug_SetDefaultCards : PlainCommand<"Command_Debug_SetDefaultCards"> {};

struct Debug_GrantAllEquipment : BaseCommand {
    int count = 1;

    std::optional<GrantedRewards> Execute() const;
};

struct Debug_GrantMaxEquipment : BaseCommand {
    std::optional<GrantedRewards> Execute() const;
};

struct Debug_GrantMaxEquipmentOfCardId : BaseCommand {
    std::string cardId;

    std::optional<GrantedRewards> Execute() const;
};

struct Debug_GrantMaxEquipmentOfRarity : BaseCommand {
    EquipmentRarities rarity{};

    std::optional<GrantedRewards> Execute() const;
};

struct Debug_ClearEquipmentData : PlainCommand<"Command_DEBUG_ClearEquipmentData"> {};

struct Debug_GrantCrate : LiveCommand {
    std::string crateId;
    bool add_adbonuscrate = false;

    void Execute() const;
};

struct Debug_GrantAllCrates : LiveCommand {
    bool add_adbonuscrate = false;

    void Execute() const;
};

struct Debug_GrantGacha : LiveCommand {
    std::string poolId;
    bool add_adbonuscrate = false;

    void Execute() const;
};

// Give one of the two.
struct Debug_AddMatchWinCrate : BaseCommand {
    int division = 0;
    std::string crateKey;

    void Execute() const;
};

struct Debug_OpenMatchWinCrateSlot : BaseCommand {
    int slotIndex = 0;
    bool grantSkipCurrency = false;

    std::optional<GrantedRewards> Execute() const;
};

struct Debug_IncrementHomeRunCrateProgress : BaseCommand {
    int amount = 0;

    void Execute() const;
};

struct Debug_ClearCrateQueues : PlainCommand<"Command_Debug_ClearCrateQueues"> {};

struct Debug_GiveMatchCurrency : BaseCommand {
    int divisionIndex = 0;
    bool isUser = false;

    void Execute() const;
};

struct Debug_StartMatch : BaseCommand {
    int divisionIndex = 0;
    std::string opKey;
    std::string equippedBat;

    void Execute() const;
};

struct Debug_PlayMatch : BaseCommand {
    MatchResult result{};
    int divisionIndex = 0;
    // Made up to fit the result, whatever they hold.
    MatchStats userMatchStats;
    MatchStats opponentMatchStats;
    std::string opKey;

    std::optional<MatchResults> Execute() const;
};

struct Debug_PlayGameMode : BaseCommand {
    std::string gameModeId;
    int finalScore = 0;

    void Execute() const;
};

struct Debug_OffsetWeeklyRank : BaseCommand {
    int rankOffset = 0;
    // Not sent: the kit knows its leagues.
    int maxLeagues = 0;

    void Execute() const;
};

// Empties what the client holds, and leaves the kit alone.
struct Debug_ClearTournamentTeamInfo : BaseCommand {
    void Execute() const;
};

struct Debug_ClearWeeklyTournament : PlainCommand<"Command_Debug_ClearWeeklyTournament"> {};
struct Debug_ClearBossHuntState : PlainCommand<"Command_Debug_ClearBossHuntState"> {};
struct Debug_ClearParticipatingGameModes : PlainCommand<"Command_DEBUG_ClearParticipatingGameModes"> {};

struct Debug_AlmostFinishQuests : BaseCommand {
    std::string questType;

    void Execute() const;
};

struct Debug_CompleteQuests : BaseCommand {
    std::string questType;

    void Execute() const;
};

struct Debug_SetQuestsToZero : BaseCommand {
    std::string questType;

    void Execute() const;
};

struct Debug_IncreaseAchievement : BaseCommand {
    std::string achievementId;

    void Execute() const;
};

struct Debug_RefreshStoreOffers : BaseCommand {
    std::string TriggerKey;
    bool ClearOffers = false;

    std::optional<Store::RefreshSalesOffers::Result> Execute() const;
};

struct Debug_CreateAppRequestMessage : BaseCommand {
    std::string message_key;
    std::string Reason;
    std::string SocialNetwork;
    std::string NimbusSenderId;
    CurrencyDict Reward;

    void Execute() const;
};

struct DEBUG_SetAllCallouts : BaseCommand {
    std::string calloutKeys = AllKeys();

    void Execute() const;

    // The flags of UserDataCalloutState, with ";" between them.
    static std::string AllKeys();
};

struct Debug_TimeTravelAdd : BaseCommand {
    TimeSpan offset;

    void Execute() const;
};

struct Debug_TimeTravelSet : BaseCommand {
    DateTime time;

    void Execute() const;
};

struct Debug_SetRandomSeedBase : BaseCommand {
    std::string randomSeedBase;

    void Execute() const;
};

struct Debug_TimeTravelReset : PlainCommand<"Command_Debug_TimeTravelReset"> {};
struct Debug_ResetCallouts : PlainCommand<"Command_Debug_ResetCallouts"> {};
struct Debug_RefreshChainVideoRewards : PlainCommand<"Command_Debug_RefreshChainVideoRewards"> {};
struct Debug_CloneGameData : PlainCommand<"Command_Debug_CloneGameData"> {};
struct Debug_CreateDesync : PlainCommand<"Command_Debug_CreateDesync"> {};

} // namespace GameServer::CommandApi

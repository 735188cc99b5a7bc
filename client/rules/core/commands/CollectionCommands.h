/*
 * Holds the values and results of the commands on cards, decks, batting order, bats and equipment.
 * The fields are filled before Execute, which is const and leaves the command as it was. Four of
 * the commands return an optional result, the rest nothing.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/EquipmentType.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer::CommandApi {

struct LevelUpCard : BaseCommand {
    struct Result {
        int NewCardLevel = 0;
        // These two are what it took.
        int Duplicates = 0;
        CurrencyDict Price;
        int XP = 0;
        int TeamLevelChange = 0;
        // Of the team level that it reached, if any.
        std::string PendingRewardId;
    };

    std::string cardId;

    // An empty optional is not the same as a Result of zeros; check it before reading
    // NewCardLevel.
    std::optional<Result> Execute() const;
};

struct ExchangeCardTokens : BaseCommand {
    struct Result {
        vtDictionary<std::string, int> GrantedCards;
        CurrencyDict Cost;
    };

    std::string tokenKey;
    // Copies by card id.
    vtDictionary<std::string, int> appliedCards;

    std::optional<Result> Execute() const;
};

struct IncrementCardViewedCount : BaseCommand {
    std::string cardId;

    void Execute() const;
};

struct ViewedNewCardDisplay : BaseCommand {
    std::string cardId;

    void Execute() const;
};

struct SwapActiveDeckCard : BaseCommand {
    std::string cardIdIn;
    std::string cardIdOut;

    void Execute() const;
};

// Sends the whole list in one call, where SwapActiveDeckCard names just one card in and one out.
struct SetDeckContents : BaseCommand {
    std::vector<std::string> cardIds;

    void Execute() const;
};

struct SaveBattingOrder : BaseCommand {
    // Card ids.
    std::vector<std::string> order;

    void Execute() const;
};

// Takes numbers where SaveBattingOrder takes ids, so the two lists cannot stand in for each other.
struct SetBattingOrder : BaseCommand {
    // Field positions.
    std::vector<int> order;

    void Execute() const;
};

struct SwapBattingOrderCard : BaseCommand {
    std::string oldCardName;
    std::string cardName;

    void Execute() const;
};

// Its Result has no XP, team level change or pending reward, unlike that of LevelUpCard.
struct LevelUpEquipment : BaseCommand {
    struct Result {
        int NewCardLevel = 0;
        int Duplicates = 0;
        CurrencyDict Price;
    };

    std::string cardId;

    std::optional<Result> Execute() const;
};

struct SetActiveEquipment : BaseCommand {
    std::string cardId;

    void Execute() const;
};

struct UnsetActiveEquipment : BaseCommand {
    // The empty braces give it a definite value even when the caller names none.
    EquipmentType equipmentType{};

    void Execute() const;
};

struct SetEquipmentViewed : BaseCommand {
    std::string cardId;

    void Execute() const;
};

struct SwapActiveBat : BaseCommand {
    std::string batId;

    void Execute() const;
};

struct GrantPreMatchBat : BaseCommand {
    std::string _batID;

    // Gives the rewards themselves, not an id to claim them by later.
    std::optional<GrantedRewards> Execute() const;
};

struct IncrementOpenedEquipmentCrates : PlainCommand<"Command_IncrementOpenedEquipmentCrates"> {};
struct UpdateEquipPipCooldown : PlainCommand<"Command_UpdateEquipPipCooldown"> {};
struct BetterBatCalloutViewed : PlainCommand<"Command_BetterBatCalloutViewed"> {};
struct ConsumeSupportItems : PlainCommand<"Command_ConsumeSupportItems"> {};

} // namespace GameServer::CommandApi

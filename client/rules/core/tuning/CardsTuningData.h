/*
 * Holds the tuning of player cards: definitions, upgrade prices, starter cards, blacklists and
 * deck sizes. Cards is keyed by string, and the lists name cards by string too, so an id has to be
 * spelled the same in each.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct CardsTuningData {
    struct TriggerInfo {
        int RequiredMatchesToShow = 0;
        std::string NewCard;
    };

    // One cell of UpgradeRequirements, reached by rarity first and level second; swapping the
    // indexes picks the wrong price or runs past the end.
    struct LevelUpgradeRequirements {
        int Duplicates = 0;
        CurrencyDict Price;
        int XP = 0;
    };

    struct CardDef {
        int Division = 0;
        // On unless the data says otherwise, so a card has to be switched off explicitly.
        bool Enabled = true;
        int Rarity = 0;
        int Position = 0;
        int SalaryCost = 0;
    };

    struct DeckInfo {
        int Size = 0;
        int MatchSize = 0;
    };

    Section<TriggerInfo> TriggerData;
    // A list of currency amounts, so each position can have a rate of its own.
    std::vector<CurrencyDict> DuplicateCardConversionRate;
    // By rarity, then by level.
    std::vector<std::vector<LevelUpgradeRequirements>> UpgradeRequirements;
    std::vector<std::string> PlayersInCrateBlacklist;
    std::vector<std::string> CardsInOrder;
    vtDictionary<std::string, CardDef> Cards;
    std::vector<std::string> StarterCards;
    vtDictionary<std::string, std::vector<std::string>> CardsByPosition;
    Section<DeckInfo> Deck;
};

BOOST_DESCRIBE_STRUCT(CardsTuningData::TriggerInfo, (), (RequiredMatchesToShow, NewCard))
BOOST_DESCRIBE_STRUCT(CardsTuningData::LevelUpgradeRequirements, (), (Duplicates, Price, XP))
BOOST_DESCRIBE_STRUCT(CardsTuningData::CardDef, (), (Division, Enabled, Rarity, Position, SalaryCost))
BOOST_DESCRIBE_STRUCT(CardsTuningData::DeckInfo, (), (Size, MatchSize))
BOOST_DESCRIBE_STRUCT(CardsTuningData, (),
                      (TriggerData, DuplicateCardConversionRate, UpgradeRequirements, PlayersInCrateBlacklist,
                       CardsInOrder, Cards, StarterCards, CardsByPosition, Deck))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::CardsTuningData>();

#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/CardsStateData.h"

namespace GameServer {

class CardFunctions;
struct CardsTuningData;
struct GrantedRewards;

// Cards for a document that the client holds, such as a bot's. The player's are granted by the kit.
namespace RewardFunctions {

using CardIds = std::vector<std::string>;

struct GrantCardResult {
    bool isNew = false;
};

struct CardsByRarity {
    CardIds all;
    CardIds notNew;
};

// Both throw an InvalidCommandException for a card that the tuning lacks.
GrantCardResult GrantCard(CardsStateData&, const CardsTuningData&, const std::string& cardId, int count,
                          GrantedRewards&);
void GrantCards(CardsStateData&, const CardsTuningData&, const std::vector<std::pair<std::string, int>>& cards,
                GrantedRewards&);

CardIds BuildCardListForDivision(const CardFunctions&, const CardsTuningData&, const CardIds& blacklist,
                                 int divisionIndex);
// By rarity, what a crate may hold: the cards of which the player can still use more, or all of a rarity above the
// beginners' that has none such. The blacklist that counts is the tuning's own.
std::vector<CardsByRarity> GetAvailableCardsByRarity(const CardFunctions&, const CardsTuningData&,
                                                     const vtDictionary<std::string, CardsStateData::Card>& owned,
                                                     const CardIds& blacklist, int crateDivision);
// Takes it out of the list, by a draw that the backend can repeat.
std::string TakeRandomCard(const CardsTuningData&, CardIds& availableCards, std::string_view randomPoolId);
void RemoveCard(CardIds& cards, std::string_view cardId);

} // namespace RewardFunctions

} // namespace GameServer

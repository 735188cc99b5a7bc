#include "client/rules/competition/RewardFunctions.h"

#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/random/pyRandom.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "engine/base/Format.h"

namespace GameServer::RewardFunctions {

GrantCardResult GrantCard(CardsStateData& cardsState, const CardsTuningData& tuning, const std::string& cardId,
                          int count, GrantedRewards& granted)
{
    if (!tuning.Cards.Contains(cardId))
        throw InvalidCommandException(Format("Card '{0}' doesn't exist in tuning.", cardId));

    CardsStateData::Card* card = cardsState.Owned.Find(cardId);
    const bool isNew = !card;
    if (isNew)
        card = &cardsState.Owned.Add(cardId, {.CardId = cardId});
    granted.AddCard(cardId, isNew, count);
    card->Duplicates += count;
    return {isNew};
}

void GrantCards(CardsStateData& cardsState, const CardsTuningData& tuning,
                const std::vector<std::pair<std::string, int>>& cards, GrantedRewards& granted)
{
    for (const auto& [cardId, count] : cards)
        GrantCard(cardsState, tuning, cardId, count, granted);
}

CardIds BuildCardListForDivision(const CardFunctions&, const CardsTuningData& tuning, const CardIds& blacklist,
                                 int divisionIndex)
{
    CardIds cards;
    for (const std::string& cardId : tuning.CardsInOrder) {
        const CardsTuningData::CardDef& card = tuning.Cards.At(cardId);
        if (card.Enabled && card.Division <= divisionIndex && IndexOf(blacklist, cardId) < 0)
            cards.push_back(cardId);
    }
    return cards;
}

std::vector<CardsByRarity> GetAvailableCardsByRarity(const CardFunctions& cards, const CardsTuningData& tuning,
                                                     const vtDictionary<std::string, CardsStateData::Card>& owned,
                                                     const CardIds& /*blacklist*/, int crateDivision)
{
    std::vector<CardsByRarity> available(static_cast<size_t>(CardRarities::Count));
    std::vector<CardIds> everyCard(available.size());
    for (const std::string& cardId :
         BuildCardListForDivision(cards, tuning, tuning.PlayersInCrateBlacklist, crateDivision)) {
        const int rarity = tuning.Cards.At(cardId).Rarity;
        At(everyCard, rarity).push_back(cardId);
        if (cards.GetCardMaxDuplicatesAvailable(cardId, true) < 1)
            continue;
        available[rarity].all.push_back(cardId);
        if (owned.Contains(cardId))
            available[rarity].notNew.push_back(cardId);
    }

    for (auto rarity = static_cast<size_t>(CardRarities::ROOKIE); rarity < available.size(); ++rarity)
        if (available[rarity].all.empty())
            available[rarity] = {everyCard[rarity], everyCard[rarity]};
    return available;
}

std::string TakeRandomCard(const CardsTuningData&, CardIds& availableCards, std::string_view randomPoolId)
{
    if (availableCards.empty())
        throw InvalidCommandException("availableCards is empty");
    return pyRandom::TakeItem(randomPoolId, availableCards);
}

void RemoveCard(CardIds& cards, std::string_view cardId)
{
    RemoveFirst(cards, cardId);
}

} // namespace GameServer::RewardFunctions

#include "client/rules/economy/CardFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"

namespace GameServer {

using Registry::cards_core;
using Registry::cards_manager;
using CardIds = CardFunctions::CardIds;

const CardsTuningData::CardDef& CardFunctions::Definition(std::string_view cardId) const
{
    return m_tuning->cards->Cards.At(cardId);
}

CardRarities CardFunctions::GetCardRarity(std::string_view cardId) const
{
    return static_cast<CardRarities>(Definition(cardId).Rarity);
}

int CardFunctions::GetCardDivision(std::string_view cardId) const
{
    return Definition(cardId).Division;
}

CardFieldPosition CardFunctions::GetCardFieldPosition(std::string_view cardId) const
{
    return static_cast<CardFieldPosition>(Definition(cardId).Position);
}

bool CardFunctions::IsCardEnabled(std::string_view cardId) const
{
    return Definition(cardId).Enabled;
}

int CardFunctions::GetCardSalaryCost(std::string_view cardId) const
{
    return Definition(cardId).SalaryCost;
}

const CurrencyDict& CardFunctions::GetDuplicateConversionRate(std::string_view cardId) const
{
    return At(m_tuning->cards->DuplicateCardConversionRate, Definition(cardId).Rarity);
}

const CardIds& CardFunctions::CardsInOrder() const
{
    return m_tuning->cards->CardsInOrder;
}

const CardIds& CardFunctions::GetCardListForPosition(CardFieldPosition position) const
{
    return m_tuning->cards->CardsByPosition.At(EnumName(position));
}

bool CardFunctions::IsAvailableAtDivision(std::string_view cardId, int division) const
{
    return IsCardEnabled(cardId) && GetCardDivision(cardId) <= division;
}

CardIds CardFunctions::GenerateCardsAvailableAtDivision(int division) const
{
    CardIds cards;
    for (const std::string& cardId : CardsInOrder())
        if (IsAvailableAtDivision(cardId, division))
            cards.push_back(cardId);
    return cards;
}

CardIds CardFunctions::GenerateCardsAvailableAtDivisionForPosition(int division, CardFieldPosition position,
                                                                   bool excludeBeginner, bool onlyBeginner) const
{
    CardIds cards;
    for (const std::string& cardId : GetCardListForPosition(position)) {
        const bool isBeginner = GetCardDivision(cardId) < 1;
        const bool isWanted = isBeginner ? !excludeBeginner : !onlyBeginner;
        if (isWanted && IsAvailableAtDivision(cardId, division))
            cards.push_back(cardId);
    }
    return cards;
}

vtDictionary<CardFieldPosition, CardIds>
CardFunctions::GenerateCardsAvailableAtDivisionByPosition(int division, bool excludeBeginner) const
{
    vtDictionary<CardFieldPosition, CardIds> cards;
    for (int index = 0; index < static_cast<int>(CardFieldPosition::Count); ++index) {
        const auto position = static_cast<CardFieldPosition>(index);
        cards.Add(position, GenerateCardsAvailableAtDivisionForPosition(division, position, excludeBeginner, false));
    }
    return cards;
}

CardIds CardFunctions::BuildCardUnlockListForDivision(int divisionIndex) const
{
    const CardIds& blacklist = m_tuning->cards->PlayersInCrateBlacklist;
    CardIds cards;
    for (const std::string& cardId : CardsInOrder())
        if (GetCardDivision(cardId) == divisionIndex && IsCardEnabled(cardId) && IndexOf(blacklist, cardId) < 0)
            cards.push_back(cardId);
    return cards;
}

vtDictionary<std::string, OwnedCard> CardFunctions::OwnedCards() const
{
    return cards_manager.Call("get_owned_cards").GetDictionary<OwnedCard>();
}

CardIds CardFunctions::OwnedCardsInOrder() const
{
    return cards_manager.Call("get_owned_cards_in_order").GetTexts();
}

CardIds CardFunctions::GetAllAvailableCardsByRarity(CardRarities rarity) const
{
    return cards_manager.Call("get_owned_cards_of_rarity", static_cast<int>(rarity)).GetTexts();
}

bool CardFunctions::IsCardFound(std::string_view cardId) const
{
    return cards_manager.Call("is_card_found", cardId).GetBool();
}

bool CardFunctions::IsCardLocked(std::string_view cardId) const
{
    return IsCardLocked(cardId, IsCardFound(cardId));
}

bool CardFunctions::IsCardLocked(std::string_view cardId, bool isCardFound) const
{
    return !isCardFound && TrophyFunctions::IsCardLocked(cardId, m_tuning);
}

bool CardFunctions::IsCardNew(std::string_view cardId) const
{
    return cards_manager.Call("is_card_new", cardId).GetBool();
}

bool CardFunctions::HasNewCards() const
{
    return std::ranges::any_of(OwnedCards().Keys(), [&](const std::string& cardId) { return IsCardNew(cardId); });
}

std::string CardFunctions::GetNewCardToDisplay() const
{
    return cards_manager.Call("get_new_card_to_display").GetString();
}

std::string CardFunctions::GetRandomProfilePictureFromOwnedCards() const
{
    return cards_manager.Call("get_random_profile_picture").GetString();
}

int CardFunctions::GetCardLevel(std::string_view cardId) const
{
    return cards_manager.Call("get_card_level", cardId).GetInt();
}

int CardFunctions::GetCardDuplicateCount(std::string_view cardId) const
{
    return cards_manager.Call("get_card_duplicate_count", cardId).GetInt();
}

vtDictionary<std::string, int64_t> CardFunctions::GetCardInfo(std::string_view cardId) const
{
    return cards_manager.Call("get_card_info", cardId).GetIntegers();
}

int CardFunctions::GetCardInformation(std::string_view cardId, vtDictionary<std::string, int64_t>& cardInfo,
                                      bool includeOwned) const
{
    cardInfo = GetCardInfo(cardId);
    const auto level = static_cast<int>(cardInfo.At("level"));
    const auto duplicates = static_cast<int>(cardInfo.At("duplicate_count"));
    return GetCardMaxDuplicatesAvailable(level, GetCardRarity(cardId), duplicates, includeOwned);
}

const std::vector<CardFunctions::LevelUpgradeRequirements>& CardFunctions::Upgrades(CardRarities rarity) const
{
    return At(m_tuning->cards->UpgradeRequirements, static_cast<int>(rarity));
}

int CardFunctions::GetCardMax(CardRarities rarity) const
{
    return static_cast<int>(Upgrades(rarity).size());
}

bool CardFunctions::IsCardAtMaxLevel(std::string_view cardId) const
{
    return GetCardLevel(cardId) >= GetCardMax(GetCardRarity(cardId));
}

CardFunctions::LevelUpgradeRequirements CardFunctions::GetCardLevelUpgradeRequirements(std::string_view cardId,
                                                                                       int level) const
{
    const auto& upgrades = Upgrades(GetCardRarity(cardId));
    return level < std::ssize(upgrades) ? At(upgrades, level) : LevelUpgradeRequirements{.Duplicates = -1};
}

CardFunctions::LevelUpgradeRequirements CardFunctions::GetCardLevelUpgradeRequirements(std::string_view cardId) const
{
    return GetCardLevelUpgradeRequirements(cardId, GetCardLevel(cardId));
}

CardFunctions::CardLevelProgress CardFunctions::GetCardLevelProgress(std::string_view cardId, int duplicateCount) const
{
    return {.duplicates = duplicateCount == -1 ? GetCardDuplicateCount(cardId) : duplicateCount,
            .required = GetCardLevelUpgradeRequirements(cardId).Duplicates};
}

int CardFunctions::GetCardMaxDuplicatesAvailable(std::string_view cardId, bool includeOwned) const
{
    return GetCardMaxDuplicatesAvailable(GetCardLevel(cardId), GetCardRarity(cardId), GetCardDuplicateCount(cardId),
                                         includeOwned);
}

int CardFunctions::GetCardMaxDuplicatesAvailable(int level, CardRarities rarity, int cardDupCount,
                                                 bool includeOwned) const
{
    const auto& upgrades = Upgrades(rarity);
    if (upgrades.empty())
        return 0;

    int needed = 0;
    for (int step = level; step < std::ssize(upgrades); ++step)
        needed += At(upgrades, step).Duplicates;
    return includeOwned ? needed - cardDupCount : needed;
}

CardFunctions::UpgradeMeans CardFunctions::CanAffordUpgrade(std::string_view cardId) const
{
    const auto enough = cards_manager.Call("can_afford_upgrade", cardId).GetIntegers();
    return {.currency = enough.At("currency") != 0, .duplicateCards = enough.At("duplicateCards") != 0};
}

bool CardFunctions::CanAffordCurrencyForUpgrade(std::string_view cardId) const
{
    return CanAffordUpgrade(cardId).currency;
}

bool CardFunctions::CanAffordCardsForUpgrade(std::string_view cardId) const
{
    return CanAffordUpgrade(cardId).duplicateCards;
}

bool CardFunctions::CanAffordAnyUpgradesOnCards(const CardIds& cards) const
{
    return std::ranges::any_of(cards, [&](const std::string& cardId) { return CanAffordUpgrade(cardId); });
}

bool CardFunctions::CanAffordAnyUpgradesOnActiveDeck() const
{
    return CanAffordAnyUpgradesOnCards(ActiveDeckCards());
}

bool CardFunctions::CanAffordAnyUpgrades() const
{
    return CanAffordAnyUpgradesOnCards(OwnedCards().Keys());
}

int64_t CardFunctions::GetRequiredCardExchangeCost(CardRarities rarity) const
{
    return cards_manager.Call("get_required_card_exchange_cost", static_cast<int>(rarity)).GetLong();
}

int CardFunctions::GetCardTokenSplit() const
{
    return cards_manager.Call("get_card_token_split").GetInt();
}

CardIds CardFunctions::GetDonationRequestableCards() const
{
    return cards_manager.Call("get_donation_requestable_cards").GetTexts();
}

bool CardFunctions::CanDonateCard(std::string_view cardId, int64_t donationAmount) const
{
    return cards_manager.Call("can_donate_card", cardId, donationAmount).GetBool();
}

std::optional<DateTime> CardFunctions::GetCurrentCardDonationRequestExpireTime() const
{
    const JSONNode expiry = cards_core.Call("get", "CurrentDonationRequest").GetJSONNode()["expire_time"];
    return expiry.IsValid() ? std::optional(expiry.ToDateTime()) : std::nullopt;
}

CardIds CardFunctions::ActiveDeckCards() const
{
    return cards_manager.Call("get_active_deck").GetTexts();
}

std::string CardFunctions::GetActiveCardByPosition(CardFieldPosition position) const
{
    const CardIds deck = ActiveDeckCards();
    return At(deck, static_cast<int>(position));
}

bool CardFunctions::IsInActiveDeck(std::string_view cardId) const
{
    return IndexOf(ActiveDeckCards(), cardId) >= 0;
}

CardIds CardFunctions::WithoutActiveDeck(CardIds cards) const
{
    for (const std::string& cardId : ActiveDeckCards())
        std::erase(cards, cardId);
    return cards;
}

bool CardFunctions::HasCardsInActiveDeck(const CardIds& userLoadout) const
{
    return WithoutActiveDeck(userLoadout).empty();
}

CardIds CardFunctions::OwnedCardsNotInDeck() const
{
    return WithoutActiveDeck(OwnedCards().Keys());
}

CardIds CardFunctions::CardsNotInActiveDeck() const
{
    return WithoutActiveDeck(CardsInOrder());
}

int CardFunctions::GetDeckAverageLevel() const
{
    const CardIds deck = ActiveDeckCards();
    if (deck.empty())
        return 0;

    int levels = 0;
    for (const std::string& cardId : deck)
        levels += GetCardLevel(cardId);
    return RoundHalfToEven(static_cast<float>(levels) / static_cast<float>(deck.size()));
}

bool CardFunctions::ShouldSwapBeginner(std::string_view cardId) const
{
    return cards_manager.Call("should_swap_beginner", cardId).GetBool();
}

bool CardFunctions::AnyBeginnersToSwap() const
{
    return std::ranges::any_of(ActiveDeckCards(),
                               [&](const std::string& cardId) { return ShouldSwapBeginner(cardId); });
}

CardIds CardFunctions::GetSavedBattingOrder() const
{
    return cards_manager.Call("get_Batting_order").GetTexts();
}

CardIds CardFunctions::BattingOrder() const
{
    const CardIds saved = GetSavedBattingOrder();
    return saved.empty() ? cards_manager.Call("get_active_deck_in_batting_order").GetTexts() : saved;
}

} // namespace GameServer

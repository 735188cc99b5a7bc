#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CardFieldPosition.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/state/ModuleAnswers.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "client/rules/economy/CardRarities.h"

namespace GameServer {

struct CommandContext;

// The team of either side of a match.
class ICardFunctions {
public:
    virtual ~ICardFunctions() = default;

    virtual int GetTeamLevel() const = 0;
    // By field position.
    virtual std::vector<std::string> ActiveDeckCards() const = 0;
    virtual std::vector<std::string> BattingOrder() const = 0;
    virtual std::string GetActiveCardByPosition(CardFieldPosition) const = 0;
    virtual int GetCardLevel(std::string_view cardId) const = 0;
    virtual int GetFielderCountFromTeamLevel() const = 0;
};

// The player's cards, deck, team level and salary cap. A card that the tuning lacks, and a rarity, position or card
// level outside its table, raise a LookupError.
class CardFunctions final : public TuningFacade<CardFunctions>, public ICardFunctions {
public:
    using CardIds = std::vector<std::string>;
    using LevelUpgradeRequirements = CardsTuningData::LevelUpgradeRequirements;

    struct CardLevelProgress {
        int duplicates = 0;
        // -1 at the top level.
        int required = 0;

        bool operator==(const CardLevelProgress&) const = default;
    };

    // What the player has enough of for an upgrade, which takes both.
    struct UpgradeMeans {
        bool currency = false;
        bool duplicateCards = false;

        operator bool() const { return currency && duplicateCards; }
    };

    using TuningFacade::TuningFacade;

    // What a card is.
    CardRarities GetCardRarity(std::string_view cardId) const;
    // Also the index of the world that unlocks it. Beginners have 0.
    int GetCardDivision(std::string_view cardId) const;
    CardFieldPosition GetCardFieldPosition(std::string_view cardId) const;
    bool IsCardEnabled(std::string_view cardId) const;
    int GetCardSalaryCost(std::string_view cardId) const;
    const CurrencyDict& GetDuplicateConversionRate(std::string_view cardId) const;

    // Which cards there are.
    const CardIds& CardsInOrder() const;
    const CardIds& GetCardListForPosition(CardFieldPosition) const;
    CardIds GenerateCardsAvailableAtDivision(int division) const;
    CardIds GenerateCardsAvailableAtDivisionForPosition(int division, CardFieldPosition, bool excludeBeginner,
                                                        bool onlyBeginner) const;
    vtDictionary<CardFieldPosition, CardIds> GenerateCardsAvailableAtDivisionByPosition(int division,
                                                                                        bool excludeBeginner) const;
    CardIds BuildCardUnlockListForDivision(int divisionIndex) const;

    // The collection.
    vtDictionary<std::string, OwnedCard> OwnedCards() const;
    CardIds OwnedCardsInOrder() const;
    // Of the owned ones.
    CardIds GetAllAvailableCardsByRarity(CardRarities) const;
    bool IsCardFound(std::string_view cardId) const;
    bool IsCardLocked(std::string_view cardId) const;
    bool IsCardLocked(std::string_view cardId, bool isCardFound) const;
    bool IsCardNew(std::string_view cardId) const;
    bool HasNewCards() const;
    // The legend that the hub has yet to present, or empty.
    std::string GetNewCardToDisplay() const;
    std::string GetRandomProfilePictureFromOwnedCards() const;
    int GetCardLevel(std::string_view cardId) const override;
    int GetCardDuplicateCount(std::string_view cardId) const;
    // "level" and "duplicate_count", and as 0 or 1 "is_card_found", "is_card_new" and "should_swap_beginner".
    vtDictionary<std::string, int64_t> GetCardInfo(std::string_view cardId) const;
    // GetCardInfo and GetCardMaxDuplicatesAvailable for one call into the kit.
    int GetCardInformation(std::string_view cardId, vtDictionary<std::string, int64_t>& cardInfo,
                           bool includeOwned) const;

    // Upgrades.
    int GetCardMax(CardRarities) const;
    bool IsCardAtMaxLevel(std::string_view cardId) const;
    // What leads from that level to the next. At the top level, -1 duplicates and no price.
    LevelUpgradeRequirements GetCardLevelUpgradeRequirements(std::string_view cardId, int level) const;
    LevelUpgradeRequirements GetCardLevelUpgradeRequirements(std::string_view cardId) const;
    // -1 stands for the duplicates that the player holds.
    CardLevelProgress GetCardLevelProgress(std::string_view cardId, int duplicateCount = -1) const;
    // What all remaining upgrades take. With `includeOwned` less those held, which may be more.
    int GetCardMaxDuplicatesAvailable(std::string_view cardId, bool includeOwned) const;
    int GetCardMaxDuplicatesAvailable(int level, CardRarities, int cardDupCount, bool includeOwned) const;
    UpgradeMeans CanAffordUpgrade(std::string_view cardId) const;
    bool CanAffordCurrencyForUpgrade(std::string_view cardId) const;
    bool CanAffordCardsForUpgrade(std::string_view cardId) const;
    bool CanAffordAnyUpgradesOnCards(const CardIds& cards) const;
    bool CanAffordAnyUpgradesOnActiveDeck() const;
    bool CanAffordAnyUpgrades() const;

    // Exchanges and donations.
    int64_t GetRequiredCardExchangeCost(CardRarities) const;
    // How many tokens a card takes at a time. Below 1, all at once.
    int GetCardTokenSplit() const;
    CardIds GetDonationRequestableCards() const;
    bool CanDonateCard(std::string_view cardId, int64_t donationAmount) const;
    std::optional<DateTime> GetCurrentCardDonationRequestExpireTime() const;

    // The deck.
    CardIds ActiveDeckCards() const override;
    std::string GetActiveCardByPosition(CardFieldPosition) const override;
    bool IsInActiveDeck(std::string_view cardId) const;
    bool HasCardsInActiveDeck(const CardIds& userLoadout) const;
    CardIds OwnedCardsNotInDeck() const;
    CardIds CardsNotInActiveDeck() const;
    int GetDeckAverageLevel() const;
    bool ShouldSwapBeginner(std::string_view cardId) const;
    bool AnyBeginnersToSwap() const;
    // May be empty. To show or edit the order, use BattingOrder, which falls back to the deck.
    CardIds GetSavedBattingOrder() const;
    CardIds BattingOrder() const override;

    // The team's level. A negative one reads as level 0, and one past the last gives 0 or no text.
    int GetTeamLevel() const override;
    int GetTeamLevelCount() const;
    // The total with which that level begins.
    int GetTeamXPRequirementForLevel(int level) const;
    int GetTeamXPRequirementForLevel() const;
    int GetFielderCountFromTeamLevel(int level) const;
    int GetFielderCountFromTeamLevel() const override;
    int GetEnergyFromTeamLevel(int level) const;
    std::string GetCrateRewardForTeamLevel(int level) const;
    std::string GetCrateRewardForTeamLevel() const;
    static std::string GetXPPendingRewardId(int levelIndex, std::string_view rewardId);
    int64_t GetCurrentTeamXP() const;
    int GetMaxTeamXP() const;
    bool IsTeamMaxXP() const;
    int GetTeamProgress_NextLevelTargetXP() const;
    // Changes the state without a command. Returns the levels gained.
    int UpdateTeamXP(const CommandContext&, int64_t xp, std::string& pendingRewardId) const;

    // Salaries.
    int GetSalaryCostForDeck(const CardIds& deck) const;
    int GetCurrentSalaryCost() const;
    // Both include the additions. Where the cap goes by stadium, the level is the index of a world.
    int GetSalaryCap() const;
    int GetSalaryCap(int level) const;
    bool HasExceededSalaryCap() const;
    // Against its name: true when putting the card on its position would take the deck OVER the cap.
    bool CanCardAffordSwap(std::string_view cardId) const;
    int GetAdditionalSalaryCap() const;
    int GetCurrentTemporarySeasonPassSalaryCap() const;
    // The sum of those two; GetAllAdditionalSalaryCap leaves the sum to the kit.
    int GetExtraSalaryCapAdditions() const;
    int GetAllAdditionalSalaryCap() const;
    // What the pass grants, whether or not the player has it.
    int GetTemporarySeasonPassSalaryCapAmount() const;

private:
    const CardsTuningData::CardDef& Definition(std::string_view cardId) const;
    const std::vector<LevelUpgradeRequirements>& Upgrades(CardRarities) const;
    bool IsAvailableAtDivision(std::string_view cardId, int division) const;
    CardIds WithoutActiveDeck(CardIds cards) const;
};

} // namespace GameServer

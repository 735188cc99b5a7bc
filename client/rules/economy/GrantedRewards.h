#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"

namespace GameServer {

// Everything that one outcome gave the player. An empty text stands for none.
struct GrantedRewards {
    struct ICard {
        bool isNew = false;
        int count = 0;
        std::string id;

        std::string ToString() const;
    };
    struct Card : ICard {};
    struct Equipment : ICard {};

    struct ChoiceReward {
        std::string choice1;
        std::string choice2;
        int amount = 0;
    };

    // What was given in place of the duplicates of a card at its highest level.
    struct MaxDupeCardReward {
        static constexpr std::string_view rewardCurrencyKey = "Regular";

        CurrencyDict rewardAmount;
        int count = 0;

        int64_t GetRegularCurrencyAmount() const { return rewardAmount.ValueOr(rewardCurrencyKey, 0); }
    };

    vtDictionary<std::string, Card> cardsMap;
    vtDictionary<std::string, Equipment> equipmentMap;
    vtDictionary<std::string, MaxDupeCardReward> duplicateCardConversionReward;
    vtDictionary<std::string, MaxDupeCardReward> duplicateEquipmentConversionReward;
    // Under the id of the card whose duplicates completed the exchange.
    vtDictionary<std::string, Card> cardExchangeReward;
    vtDictionary<std::string, Equipment> equipmentExchangeReward;
    // Under the id of the pending reward that claims the choice.
    vtDictionary<std::string, ChoiceReward> batChoiceReward;
    vtDictionary<std::string, ChoiceReward> cardChoiceReward;
    vtDictionary<std::string, int> boosts;
    CurrencyDict currency;
    // In the order of presentation.
    std::vector<Card> cards;
    std::vector<Equipment> equipment;
    vtDictionary<std::string, int> bats;
    std::vector<std::string> emotes;
    std::vector<std::string> portraits;
    std::vector<std::string> homeRuns;
    std::vector<std::string> ballTrails;
    int totalCardCount = 0;
    int totalEquipmentCount = 0;
    int totalBats = 0;
    int totalEmotes = 0;
    int totalPortraits = 0;
    int totalHomeRuns = 0;
    int totalBallTrails = 0;
    int salaryCapIncrease = 0;
    int clubMedals = 0;
    CurrencyDict totalExchangeRewards;
    std::string rewardId;
    std::string crateVisualKey;
    bool canShowAdBonus = true;
    std::string rewardError;
    // Confirms that the player has seen them. Only what is to be revealed has one.
    std::string receipt;

    // None for an answer that tells of no reward. Throws an InvalidCommandException when there is no node.
    static std::optional<GrantedRewards> FromJSONNode(const QSDK::JSONNode&);
    static bool IsExchangeReward(std::string_view currencyKey);

    // An id that comes again keeps its first `isNew` and stands in the list again; all its entries show the sum.
    void AddCard(const std::string& cardId, bool isNew, int count);
    void AddEquipment(const std::string& equipmentId, bool isNew, int count);
    void AddBat(std::string_view batId, int count);
    void AddChoiceCard(std::string_view pendingId, std::string choice1, std::string choice2, int amount);
    void AddChoiceBat(std::string_view pendingId, std::string choice1, std::string choice2, int amount);
    // `reward` is for one duplicate. Returns the coins for all of them.
    int64_t AddDuplicatedConversionReward(std::string_view cardId, const CurrencyDict& reward, int count);

    bool HasCurrency() const;
    // Boosts and choices do not count here.
    bool IsOnlyCurrency() const;
    // Goes by the currency and the totals alone.
    bool Empty() const;
    int64_t GetCurrencyRewardFromDuplicates() const;

    // Holds all that either gave. The first one's picture and error come before the second one's.
    GrantedRewards operator+(const GrantedRewards&) const;

    static void MarkFields(Marks<GrantedRewards>&);
};

BOOST_DESCRIBE_STRUCT(GrantedRewards::ICard, (), (isNew, count, id))
BOOST_DESCRIBE_STRUCT(GrantedRewards::Card, (GrantedRewards::ICard), ())
BOOST_DESCRIBE_STRUCT(GrantedRewards::Equipment, (GrantedRewards::ICard), ())
BOOST_DESCRIBE_STRUCT(GrantedRewards::ChoiceReward, (), (choice1, choice2, amount))
BOOST_DESCRIBE_STRUCT(GrantedRewards::MaxDupeCardReward, (), (rewardAmount, count))
BOOST_DESCRIBE_STRUCT(GrantedRewards, (),
                      (cardsMap, equipmentMap, duplicateCardConversionReward, duplicateEquipmentConversionReward,
                       cardExchangeReward, equipmentExchangeReward, batChoiceReward, cardChoiceReward, boosts, currency,
                       cards, equipment, bats, emotes, portraits, homeRuns, ballTrails, totalCardCount,
                       totalEquipmentCount, totalBats, totalEmotes, totalPortraits, totalHomeRuns, totalBallTrails,
                       salaryCapIncrease, clubMedals, totalExchangeRewards, rewardId, crateVisualKey, canShowAdBonus,
                       rewardError))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::GrantedRewards>();

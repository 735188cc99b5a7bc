#pragma once

#include "client/Prelude.h"
#include "client/rules/core/EquipmentType.h"
#include "client/rules/economy/CardFunctions.h"

namespace GameServer {

// What either side of a match wears. An empty slot has no text and level 0.
class IEquipmentFunctions {
public:
    virtual ~IEquipmentFunctions() = default;

    virtual std::string GetEquipmentByType(EquipmentType) const = 0;
    virtual int GetEquipmentLevelByType(EquipmentType) const = 0;
    // Both in the order of EquipmentType.
    std::vector<std::string> GetAllEquipment() const;
    std::vector<int> GetAllEquipmentLevels() const;
};

// The player's equipment. Items are collected and upgraded like cards, and the kit calls their ids card ids.
class EquipmentFunctions final : public TuningFacade<EquipmentFunctions>, public IEquipmentFunctions {
public:
    using TuningFacade::TuningFacade;

    int GetEquipmentUnlockLevel() const;
    bool GetIsEquipmentUnlocked() const;
    bool ShouldShowEquipmentCrates() const;

    // What an item is. GetTypeById raises a FormatError for one that fits no slot.
    EquipmentType GetTypeById(std::string_view cardId) const;
    EquipmentRarities GetCardRarity(std::string_view cardId) const;
    int64_t GetSalaryCost(std::string_view cardId) const;
    CurrencyDict GetCostForIndex(std::string_view equipmentId, int optionIndex) const;
    // Owned or not, after one empty entry: the choice to wear nothing.
    std::vector<std::string> GetAllEquipmentOfType(EquipmentType) const;

    // What the player has.
    std::string GetEquipmentByType(EquipmentType) const override;
    int GetEquipmentLevelByType(EquipmentType) const override;
    std::optional<EquipmentData> GetEquipmentData(std::string_view cardId) const;
    int GetEquipmentLevel(std::string_view cardId) const;
    // Both count duplicates.
    int GetEquipmentCountById(std::string_view equipmentId) const;
    int GetTotalCountByType(EquipmentType) const;
    bool IsEquipmentNew(std::string_view cardId) const;
    int GetNewCount() const;
    bool HasMaxEquipment() const;

    // Upgrades, each from that level to the next. Level -1 is the item's own.
    int64_t GetDuplicatesNeededForLevel(std::string_view cardId, int level) const;
    CurrencyDict GetCurrencyNeededForLevel(std::string_view cardId, int level) const;
    // A caller that has the item's record spares a call into the kit.
    CardFunctions::LevelUpgradeRequirements
    GetCardLevelUpgradeRequirements(std::string_view cardId, int level = -1,
                                    std::optional<EquipmentData> equipmentData = {}) const;
    CardFunctions::CardLevelProgress GetCardLevelProgress(std::string_view cardId) const;
    CardFunctions::UpgradeMeans CanAffordUpgrade(std::string_view cardId) const;
    bool IsCardAtMaxLevel(std::string_view cardId) const;
    int64_t GetCardsRequiredForMax(std::string_view cardId) const;
    int GetCardMaxDuplicatesAvailable(std::string_view cardId, bool includeOwned) const;
    int64_t GetRequiredCardExchangeCost(EquipmentRarities) const;
};

} // namespace GameServer

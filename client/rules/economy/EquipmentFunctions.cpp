#include "client/rules/economy/EquipmentFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/tuning/EquipmentTuningData.h"
#include "engine/base/Lists.h"

namespace GameServer {

using Registry::equipment_core;
using Registry::equipment_manager;

namespace {

constexpr int kOwnLevel = -1;
constexpr EquipmentType kSlots[] = {EquipmentType::Helmet, EquipmentType::Glove, EquipmentType::Shoes,
                                    EquipmentType::Jersey};

} // namespace

std::vector<std::string> IEquipmentFunctions::GetAllEquipment() const
{
    std::vector<std::string> items;
    for (const EquipmentType slot : kSlots)
        items.push_back(GetEquipmentByType(slot));
    return items;
}

std::vector<int> IEquipmentFunctions::GetAllEquipmentLevels() const
{
    std::vector<int> levels;
    for (const EquipmentType slot : kSlots)
        levels.push_back(GetEquipmentLevelByType(slot));
    return levels;
}

int EquipmentFunctions::GetEquipmentUnlockLevel() const
{
    return equipment_manager.Call("get_equipment_unlock_level").GetInt();
}

bool EquipmentFunctions::GetIsEquipmentUnlocked() const
{
    return GetEquipmentUnlockLevel() <= CardFunctions(m_tuning).GetTeamLevel();
}

bool EquipmentFunctions::ShouldShowEquipmentCrates() const
{
    return equipment_core.Call("should_show_equipment_crates").GetBool();
}

EquipmentType EquipmentFunctions::GetTypeById(std::string_view cardId) const
{
    return ParseEnum<EquipmentType>(equipment_manager.Call("get_equipment_type_by_id", cardId).GetString());
}

EquipmentRarities EquipmentFunctions::GetCardRarity(std::string_view cardId) const
{
    return static_cast<EquipmentRarities>(equipment_manager.Call("get_card_rarity", cardId).GetInt());
}

int64_t EquipmentFunctions::GetSalaryCost(std::string_view cardId) const
{
    return equipment_manager.Call("get_salary_cost", cardId).GetLong();
}

CurrencyDict EquipmentFunctions::GetCostForIndex(std::string_view equipmentId, int optionIndex) const
{
    return equipment_manager.Call("get_cost_for_index", equipmentId, optionIndex).GetCurrency();
}

std::vector<std::string> EquipmentFunctions::GetAllEquipmentOfType(EquipmentType type) const
{
    std::vector<std::string> items = equipment_manager.Call("get_all_equipment_of_type", EnumName(type)).GetTexts();
    InsertAt(items, 0, "");
    return items;
}

std::string EquipmentFunctions::GetEquipmentByType(EquipmentType type) const
{
    return equipment_core.Call("get_equipment_by_type", EnumName(type)).GetString();
}

int EquipmentFunctions::GetEquipmentLevelByType(EquipmentType type) const
{
    return equipment_core.Call("get_equipment_level_by_type", EnumName(type)).GetInt();
}

std::optional<EquipmentData> EquipmentFunctions::GetEquipmentData(std::string_view cardId) const
{
    return equipment_core.Call("get_equipment_data", cardId).GetRecord<EquipmentData>();
}

int EquipmentFunctions::GetEquipmentLevel(std::string_view cardId) const
{
    return equipment_core.Call("get_equipment_level", cardId).GetInt();
}

int EquipmentFunctions::GetEquipmentCountById(std::string_view equipmentId) const
{
    return equipment_manager.Call("get_card_duplicate_count", equipmentId).GetInt();
}

int EquipmentFunctions::GetTotalCountByType(EquipmentType type) const
{
    int count = 0;
    for (const std::string& equipmentId : GetAllEquipmentOfType(type))
        count += GetEquipmentCountById(equipmentId);
    return count;
}

bool EquipmentFunctions::IsEquipmentNew(std::string_view cardId) const
{
    return equipment_core.Call("get_is_equipment_new", cardId).GetBool();
}

int EquipmentFunctions::GetNewCount() const
{
    return equipment_core.Call("get_new_equipment_count").GetInt();
}

bool EquipmentFunctions::HasMaxEquipment() const
{
    return equipment_core.Call("has_max_equipment").GetBool();
}

int64_t EquipmentFunctions::GetDuplicatesNeededForLevel(std::string_view cardId, int level) const
{
    return equipment_manager.Call("get_duplicates_needed_for_level", cardId, level).GetLong();
}

CurrencyDict EquipmentFunctions::GetCurrencyNeededForLevel(std::string_view cardId, int level) const
{
    return equipment_manager.Call("get_currency_needed_for_level", cardId, level).GetCurrency();
}

CardFunctions::LevelUpgradeRequirements
EquipmentFunctions::GetCardLevelUpgradeRequirements(std::string_view cardId, int level,
                                                    std::optional<EquipmentData> equipmentData) const
{
    if (level == kOwnLevel && !equipmentData)
        equipmentData = GetEquipmentData(cardId);
    if (level == kOwnLevel && equipmentData)
        level = equipmentData->Level;
    return {.Duplicates = static_cast<int>(GetDuplicatesNeededForLevel(cardId, level)),
            .Price = GetCurrencyNeededForLevel(cardId, level)};
}

CardFunctions::CardLevelProgress EquipmentFunctions::GetCardLevelProgress(std::string_view cardId) const
{
    return {.duplicates = static_cast<int>(GetEquipmentData(cardId).value_or(EquipmentData()).Duplicates),
            .required = static_cast<int>(GetDuplicatesNeededForLevel(cardId, kOwnLevel))};
}

CardFunctions::UpgradeMeans EquipmentFunctions::CanAffordUpgrade(std::string_view cardId) const
{
    const JSONNode enough = equipment_manager.Call("can_afford_upgrade", cardId).GetJSONNode();
    return {.currency = enough["currency"].GetLong() != 0, .duplicateCards = enough["duplicateCards"].GetLong() != 0};
}

bool EquipmentFunctions::IsCardAtMaxLevel(std::string_view cardId) const
{
    const int level = GetEquipmentLevel(cardId);
    return level >= std::ssize(At(m_tuning->equipment->UpgradeRequirements, static_cast<int>(GetCardRarity(cardId))));
}

int64_t EquipmentFunctions::GetCardsRequiredForMax(std::string_view cardId) const
{
    return equipment_manager.Call("get_cards_required_for_max", cardId).GetLong();
}

int EquipmentFunctions::GetCardMaxDuplicatesAvailable(std::string_view cardId, bool includeOwned) const
{
    return equipment_core.Call("get_Card_max_duplicates_available", cardId, includeOwned).GetInt();
}

int64_t EquipmentFunctions::GetRequiredCardExchangeCost(EquipmentRarities rarity) const
{
    return equipment_manager.Call("get_required_card_exchange_cost", static_cast<int>(rarity)).GetLong();
}

} // namespace GameServer

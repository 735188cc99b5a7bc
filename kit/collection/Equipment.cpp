// The team's gear. The client asks about items that the player lacks too, and about "", its entry for an empty slot.

#include "kit/collection/Upgrades.h"
#include "kit/core/Rule.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Collection kGear = Collection::Equipment;
constexpr int64_t kCurrentLevel = -1;
constexpr int64_t kAnyRarity = 5;

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["Equipment"];
}

Node Definition(const Game& game, Text item)
{
    return Definitions(game, kGear)[item];
}

std::string SlotOf(const Game& game, Text item)
{
    return Definition(game, item)["EquipmentType"].Text("");
}

std::string ItemInSlot(const Game& game, Text slot)
{
    return game.Data("Equipment")["ActiveEquipment"][slot].Text("");
}

Ids AllItems(const Game& game)
{
    Ids items = Definitions(game, kGear).Keys();
    std::erase_if(items, [&](Text item) { return !Definition(game, item)["Enabled"].Bool(); });
    return items;
}

Ids ItemsForSlot(const Game& game, Text slot)
{
    Ids items = AllItems(game);
    std::erase_if(items, [&](Text item) { return SlotOf(game, item) != slot; });
    return items;
}

int64_t CountNew(const Game& game)
{
    return std::ranges::count_if(Owned(game, kGear).Children(), [&](const Node& item) {
        return item["New"].Bool() && Definition(game, item.Key()).Exists();
    });
}

// Without an item, whether any is.
bool IsNew(const Game& game, std::optional<Text> item)
{
    return item ? Owned(game, kGear)[*item]["New"].Bool(false) : CountNew(game) > 0;
}

json::object ItemData(const Game& game, Text item)
{
    return {{"CardId", item},
            {"Level", ItemLevel(game, kGear, item)},
            {"Duplicates", ItemCopies(game, kGear, item)},
            {"New", IsNew(game, item)},
            {"Locked", !Owned(game, kGear).Has(item)}};
}

Node Step(const Game& game, Text item, int64_t level)
{
    return UpgradeStep(game, kGear, item, level == kCurrentLevel ? ItemLevel(game, kGear, item) : level);
}

int64_t CopiesToTop(const Game& game, Text item, bool subtractsHeld)
{
    int64_t copies = subtractsHeld ? -ItemCopies(game, kGear, item) : 0;
    for (int64_t level = ItemLevel(game, kGear, item); Step(game, item, level).Exists(); ++level)
        copies += Step(game, item, level)["Duplicates"].Int();
    return copies;
}

bool NeedsNoMoreCopies(const Game& game)
{
    return std::ranges::all_of(AllItems(game), [&](Text item) { return CopiesStillUseful(game, kGear, item) == 0; });
}

void PutInSlot(Game& game, Text slot, Text item)
{
    const Edit section = game.Data("Equipment");
    Require(section["ActiveEquipment"].Has(slot), "No such slot");
    section["ActiveEquipment"][slot].Set(item);
    section["ActiveEquipmentLevels"][slot].Set(Owned(game, kGear)[item]["Level"].Int(0));
}

// An update may have dropped what the team wears.
void TakeOffDropped(Game& game, const SessionStarted&)
{
    for (const std::string& slot : game.Data("Equipment")["ActiveEquipment"].Keys())
        if (const std::string item = ItemInSlot(game, slot); !item.empty() && SlotOf(game, item) != slot)
            PutInSlot(game, slot, "");
}

void MarkViewed(Game& game, Text item)
{
    if (IsNew(game, item))
        Owned(game, kGear)[item]["New"].Set(false);
}

void Wear(Game& game, Text item)
{
    Require(IsEquipmentUnlocked(game), "The team's level is too low for equipment");
    Require(Owned(game, kGear).Has(item), "Not the player's equipment");
    PutInSlot(game, SlotOf(game, item), item);
    MarkViewed(game, item);
}

json::object LevelUp(Game& game, Text item)
{
    json::object answer = Upgrade(game, kGear, item);
    if (const std::string slot = SlotOf(game, item); ItemInSlot(game, slot) == item)
        PutInSlot(game, slot, item);
    return answer;
}

// Without a count, all the copies that each can use.
json::object GrantItems(Game& game, const Ids& items, std::optional<int64_t> count = {})
{
    Rewards rewards;
    for (const std::string& item : items)
        rewards.equipment.Add(item, count.value_or(CopiesStillUseful(game, kGear, item)));
    return Grant(game, rewards);
}

json::object GrantRarity(Game& game, int64_t rarity)
{
    Ids items = AllItems(game);
    if (rarity != kAnyRarity)
        std::erase_if(items, [&](Text item) { return Definition(game, item)["Rarity"].Int() != rarity; });
    return GrantItems(game, items);
}

void ClearAll(Game& game)
{
    Owned(game, kGear).Set(json::object());
    game.Kit("Equipment")["OpenedCrates"].Set(0);
    for (const std::string& slot : game.Data("Equipment")["ActiveEquipment"].Keys())
        PutInSlot(game, slot, "");
}

const Listener<SessionStarted> kTakeOffDropped{TakeOffDropped};

const Module<"equipment_core"> kCore{
    {"get_equipment_data", ItemData},
    {"get_equipment_level", [](const Game& game, Text item) { return ItemLevel(game, kGear, item); }},
    {"get_equipment_by_type", ItemInSlot},
    {"get_equipment_level_by_type",
     [](const Game& game, Text slot) { return game.Data("Equipment")["ActiveEquipmentLevels"][slot].Int(0); }},
    {"get_new_equipment_count", CountNew},
    {"get_is_equipment_new", IsNew},
    {"get_Card_max_duplicates_available", CopiesToTop},
    {"has_max_equipment", NeedsNoMoreCopies},
    {"should_show_equipment_crates", IsEquipmentUnlocked},
};

const Module<"equipment_manager"> kManager{
    {"get_all_equipment_of_type", ItemsForSlot},
    {"get_equipment_type_by_id", SlotOf},
    {"get_equipment_unlock_level", [](const Game& game) { return Rules(game)["UnlockLevel"].Int(); }},
    {"can_afford_upgrade", [](const Game& game, Text item) { return CanAffordUpgrade(game, kGear, item); }},
    {"get_duplicates_needed_for_level",
     [](const Game& game, Text item, int64_t level) { return Step(game, item, level)["Duplicates"].Int(-1); }},
    {"get_currency_needed_for_level",
     [](const Game& game, Text item, int64_t level) { return Bag(Step(game, item, level)["Price"]); }},
    {"get_cards_required_for_max", [](const Game& game, Text item) { return CopiesToTop(game, item, false); }},
    {"get_card_duplicate_count", [](const Game& game, Text item) { return ItemCopies(game, kGear, item); }},
    {"get_card_rarity", [](const Game& game, Text item) { return Definition(game, item)["Rarity"].Int(0); }},
    {"get_salary_cost", [](const Game& game, Text item) { return Definition(game, item)["SalaryCost"].Int(0); }},
    {"get_required_card_exchange_cost",
     [](const Game& game, int64_t rarity) { return Rules(game)["ExchangeCostByRarity"].AtOrLast(rarity).Int(); }},
};

const Commands kCommands{
    {"LevelUpEquipment", LevelUp},
    {"SetActiveEquipment", Wear},
    {"UnsetActiveEquipment", [](Game& game, Text slot) { PutInSlot(game, slot, ""); }},
    {"SetEquipmentViewed", MarkViewed},
    {"IncrementOpenedEquipmentCrates", [](Game& game) { game.Kit("Equipment")["OpenedCrates"].Add(1); }},
    {"Debug_GrantAllEquipment", [](Game& game, int64_t count) { return GrantItems(game, AllItems(game), count); }},
    {"Debug_GrantMaxEquipment", [](Game& game) { return GrantRarity(game, kAnyRarity); }},
    {"Debug_GrantMaxEquipmentOfRarity", GrantRarity},
    {"DEBUG_GrantMaxEquipmentOfCardId", [](Game& game, Text item) { return GrantItems(game, {std::string(item)}); }},
    {"DEBUG_ClearEquipmentData", ClearAll},
};

} // namespace
} // namespace kit

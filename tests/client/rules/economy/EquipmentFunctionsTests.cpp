/*
 * Questions EquipmentFunctions about item data, worn items, upgrade costs and the team level that
 * opens equipment. The first two tests use a RichPlayer whose glove_leather is at level 2 with 3
 * duplicates, and most of the upgrade numbers build on that. The last one starts from a plain
 * RulesStage, since there equipment must still be locked.
 */
#include "client/rules/economy/EquipmentFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using enum EquipmentType;

TEST(Equipment, TellsWhatItemsAreAndWhatThePlayerWears)
{
    RichPlayer player;
    const EquipmentFunctions gear = player.api.Equipment();

    // The glove list opens with an empty id, so four gloves give a size of 5. What the player
    // wears comes as four slots, empty ones included, and the levels follow the same order:
    // glove_leather sits in the second slot with level 2.
    const std::vector questions{
        ASK(gear.GetEquipmentUnlockLevel(), "6", "0"),
        ASK(gear.ShouldShowEquipmentCrates(), "true", "false"),
        ASK(gear.GetTypeById("shoes_carbon"), "Shoes", "FormatError"),
        ASK(gear.GetCardRarity("shoes_starlight"), "LEGENDARY", "ROOKIE"),
        ASK(gear.GetSalaryCost("shoes_carbon"), "3", "0"),
        ASK(gear.GetCostForIndex("jersey_canvas", 1), "{Regular:900}", "{}"),
        ASK(gear.GetAllEquipmentOfType(Glove), "[,glove_canvas,glove_leather,glove_carbon,glove_starlight]", "[]"),
        ASK(gear.GetAllEquipmentOfType(Glove).size(), "5", "1"),
        ASK(gear.GetAllEquipment(), "[,glove_leather,,]", "[,,,]"),
        ASK(gear.GetAllEquipmentLevels(), "[0,2,0,0]", "[0,0,0,0]"),
        ASK(gear.GetEquipmentData("glove_leather"),
            "{Duplicates:3,CardId:glove_leather,Level:2,New:false,Locked:false}", "null"),
        ASK(gear.GetEquipmentLevel("glove_leather"), "2", "0"),
        ASK(gear.GetEquipmentCountById("glove_leather"), "3", "0"),
        ASK(gear.GetTotalCountByType(Glove), "18", "0"),
        ASK(gear.IsEquipmentNew("glove_canvas"), "true", "false"),
        ASK(gear.IsEquipmentNew("glove_leather"), "false"),
        ASK(gear.GetNewCount(), "15", "0"),
        ASK(gear.HasMaxEquipment(), "false"),
        ASK(gear.GetRequiredCardExchangeCost(EquipmentRarities::ALLSTAR), "40", "0"),
    };
    ExpectAnswers(player, questions);
}

TEST(Equipment, TellsWhatUpgradesTakeUpToTheTopLevel)
{
    RichPlayer player;
    const EquipmentFunctions gear = player.api.Equipment();
    // The duplicates must be granted first, as the upgrades below use them up.
    player.Do("DEBUG_GrantMaxEquipmentOfCardId", "shoes_canvas");
    // Nine upgrades lead to the top level, and the check before each one shows that it is not
    // reached early.
    for (int level = 1; level < 10; ++level) {
        EXPECT_FALSE(gear.IsCardAtMaxLevel("shoes_canvas")) << level;
        player.Do("LevelUpEquipment", "shoes_canvas");
    }
    const EquipmentData atLevel5{.Level = 5};

    // Requirements are looked up by the level an item has now: 4 duplicates at level 2, 6 at level
    // 3. A level of -1 means the level in the data passed along, here 5 with 16 duplicates, while
    // an explicit 3 wins over that data. With 3 of 4 duplicates glove_leather has the currency but
    // not the upgrade. At the top level the required count is -1. Of the 251 cards needed for the
    // maximum 3 are there, so 248 can still be used.
    const std::vector questions{
        ASK(gear.GetDuplicatesNeededForLevel("glove_leather", 3), "6", "0"),
        ASK(gear.GetCurrencyNeededForLevel("glove_leather", 3), "{Regular:200}", "{}"),
        ASK(gear.GetCardLevelUpgradeRequirements("glove_leather"), "{Duplicates:4,Price:{Regular:100},XP:0}",
            "{Duplicates:0,Price:{},XP:0}"),
        ASK(gear.GetCardLevelUpgradeRequirements("glove_leather", -1, atLevel5).Duplicates, "16", "0"),
        ASK(gear.GetCardLevelUpgradeRequirements("glove_leather", 3, atLevel5).Duplicates, "6", "0"),
        ASK(gear.GetCardLevelProgress("glove_leather").duplicates, "3", "0"),
        ASK(gear.GetCardLevelProgress("glove_leather").required, "4", "0"),
        ASK(gear.GetCardLevelProgress("shoes_canvas").required, "-1", "0"),
        ASK(gear.IsCardAtMaxLevel("shoes_canvas"), "true", "false"),
        ASK(bool(gear.CanAffordUpgrade("glove_canvas")), "true", "false"),
        ASK(bool(gear.CanAffordUpgrade("glove_leather")), "false"),
        ASK(gear.CanAffordUpgrade("glove_leather").currency, "true", "false"),
        ASK(gear.GetCardsRequiredForMax("glove_leather"), "251", "0"),
        ASK(gear.GetCardMaxDuplicatesAvailable("glove_leather", true), "248", "0"),
    };
    ExpectAnswers(player, questions);
}

TEST(Equipment, OpensWithItsTeamLevel)
{
    RulesStage player;
    // Equipment opens at level 6. One XP short of that level's requirement it stays locked, and
    // the single point added next opens it.
    player.Do("Debug_AddTeamXP", player.api.Cards().GetTeamXPRequirementForLevel(6) - 1);
    EXPECT_FALSE(player.api.Equipment().GetIsEquipmentUnlocked());
    player.Do("Debug_AddTeamXP", 1);
    EXPECT_TRUE(player.api.Equipment().GetIsEquipmentUnlocked());
}

} // namespace
} // namespace GameServer

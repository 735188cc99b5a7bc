#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/state/ModuleAnswers.h"
#include "client/session/Tuning.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/assets/Resources.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Sprite.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;

TEST(NumericUpgrade, ReadsItsLastValueBeyondItsEndAndZeroWithoutOne)
{
    const NumericUpgrade table{{10, 20, 30}};
    EXPECT_EQ(table.GetUpgradeValue(1), 10);
    EXPECT_EQ(table.GetUpgradeValue(7), 30);
    EXPECT_EQ(table.GetMaxUpgradeValue(), 30);
    EXPECT_THROW(table.GetUpgradeValue(0), LookupError);
    EXPECT_EQ(NumericUpgrade().GetMaxUpgradeValue(), 0);
    EXPECT_EQ(NumericUpgrade().GetUpgradeValueAsString(3), "0");
}

TEST(NumericUpgrade, WritesAChangeWithOneSign)
{
    const NumericUpgrade table{{10, 25, 20}};
    EXPECT_EQ(table.GetValueChangeAtLevelIncreaseAsString(1, 1), "+15");
    EXPECT_EQ(table.GetValueChangeAtLevelIncreaseAsString(2, 1), "-5");
    EXPECT_EQ(table.GetValueChangeAtLevelIncreaseAsString(3, 1), "");
    EXPECT_EQ(table.GetUpgradeValueLerpAsString(1, 2, 0.5f), "17");
    EXPECT_EQ(table.GetChangeValueLerpAsString(2, 3, 0.5f), "-2");
    EXPECT_EQ(table.GetChangeValueLerpAsString(2, 3, 0.1f), "+0");
}

struct SmallCardTuning : Test, Stage {
    SmallCardTuning()
    {
        WriteContent("resources/Knuckler.asset", R"({"class": "PitchData", "pitchNameKey": "KNUCKLER"})");
        WriteContent("resources/Cards.asset", R"({"class": "CardTuning",
            "catcher": [{"id": "Rook", "battingAttributes": {"hitDoorSize": [5, 6]},
                         "fieldingAttributes": {"fielderSizePercentage": [7]}}],
            "pitcher": [{"id": "Ace", "battingAttributes": {"hitDoorSize": [1]}, "pitchingAttributes": [
                {"pitch": "Knuckler", "pitchEffectiveness": [30, 40]},
                {"pitch": "Knuckler", "id": "arc", "pitchEffectiveness": [50]}]}]})");
        cards = Resources::Find<CardTuning>("Cards");
    }

    Ref<CardTuning> cards;
};

TEST_F(SmallCardTuning, ListsByPositionAndKnowsNoOtherCard)
{
    EXPECT_THAT(cards->GetAllCards(), ElementsAre("Ace", "Rook"));
    EXPECT_THAT(cards->GetEffectivenessValues("Ace", 2), ElementsAre(40, 50));
    EXPECT_FALSE(cards->GetHeadMesh("Ace") || cards->GetBodyMesh("Ace") || cards->GetHeadMaterial("Ace"));
    EXPECT_THROW(cards->GetHitDoorSize("Nobody", 1), vtKeyNotFoundException<std::string>);

    cards->rightfield = {{.id = "Ace"}};
    EXPECT_THROW(cards->OnLoaded(), vtArgumentException<std::string>);
}

TEST_F(SmallCardTuning, ACardsStatsAreItsFilledTablesByNameAndMergeForAComparison)
{
    const CardUpgrades& ace = cards->GetCardUpgrades("Ace");
    EXPECT_THAT(ace.GetNames(), ElementsAre("arc", "Batting", "KNUCKLER"));
    EXPECT_EQ(ace.GetUpgradeValue("KNUCKLER", 2), "40");
    EXPECT_EQ(cards->GetPitchingAttributes("Ace")[1].pitchEffectiveness.name, "arc");

    CardUpgrades rook = cards->GetCardUpgrades("Rook");
    rook.MergeUpgrades(ace);
    rook.MergeUpgrades(ace);
    EXPECT_THAT(rook.GetNames(), ElementsAre("arc", "Batting", "Fielding", "KNUCKLER"));
    EXPECT_FALSE(rook[0].HasData());
    EXPECT_THAT(rook[1].upgradeValues, ElementsAre(5, 6));
    EXPECT_EQ(cards->GetCardUpgrades("Rook").Count(), 2);
}

TEST_F(SmallCardTuning, TwoPitchesOfOneNameAreRefused)
{
    cards->pitcher[0].pitchingAttributes[1].id = "";
    EXPECT_THROW(cards->GetCardUpgrades("Ace"), vtArgumentException<std::string>);
}

struct ShippedTuning : Test, Stage {
    ShippedTuning()
        : Stage(Content::Shipped)
    {
        Tuning::Init();
    }
};

TEST_F(ShippedTuning, ACardDressesItsPlayer)
{
    const Ref<CardTuning> cards = Tuning::cards();
    const std::string id = "Pitcher3";
    std::vector<std::string> parts;
    for (const auto part : {&CardTuning::GetHeadMesh, &CardTuning::GetHatMesh, &CardTuning::GetHelmetMesh,
                            &CardTuning::GetGloveMesh, &CardTuning::GetBodyMesh})
        parts.push_back(((*cards).*part)(id)->Name());
    EXPECT_THAT(parts, ElementsAre("Head", "Hat", "Helmet", "Glove", "Body"));
    EXPECT_EQ(cards->GetHeadMaterial(id)->Name(), "skin0_hair3");
    EXPECT_EQ(cards->GetCardSpriteSAO(id)->Name(), "card_pitcher3");
}

TEST_F(ShippedTuning, AnItemDescribesItsEffectAtItsLevel)
{
    const auto& item = Tuning::equipmentTuning()->GetEquipmentById("glove_carbon");
    const EquipmentStat stat = item.equipmentData->GetStatDetails(item, {.Level = 10}).at(0);
    EXPECT_THAT(stat.infoButtonDescriptionLocalized, HasSubstr("counts 66% less"));

    BaseEquipmentData& effect = *stat.equipmentData;
    effect.mapProgressBarPercentage = true;
    EXPECT_FLOAT_EQ(effect.GetDisplayEquipmentMultiplierForLevel(4, false), 42);
    EXPECT_FLOAT_EQ(effect.GetDisplayEquipmentMultiplierForLevel(4, true), 1.f / 3);
}

TEST_F(ShippedTuning, AFieldLeadsToItsWorldBeforeAnyThemeWorld)
{
    const Ref<WorldTuning> worlds = Tuning::worlds();
    const std::string field = worlds->GetFieldScenePath(worlds->GetWorldIndexById("harbor_field"));
    worlds->ThemeWorlds = {{.Id = "spooky_harbor", .fieldScene = field}, {.Id = "moon", .fieldScene = "Moon"}};

    EXPECT_EQ(worlds->GetWorldDataFromFieldName(field)->Name(), "Harbor Field");
    EXPECT_EQ(worlds->GetWorldDataFromFieldName("Moon")->Id, "moon");
    EXPECT_EQ(worlds->GetWorldDataFromFieldName("Mars"), nullptr);
    EXPECT_EQ(worlds->GetWorldIndexById("moon"), -1);
}

} // namespace

#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "tests/support/MatchStage.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

// The shipped items, while the player bats with a starter card. Each must be noticed from its first level.
namespace {

using testing::AllOf, testing::Gt, testing::Lt;

constexpr int kBatter = 0;
constexpr int kFielders = 1;

struct GearTest : MatchStage, testing::Test {
    GearTest()
    {
        Start();
        AwaitPhase(MatchPhases::TURN);
    }

    static Ref<BaseEquipmentData> Effect(const std::string& item)
    {
        return Tuning::equipmentTuning()->GetEquipmentById(item).equipmentData;
    }

    // What the measure is while that side wears only that item, as a multiple of what it is without.
    float Ratio(const std::function<float()>& measure, int side, const std::string& item, int level = 1)
    {
        *match->EquipmentManager = {};
        const float without = measure();
        match->EquipmentManager->Wear(side, Effect(item), level);
        return measure() / without;
    }
};

TEST_F(GearTest, TheCanvasHelmetSlowsPitchesToItsWearerOnlyWhileBehindAndUpToALimit)
{
    float speed = 0;
    match->Ball->OnPitched.Add([&](float pitched, Ref<PitchData>) { speed = pitched; });
    const auto pitch = [&] {
        match->Ball->Pitch({}, {}, match->pitcher->GetCurrentPitchData(), 50, match);
        return speed;
    };

    for (const auto& [deficit, ratio] : {std::pair{-2, 1.f}, {0, 1.f}, {2, 0.92f}, {9, 0.75f}}) {
        match->scores = {5, 5 + deficit};
        EXPECT_NEAR(Ratio(pitch, kBatter, "helmet_canvas"), ratio, 1e-4) << deficit;
        EXPECT_EQ(Ratio(pitch, kFielders, "helmet_canvas"), 1) << deficit;
    }
}

TEST_F(GearTest, TheLeatherHelmetTakesOneDrawForEachSetOfFieldersAndKeepsOneOff)
{
    match->EquipmentManager->Wear(kFielders, Effect("helmet_leather"), 1);
    vtRandom mirror = match->NetRandom().Equipment;
    match->RandomizeFielders();

    match->EquipmentManager->Wear(kBatter, Effect("helmet_leather"), 1);
    for (int i = 0; i < 500; ++i) {
        match->RandomizeFielders();
        ASSERT_EQ(match->fieldersFieldPositionMap.size(), mirror.Next(100) <= 12 ? 1u : 2u) << i;
    }
}

TEST_F(GearTest, TheCarbonGloveNarrowsTheOtherSidesHitDoors)
{
    const auto width = [&] {
        match->RandomizeDoors();
        return (*std::ranges::find(match->Field->fieldDoors, false, [](Ref<Door> door) { return door->IsOutDoor(); }))
            ->doorState.width;
    };
    const float atFirst = Ratio(width, kFielders, "glove_carbon");
    EXPECT_THAT(atFirst, AllOf(Gt(0.9f), Lt(0.97f)));
    EXPECT_LT(Ratio(width, kFielders, "glove_carbon", 10), atFirst - 0.04f);
    EXPECT_EQ(Ratio(width, kBatter, "glove_carbon"), 1);
}

TEST_F(GearTest, GlovesMakeTheWearersFieldersBiggerAtOnceOrWithEachRunAllowed)
{
    const auto size = [&] { return match->CalculateFielderSize("Catcher0", 1, kFielders); };
    EXPECT_GT(Ratio(size, kFielders, "glove_canvas"), 1.05f);
    EXPECT_EQ(Ratio(size, kBatter, "glove_canvas"), 1);
    EXPECT_EQ(Ratio(size, kFielders, "glove_leather"), 1);

    Pitch({ScoreTypes::HOME_RUN, ScoreTypes::HOME_RUN});
    EXPECT_GT(Ratio(size, kFielders, "glove_leather"), 1.08f);
    EXPECT_EQ(Ratio(size, kBatter, "glove_leather"), 1);
}

TEST_F(GearTest, ItemsOfOneOperationAgreeOnWhomTheyApplyToAndNameAbilitiesThatCardsHave)
{
    std::set<std::string> abilities;
    for (const std::string& card : Tuning::cards()->GetAllCards())
        if (const Ref<AbilityData> ability = Tuning::cards()->GetAbilityData(card))
            abilities.insert(ability->Name());

    // Otherwise two could apply to one side, and each peer would prefer its own.
    std::map<EquipmentOperations, bool> appliesToOwner;
    for (int slot = 0; slot < 4; ++slot) {
        for (const std::string& item : State()->Equipment().GetAllEquipmentOfType(GameServer::EquipmentType{slot})) {
            if (item.empty())
                continue;
            const Ref<BaseEquipmentData> effect = Effect(item);
            const auto first = appliesToOwner.emplace(effect->operation, effect->appliesToOwner).first;
            EXPECT_EQ(effect->appliesToOwner, first->second) << item;
            if (const auto bonus = effect.As<PlayerAbilityEquipmentData>()) {
                EXPECT_THAT(bonus->affectedPlayerAbilities, testing::IsSubsetOf(abilities)) << item;
            }
        }
    }
    EXPECT_GT(appliesToOwner.size(), 10u);
}

} // namespace

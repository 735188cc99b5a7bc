#include "client/cheats/MatchCheats.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Fielder.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/core/tuning/MatchTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/session/Tuning.h"
#include "tests/support/MatchStage.h"

#include <gmock/gmock.h>

// What a match puts on its field for an at-bat, and arms for a hit.
namespace {

using enum ScoreTypes;
using testing::AllOf;
using testing::Each;
using testing::SizeIs;

class FieldSetUp : public testing::Test {
protected:
    void Start(const MatchTerms& terms = {})
    {
        game.Start(terms);
        game.AwaitPhase(MatchPhases::TURN);
        match = game.match;
        doors = match->Field->fieldDoors;
    }

    static GameServer::MatchTuningData& MatchTuning()
    {
        return const_cast<GameServer::MatchTuningData&>(*GameServerManager::Tuning()->match);
    }

    std::vector<ScoreTypes> Types() const
    {
        std::vector<ScoreTypes> types;
        for (const Ref<Door>& door : doors)
            types.push_back(door->scoreType);
        return types;
    }

    std::vector<float> Widths(bool ofOutDoors) const
    {
        std::vector<float> widths;
        for (const Ref<Door>& door : doors)
            if (door->IsOutDoor() == ofOutDoors)
                widths.push_back(door->doorState.width);
        return widths;
    }

    MatchStage game;
    Ref<MatchManager> match;
    std::vector<Ref<Door>> doors;
};

TEST_F(FieldSetUp, AWallThatNobodyDesignedIsDrawnAndShuffledTwice)
{
    Start({.startingPlayer = 1});
    NetDeterministicRandomSources& random = match->NetRandom();
    vtRandom types = random.DoorScoreType, first = random.DoorShuffle, second = random.BonusPitchShuffle;
    const vtRandom designs = random.WallConfigDoor;

    std::vector<ScoreTypes> expected(8, OUT);
    for (int i = 0; i < 3; ++i)
        expected[i] = match->GetRandomDoorScoreType(types);
    RandomExtensions::Shuffle(first, expected);
    RandomExtensions::Shuffle(second, expected);

    match->RandomizeDoors();
    EXPECT_EQ(Types(), expected);
    EXPECT_EQ(random.DoorScoreType.GetState(), types.GetState());
    EXPECT_EQ(random.BonusPitchShuffle.GetState(), second.GetState());
    EXPECT_EQ(random.WallConfigDoor.GetState(), designs.GetState());
}

TEST_F(FieldSetUp, ADoorsTypeFollowsTheBattersChances)
{
    Start();
    vtRandom random(3);
    std::map<ScoreTypes, int> counts;
    for (int i = 0; i < 5000; ++i)
        ++counts[match->GetRandomDoorScoreType(random)];

    const SerializableDoorChanceList& chances = Tuning::cards()->GetDoorChanceList(match->GetCurrentBatterId());
    int total = 0;
    for (const auto& [type, chance] : chances)
        total += chance;
    for (const auto& [type, chance] : chances)
        EXPECT_NEAR(counts[type], 5000 * chance / total, 100) << EnumName(type);
    EXPECT_EQ(counts[OUT], 0);
}

TEST_F(FieldSetUp, ADesignedWallIsMirroredForALeftHander)
{
    Start();
    const vtRandom types = match->NetRandom().DoorScoreType, designs = match->NetRandom().WallConfigDoor;
    match->scores = {8, 0};
    match->Bat->isLeftHanded = false;
    match->RandomizeDoors();
    const std::vector<ScoreTypes> rightHanded = Types();
    EXPECT_NE(match->NetRandom().WallConfigDoor.GetState(), designs.GetState());

    match->NetRandom().DoorScoreType = types;
    match->NetRandom().WallConfigDoor = designs;
    match->Bat->isLeftHanded = true;
    match->RandomizeDoors();
    EXPECT_EQ(Types(), std::vector(rightHanded.rbegin(), rightHanded.rend()));
}

TEST_F(FieldSetUp, HitDoorsGrowWithCardBatAndExtraInningsAndOutDoorsShareTheRest)
{
    Start({.innings = 2, .startingPlayer = 1});
    MatchStage::GameTuning().Gameplay->MinDoorSize = 0.2f;
    MatchStage::GameTuning().Gameplay->MaxDoorSize = 0.7f;
    const float card = Tuning::cards()->GetHitDoorSize(match->GetCurrentBatterId(), match->GetCurrentBatterLevel());
    const float wall = match->Field->GetBackWallWidth();

    const struct {
        float power;
        int inning;
        float extra;
    } cases[] = {{0, 2, 0}, {0.2f, 2, 0.1f}, {0, 4, 0.1f}, {3, 1, 1.5f}};
    for (const auto& [power, inning, extra] : cases) {
        match->playerBatData[1].statBonus.Set("Power", power);
        match->innings[1] = inning;
        match->RandomizeDoors();
        const float hit = 0.2f + 0.5f * card / 100 + extra;
        EXPECT_THAT(Widths(false), AllOf(SizeIs(3), Each(testing::FloatNear(hit, 1e-5f))));
        EXPECT_THAT(Widths(true), Each(testing::FloatNear(std::max(0.f, wall - 3 * hit) / 5, 1e-5f)));
    }
}

TEST_F(FieldSetUp, WithAsManyHitDoorsAsDoorsAnOutDoorHasNoWidth)
{
    Start();
    MatchTuning().NumberOfHitDoors = 8;
    MatchStage::GameTuning().Gameplay->MinDoorSize = MatchStage::GameTuning().Gameplay->MaxDoorSize = 0.2f;
    match->RandomizeDoors();
    EXPECT_THAT(Widths(true), AllOf(SizeIs(5), Each(0)));
}

TEST_F(FieldSetUp, ACheatSetsAllDoorsOfOneAtBatAndEvenSpacingKeepsTheirTypes)
{
    Start();
    MatchCheats::NextHitDoors = {TRIPLE};
    match->RandomizeDoors();
    EXPECT_THAT(Types(), Each(TRIPLE));

    match->RandomizeDoors();
    const std::vector<ScoreTypes> before = Types();
    match->EvenlySpaceDoors(true);
    EXPECT_THAT(Types(), testing::UnorderedElementsAreArray(before));
    EXPECT_THAT(Widths(true), AllOf(SizeIs(5), Each(match->Field->GetBackWallWidth() / 8)));
    EXPECT_TRUE(doors[0]->IsSecretDoor());
}

TEST_F(FieldSetUp, NoMoreFieldersComeThanThereAreSpotsAndThoseSentOffComeBack)
{
    Start({.amend = [](PreMatchData& record) { record.players[1].fieldersToAdd = 100; }});
    ASSERT_THAT(match->fielders, SizeIs(Field::kFielderSpots));
    game.Run(1);
    for (const Ref<Fielder>& fielder : match->fielders) {
        const Vector3 spot = match->Field->GetTransformByBaseballPlayerPosition(fielder->fieldPosition)->Position();
        const auto [card, level] = match->FindPlayerCardByPosition(1, fielder->fieldPosition);
        EXPECT_LT(Distance(fielder->GetTransform()->Position(), spot), 0.08);
        EXPECT_FLOAT_EQ(fielder->GetSize(),
                        Lerp(0.8f, 2, Tuning::cards()->GetFielderSizePercentage(card, level) / 100));
    }

    const std::vector<Ref<Fielder>> before = match->fielders;
    match->RemoveFielders(5);
    EXPECT_THAT(match->fielders, SizeIs(2));
    match->UpdateFielders();
    EXPECT_THAT(match->fielders, SizeIs(Field::kFielderSpots));
    game.Run(2);
    EXPECT_EQ(std::ranges::count_if(before, [](Ref<Fielder> fielder) { return !fielder; }), 5);
}

TEST_F(FieldSetUp, RulesArmTheDoorsAndRampsThatMatter)
{
    Start({.innings = 1, .startingPlayer = 1});
    const ScoreTypes wall[] = {SINGLE, DOUBLE, OUT, TRIPLE, HOME_RUN, OUT, SINGLE, DOUBLE};
    for (size_t i = 0; i < doors.size(); ++i)
        doors[i]->SetScoreType(wall[i], 0);
    doors[6]->SetBonusPitch(true);
    const Ref<Ramp> ramp = match->Field->ramps[0];
    ramp->Up(false);

    // The player bats last, one run behind, with two out, runners on first and second, and no pitch left.
    match->currentPlayerIndex = 0;
    match->innings = {1, 1};
    match->scores = {0, 1};
    match->outs = 2;
    match->LoadRunnerAtBase(1, match->Side(0).battingOrder[0]);
    match->LoadRunnerAtBase(0, match->Side(0).battingOrder[1]);
    match->currentBatterCardIndex[0] = 2;
    while (match->TotalPitchesLeft() > 0)
        match->OnPitcherPitch();

    using Rule = GameServer::GameTuningData::IntenseMomentRule;
    const std::vector<std::string> hits{"SINGLE", "DOUBLE", "3", "HOME_RUN", "triple"};
    // The doors and then the ramp: whole, by the left or right edge, by both, or not at all.
    const std::pair<std::vector<Rule>, std::string> cases[] = {
        {{{"Outs", false, {"outs", "2"}, {"DOUBLE"}}}, ".#.....# ."},
        {{{"Outs", false, {"outs", "1"}, hits}}, "........ ."},
        {{{"Outs", false, {"outs"}, hits}, {"Unheard", false, {}, hits}}, "........ ."},
        {{{"BasesLoaded", true, {"batters.Count", "2"}, hits}}, ".].[].[. H"},
        {{{"BasesLoaded", false, {"batters.Count", "2"}, {"TRIPLE"}}, {"LastPitch", true, {}, hits}}, ".].#].[. H"},
        {{{"LastPitch", false, {"chanceToScore", "true"}, hits}}, ".#.##..# #"},
        {{{"LastPitch", false, {"chanceToScore", "true", "bonusPitch", "true"}, hits}}, ".#.##.## #"},
        {{{"ChanceToWin", false, {}, hits}}, "...##... #"},
    };
    const auto markOf = [](const IntenseMomentTarget& target) {
        return ".[]H#"[static_cast<int>(target.GetIntenseMomentTriggerActiveState())];
    };
    for (const auto& [rules, expected] : cases) {
        IntenseMomentManager::DeactivateTriggers(*match);
        IntenseMomentManager::Setup(rules);
        IntenseMomentManager::ActivateTriggers(*match);
        std::string armed;
        for (const Ref<Door>& door : doors)
            armed += markOf(*door);
        EXPECT_EQ(armed + ' ' + markOf(*ramp), expected) << rules[0].Context;
    }
}

} // namespace

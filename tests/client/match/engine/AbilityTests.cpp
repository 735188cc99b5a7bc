#include "client/cheats/DebugOverrides.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Fielder.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/core/state/EmotesStateData.h"
#include "client/rules/core/state/ModuleAnswers.h"
#include "client/rules/core/state/OpponentStateData.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "engine/core/Class.h"
#include "engine/core/Transform.h"
#include "engine/data/JsonMapping.h"
#include "tests/support/MatchStage.h"

#include <gmock/gmock.h>

#include <ranges>
#include <set>

using testing::ElementsAre, testing::SizeIs, testing::Test;
using enum ScoreTypes;
using enum EquipmentOperations;

namespace {

// A card with Add a Hit, which has a chance of 20% at level 1.
const std::string kSlugger = "FirstBase3";

// The shipped one of that name, from the first card that has it.
Ref<AbilityData> Shipped(std::string_view name)
{
    for (const std::string& id : Tuning::cards()->GetAllCards())
        if (const Ref<AbilityData> data = Tuning::cards()->GetAbilityData(id); data && data->Name() == name)
            return data;
    throw LookupError("No card has " + std::string(name));
}

// One that no card has, with these fields.
Ref<AbilityData> Authored(const std::string& kind, std::string_view fields)
{
    const Class& dataClass = Class::Named(kind + "AbilityData");
    auto* data = static_cast<AbilityData*>(dataClass.create().release());
    Asset::Keep(std::unique_ptr<Asset>(data));
    ReadValue(Json::Parse(fields), dataClass.fields(), dynamic_cast<void*>(data), Dialect::Authored);
    return data;
}

template<class Data = BaseEquipmentData>
Ref<Data> Effect(EquipmentOperations operation, std::vector<float> strengths, bool appliesToOwner = true)
{
    const Ref<Data> effect = CreateAsset<Data>();
    effect->operation = operation;
    effect->multiplier.upgradeValues = std::move(strengths);
    effect->appliesToOwner = appliesToOwner;
    return effect;
}

struct AbilityTest : MatchStage, Test {
    using MatchStage::Run;

    AbilityTest()
    {
        Start();
        HoldPitch();
    }

    // The turn then waits for an outcome that only the test can bring.
    void HoldPitch()
    {
        AwaitRelease();
        match->Ball->ResetBall({0, 0.1f, 0});
        match->IsDoingHomeRunAnimation = true;
    }

    void End(ScoreTypes outcome)
    {
        match->IsDoingHomeRunAnimation = false;
        match->OnBatterHit();
        const Ref<Door> door = match->Field->fieldDoors.front();
        door->SetScoreType(outcome, 0);
        door->Open();
        door->Hit();
        AwaitPhase(MatchPhases::SCORE_RESOLUTION);
    }

    // As the turn does, without the waits. False when its criteria refuse.
    bool Fire(Ref<AbilityData> data)
    {
        const auto ability = AbilityManager::TriggerJerseyAbility(data, *match);
        if (!ability)
            return false;
        ability->OnActivate(data, *match);
        ability->OnActivatePostPresentation(*match);
        Run(2.5);
        return true;
    }

    // "X" is an out, and 1 to 4 the bases of a hit.
    void SetDoors(std::string_view doors)
    {
        for (size_t i = 0; const Ref<Door>& door : match->Field->fieldDoors) {
            const char kind = doors[i++];
            door->SetScoreType(kind == 'X' ? OUT : static_cast<ScoreTypes>(kind - '0'), 0);
        }
    }

    std::string Doors() const
    {
        std::vector<Ref<Door>> doors = match->Field->fieldDoors;
        std::ranges::sort(doors, {}, [](const Ref<Door>& door) { return door->GetTransform()->Position().x; });
        std::string kinds;
        for (const Ref<Door>& door : doors)
            kinds += door->IsSecretDoor() ? '?'
                     : door->IsOutDoor()  ? 'X'
                                          : static_cast<char>('0' + int(door->scoreType));
        return kinds;
    }

    void PutRunnersOn(std::vector<int> bases)
    {
        for (const Ref<Batter>& runner : std::exchange(match->batters, {}))
            runner->Owner()->Destroy();
        for (const int base : bases | std::views::reverse)
            match->LoadRunnerAtBase(base - 1, match->Side(0).battingOrder[3 + base]);
    }

    std::multiset<int> Bases() const
    {
        std::multiset<int> bases;
        for (const Ref<Batter>& runner : match->batters)
            bases.insert(runner->currentBase);
        return bases;
    }

    int TimesFiredIn(int rolls, bool isPitcher = false)
    {
        int fired = 0;
        for (int i = 0; i < rolls; ++i)
            fired += !!AbilityManager::AttemptTriggerAbility(Shipped("DeadAim"), kSlugger, 1, *match, isPitcher, 0);
        return fired;
    }
};

TEST_F(AbilityTest, EveryKindIsOnSomeCardAndEveryShippedOneCanBePlayedThrough)
{
    std::set<std::string> kinds{"AbilityData", "JerseyDoorChangeAbilityData"};
    std::set<std::string> names;
    for (const std::string& id : Tuning::cards()->GetAllCards()) {
        const Ref<AbilityData> data = Tuning::cards()->GetAbilityData(id);
        if (!data || !names.insert(data->Name()).second)
            continue;
        kinds.insert(Class::Of(*data).name);
        EXPECT_TRUE(data->abilityIcon && !data->abilityName().empty() && !data->abilityDescription().empty()) << id;

        SetDoors("X1X2X1X3");
        PutRunnersOn({1});
        match->outs = 0;
        match->RandomizeFielders();
        match->UpdateFielders();
        EXPECT_TRUE(Fire(data)) << data->Name();
        AbilityManager::AbilityHook(AbilityTriggerMoments::BATTER_OUT, *match);
        AbilityManager::ClearAbilities();
    }
    for (const Class* each : Class::All())
        EXPECT_TRUE(!each->name.ends_with("AbilityData") || each->name.starts_with("Boss") ||
                    kinds.contains(each->name))
            << each->name;
}

TEST_F(AbilityTest, ARollTakesOneDrawAndAPeekForetellsItWithoutOne)
{
    vtRandom mirror = match->NetRandom().TriggerAbility;
    EXPECT_FALSE(AbilityManager::AttemptTriggerAbility(nullptr, kSlugger, 1, *match, false, 0));
    // Without a runner its criteria refuse, and the draw is gone all the same.
    for (int i = 0; i < 20; ++i, mirror.Next(0, 101))
        EXPECT_FALSE(AbilityManager::AttemptTriggerAbility(Shipped("Cleanup"), kSlugger, 10, *match, false, 0));

    const Ref<AbilityData> data = Shipped("DeadAim");
    for (int i = 0; i < 100; ++i) {
        const bool second = AbilityManager::PeekNextTriggeredAbility(data, kSlugger, 1, *match, false, 0, 1);
        const bool first = AbilityManager::PeekNextTriggeredAbility(data, kSlugger, 1, *match, false, 0);
        for (const bool foretold : {first, second}) {
            EXPECT_EQ(foretold, mirror.Next(0, 101) <= 20);
            EXPECT_EQ(TimesFiredIn(1), foretold);
        }
    }
}

TEST_F(AbilityTest, BatAndGearOfBothSidesChangeTheChance)
{
    match->playerBatData[0].statBonus.Set("Boost", 80.9f);
    EXPECT_EQ(TimesFiredIn(300), 300);
    EXPECT_LT(TimesFiredIn(300, true), 100);

    match->EquipmentManager->Wear(1, Effect(OpponentAbilityActivationChance, {10, 60}, false), 2);
    match->EquipmentManager->Wear(1, Effect(OpponentAbilityActivationChanceDecreases, {70}), 9);
    // No chance is left, but a roll of 0 still fires.
    EXPECT_NEAR(TimesFiredIn(2020), 20, 14);

    DebugOverrides::ABILITY_PROC_OVERRIDE = 1;
    EXPECT_EQ(TimesFiredIn(50), 50);
}

TEST_F(AbilityTest, GearRaisesTheChanceOfTheFirstCardsThatHaveItsAbilities)
{
    const auto shoes = Effect<PlayerAbilityEquipmentData>(AddAHitPlayerAbilityActivationRate, {6});
    shoes->affectedPlayerAbilities = {"AddAHit"};
    shoes->maximumPlayersAffected = 2;
    const std::vector<std::string> deck{"Catcher0", "Catcher5", "Catcher3", kSlugger, "LeftField4"};

    std::vector<std::string> affected;
    for (const std::string& id : Tuning::cards()->GetAllCards())
        if (shoes->Affects(Tuning::cards()->GetAbilityData(id), id, deck))
            affected.push_back(id);
    EXPECT_THAT(affected, ElementsAre("Catcher5", kSlugger));
}

TEST_F(AbilityTest, DoorsChangeAndMove)
{
    const struct {
        Ref<AbilityData> ability;
        std::string before;
        std::string after;
    } cases[] = {
        {Shipped("ExtraBases"), "X1X2X3X4", "X2X3X3X4"},
        {Shipped("AddAHit"), "123X4123", "12314123"},
        {Shipped("DownTheLine"), "X1X23X41", "XXX12341"},
        {Shipped("UpTheMiddle"), "X1X23X41", "X12341XX"},
        {Authored("DoorCluster", R"({"groupDirection": -1})"), "X1X23X41", "12341XXX"},
        {Authored("DoorCluster", R"({"groupDirection": 2})"), "X1X23X41", "X1X23X41"},
        {Shipped("Stagger"), "XX123412", "1X2341X2"},
        {Shipped("Stagger"), "XXXXX123", "X1X2XX3X"},
        {Shipped("PitchersFocus"), "XXXXXXXX", "????????"},
    };
    for (const auto& [ability, before, after] : cases) {
        SetDoors(before);
        EXPECT_TRUE(Fire(ability)) << before;
        EXPECT_EQ(Doors(), after) << ability->Name();
    }
}

TEST_F(AbilityTest, ADoorChangeStopsAtItsCountAndAFocusEndsWithTheHit)
{
    SetDoors("XXXX1111");
    ASSERT_TRUE(Fire(Tuning::boostTuning()->TryGetValue("power_surge")->Ability));
    EXPECT_EQ(std::ranges::count(Doors(), '2'), 2);

    ASSERT_TRUE(Fire(Shipped("PitchersFocus")));
    EXPECT_EQ(std::ranges::count(Doors(), '?'), 7);
    EXPECT_EQ(std::ranges::count(Doors(), 'X'), 0);
    AbilityManager::AbilityHook(AbilityTriggerMoments::BALL_HIT, *match);
    Run(0.3);
    EXPECT_EQ(std::ranges::count(Doors(), 'X'), 2);
}

// A peer comes to this draw a little later, so it must not depend on how far a change has got.
TEST_F(AbilityTest, BonusDoorsAreDrawnFromTheDoorsAsAChangeLeavesThem)
{
    End(OUT);
    GameTuning().Gameplay->ExtraPitchInning = 1;
    GameTuning().Gameplay->ExtraPitchThreshhold = GameTuning().Gameplay->MaxPitches;
    const Ref<AbilityData> surge = Tuning::boostTuning()->TryGetValue("power_surge")->Ability;
    match->BoostAbilities.push_back(
        {0, GameServer::BoostType::Offensive, surge, AbilityManager::ForceTriggerAbility(surge)});
    AwaitPhase(MatchPhases::TURN);
    SetDoors("XXXXX111");

    vtRandom mirror = match->NetRandom().BonusPitchShuffle;
    std::vector<int> hitDoors(3 + 2);
    RandomExtensions::Shuffle(mirror, hitDoors);
    AwaitRelease();
    EXPECT_EQ(match->NetRandom().BonusPitchShuffle.GetState(), mirror.GetState());
}

TEST_F(AbilityTest, AnAbilityThatCouldDoNothingDoesNotFire)
{
    const struct {
        const char* ability;
        std::string doors;
        std::vector<int> bases;
        int outs;
    } cases[] = {
        {"AddAHit", "11111111", {}, 0},          {"RallyCaps", "XXXX1111", {}, 0},
        {"Stagger", "X1111111", {}, 0},          {"Stagger", "XXXXXX11", {}, 0},
        {"Cleanup", "XXXX1111", {}, 0},          {"PickOff", "XXXX1111", {1}, 2},
        {"Sacrifice", "XXXX1111", {1}, 2},       {"Sacrifice", "11111111", {1}, 0},
        {"StolenBases", "XXXX1111", {3}, 0},     {"StolenBases", "XXXX1111", {2, 3}, 0},
        {"LoadTheBases", "XXXX1111", {1, 2}, 0},
    };
    for (const auto& [ability, doors, bases, outs] : cases) {
        SetDoors(doors);
        PutRunnersOn(bases);
        match->outs = outs;
        EXPECT_FALSE(Fire(Shipped(ability))) << ability;
    }
}

TEST_F(AbilityTest, RunnersAreLoadedStealAndArePickedOff)
{
    const std::vector<std::string>& order = match->Side(0).battingOrder;
    match->LoadRunnerAtBase(1, order[8]);
    ASSERT_TRUE(Fire(Shipped("LoadTheBases")));
    EXPECT_EQ(match->GetRunnerIDAtBaseIndex(1), order[7]);
    EXPECT_EQ(match->GetRunnerIDAtBaseIndex(3), order[6]);

    ASSERT_TRUE(Fire(Authored("PickOff", R"({"count": 3})")));
    EXPECT_THAT(Bases(), ElementsAre(1));
    EXPECT_EQ(match->outs, 2) << "The last out is the batter's to make";

    PutRunnersOn({1, 3});
    ASSERT_TRUE(Fire(Shipped("StolenBases")));
    EXPECT_THAT(Bases(), ElementsAre(2, 3));
}

TEST_F(AbilityTest, ACleanupBringsAllRunnersHomeOnASingleAndNoneOnAnOut)
{
    PutRunnersOn({1, 2});
    ASSERT_TRUE(Fire(Shipped("Cleanup")));
    End(OUT);
    Pitch({SINGLE});
    EXPECT_THAT(Bases(), ElementsAre(1, 2, 3));

    HoldPitch();
    ASSERT_TRUE(Fire(Shipped("Cleanup")));
    End(SINGLE);
    EXPECT_THAT(Bases(), ElementsAre(1));
    EXPECT_EQ(match->scores[0], 3);
    EXPECT_FALSE(match->CleanupAbilityActive);
}

TEST_F(AbilityTest, ASacrificeAdvancesTheRunnersOnceAndOnlyAfterAHit)
{
    PutRunnersOn({1});
    SetDoors("XXXX1111");
    ASSERT_TRUE(Fire(Shipped("Sacrifice")));
    End(OUT);
    EXPECT_THAT(Bases(), ElementsAre(2));

    HoldPitch();
    SetDoors("XXXX1111");
    ASSERT_TRUE(Fire(Shipped("Sacrifice")));
    match->StrikeOutCurrentBatter(1);
    Run(1);
    EXPECT_THAT(Bases(), ElementsAre(2));
    EXPECT_FALSE(match->SacrifiseAbilityActive);
}

TEST_F(AbilityTest, ASacrificeLeavesDoorsHiddenUntilTheHit)
{
    PutRunnersOn({1});
    SetDoors("XXXX1111");
    ASSERT_TRUE(Fire(Shipped("PitchersFocus")));
    ASSERT_TRUE(Fire(Shipped("Sacrifice")));
    EXPECT_FALSE(Sees("SAC"));
    AbilityManager::AbilityHook(AbilityTriggerMoments::BALL_HIT, *match);
    See("SAC", 1);
}

TEST_F(AbilityTest, OnlyThePlayersOwnBatterAimsInSlowMotion)
{
    for (const int side : {0, 1}) {
        Start({.startingPlayer = side});
        HoldPitch();
        ASSERT_TRUE(Fire(Shipped("DeadAim")));
        match->Ball->ResetBall(match->Bat->meshTransform->Position());
        Frame(2);
        EXPECT_EQ(Clock::TimeScale() < 1, side == 0);
    }
}

TEST_F(AbilityTest, FieldersAreAddedOnlyWhileSpotsAreFreeAndGetTheirSizeBack)
{
    match->RemoveFielders(1);
    ASSERT_TRUE(Fire(Authored("CreateFielders", "{}")));
    EXPECT_THAT(match->fielders, SizeIs(Field::kFielderSpots - 1));

    const Ref<Fielder> fielder = match->fielders.back();
    const float size = fielder->GetSize();
    ASSERT_TRUE(Fire(Authored("ResizeFielders", R"({"fielderScale": 1.8, "oscilateAmount": 0.6})")));
    EXPECT_GT(fielder->GetSize(), size * 1.2f);
    match->ClearFielder(RandomExtensions::TakeAt(match->fielders, 0));
    Run(3);
    AbilityManager::AbilityHook(AbilityTriggerMoments::BATTER_OUT, *match);
    Run(0.6);
    EXPECT_FLOAT_EQ(fielder->GetSize(), size);
}

TEST_F(AbilityTest, TheOpponentsShoesNarrowTheRamp)
{
    match->EquipmentManager->Wear(1, Effect(DecreaseOpponentRampSize, {25}, false), 1);
    ASSERT_TRUE(Fire(Shipped("RampItUp")));
    const auto ramp = std::ranges::find_if(match->Field->ramps, [](const Ref<Ramp>& each) { return each->isUp; });
    ASSERT_NE(ramp, match->Field->ramps.end());
    EXPECT_FLOAT_EQ((*ramp)->GetTransform()->LocalScale().x, (*ramp)->startingScale * 1.5f);

    End(OUT);
    Run(0.3);
    EXPECT_FALSE((*ramp)->isUp);
    EXPECT_FLOAT_EQ((*ramp)->GetTransform()->LocalScale().x, (*ramp)->startingScale);
}

TEST_F(AbilityTest, AMoonshotLeavesThePark)
{
    ASSERT_TRUE(Fire(Shipped("Moonshot")));
    match->IsDoingHomeRunAnimation = false;
    match->OnBatterHit();
    AwaitPhase(MatchPhases::SCORE_RESOLUTION);
    EXPECT_EQ(match->scores[0], 1);
    EXPECT_FALSE(match->Ball->onFire);
}

TEST_F(AbilityTest, ABotAnswersAnEmoteWithTheNearestThatItHas)
{
    using enum GameServer::EmotePersonalityType;
    const auto emotes = State()->Emotes();
    std::map<GameServer::EmotePersonalityType, std::string> owned;
    for (const std::string& id : emotes.GetOwnedEmotes())
        owned.emplace(emotes.GetEmote(id)->PersonalityType, id);
    ASSERT_TRUE(owned.contains(HAPPY) && owned.contains(SAD));
    const std::vector<std::string> active{owned[SAD], owned[HAPPY]};
    EXPECT_EQ(Bot::ChooseEmote(LOVE, active), owned[HAPPY]);
    EXPECT_EQ(Bot::ChooseEmote(WORRIED, active), owned[SAD]);
    EXPECT_EQ(Bot::ChooseEmote(HAPPY, {}), std::nullopt);

    const Ref<BotData> chatty = CreateAsset<BotData>();
    chatty->emotePersonalityList = {BotEmotePersonalities::RESPOND};
    match->Bot->SetBotData(chatty);
    State()->Opponent()->GetGameStateData()->Emotes->SetDefault();
    match->Bot->SetEmoteDelay(10);
    const auto pester = [&] {
        for (int i = 0; i < 30; ++i)
            match->Bot->OnPlayerEmoted(owned[HAPPY]);
        Run(5.1);
    };
    pester();
    pester();
    EXPECT_TRUE(match->Bot->CanShowEmote()) << "It has answered during its cooldown";
    pester();
    EXPECT_FALSE(match->Bot->CanShowEmote());
}

} // namespace

#include "client/common/scenery/EventDispatcher.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/presentation/modes/boss/BossHuntHud.h"
#include "engine/assets/Resources.h"
#include "engine/controls/Button.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/BossHunts.h"
#include "tests/support/LocalService.h"

#include <gtest/gtest.h>

namespace {

using enum BossHuntField::MinionSizes;
using GameServer::OpsTuningType;
using Video = platform::LocalAdNetwork::Video;

class BossHuntMatch : public testing::Test, public MatchStage {
protected:
    using MatchStage::Run;

    BossHuntMatch()
        : MatchStage(Player::Rich)
    {}

    // No minion comes but those that the test sends.
    void Begin(OpsTuningType kind = OpsTuningType::BossHunt)
    {
        EnterHunt(*this, kind);
        Tuning()->Matches = {{.Rounds = {{}}}};
        field = StartHuntMatch(*this);
        boss = field->GetBoss();
    }

    static Ref<BossHuntMatchData> Tuning() { return Resources::Find<BossHuntMatchData>("HuntMatch"); }

    void AwaitPitch()
    {
        ASSERT_TRUE(RunUntil([&] { return !match->IsPitchLive(); }));
        ASSERT_TRUE(RunUntil([&] { return match->IsPitchLive(); }, 20));
    }

    void FallToAMinion() { field->GetHud()->DEBUG_End->onClick(); }

    // As its door would.
    void Grant(const std::string& name)
    {
        for (const auto& door : Tuning()->Abilities.DoorAbilities) {
            if (door.Data->abilityName() != name)
                continue;
            const auto ability = AbilityManager::TriggerBossHuntDoorAbility(door.Data, *match);
            ability->OnActivate(door.Data, *match);
            return ability->OnActivatePostPresentation(*match);
        }
        FAIL() << name;
    }

    Ref<BossHuntField> field;
    Ref<Boss> boss;
};

TEST_F(BossHuntMatch, AWellTimedBallGoesUpEachRampInTurnAndHurtsTheBossOnce)
{
    Begin();
    batter.timingError = 0;
    const int damage = boss->HitBaseDamageAmount + boss->HitBonusDamageAmount;
    int hits = 0;
    for (const int ramp : {0, 1, 2, 1, 0}) {
        AwaitPitch();
        EXPECT_TRUE(match->Field->ramps[ramp]->isUp);
        Run(2.5);
        EXPECT_EQ(boss->CurrentHealth, boss->MaxHealth - ++hits * damage) << "ramp " << ramp;
    }
}

TEST_F(BossHuntMatch, AMissTellsThePlayerWhetherHeWasEarlyOrLate)
{
    Begin();
    AwaitPitch();
    match->OnHitAreaButtonPress();
    See("Too early!");
    AwaitPitch();
    See("Too late!");
}

TEST_F(BossHuntMatch, APitchThatMeetsNothingCountsAsMissed)
{
    Begin();
    match->Field->strikeCollider->Owner()->SetActive(false);
    Run(10);
    EXPECT_TRUE(match->Field->ramps[1]->isUp);
}

TEST_F(BossHuntMatch, TheBatterSwitchesSidesBetweenPitchesAndTheMinionsFollow)
{
    Begin();
    const bool wasLeftHanded = match->Bat->isLeftHanded;
    const Vector3 oldTarget = field->MinionMoveTarget;
    const Ref<Minion> minion = field->SpawnMinion(SMALL);
    minion->walkSpeed = 0.6f;
    Tap("Switch Sides");
    EXPECT_NE(match->Bat->isLeftHanded, wasLeftHanded);
    EXPECT_FALSE(CanTap("Switch Sides"));
    AwaitPitch();
    EXPECT_FALSE(Sees("Switch Sides"));

    ASSERT_TRUE(RunUntil([&] { return field->HasMinionsAtBase; }));
    const Vector3 arrival = minion->GetTransform()->Position();
    EXPECT_LT(Distance(arrival, field->MinionMoveTarget), Distance(arrival, oldTarget));
}

TEST_F(BossHuntMatch, AMinionAppearsAtAFreeMarkerOrElseAtTheOneUsedLongestAgo)
{
    Begin();
    const auto spawn = [&] { return field->SpawnMinion(SMALL)->GetTransform()->Position(); };
    std::vector<Vector3> places;
    for (size_t i = 0; i < field->spawnMarkers.size(); ++i) {
        const Vector3 place = spawn();
        EXPECT_EQ(std::ranges::count(places, place), 0);
        places.push_back(place);
        Frame();
    }
    EXPECT_EQ(spawn(), places[0]);
    Wait(TimeSpan::FromDays(-1));
    EXPECT_EQ(spawn(), places[1]);
}

TEST_F(BossHuntMatch, ADoorGrantsItsAbilityOnceAndHoldsTheMinionsMeanwhile)
{
    Begin();
    std::erase_if(Tuning()->Abilities.DoorAbilities, [](const auto& door) { return !door.IsOneTimeUse; });
    const auto hasDoor = [&] { return match->Field->HasDoorOfScoreType(ScoreTypes::ABILITY); };
    ASSERT_TRUE(RunUntil(hasDoor));
    const Ref<Transform> ramp = match->Field->ramps[0]->GetTransform();
    const float width = ramp->LocalScale().x;
    const Ref<Minion> minion = field->SpawnMinion(BIG);
    for (const Ref<Door>& door : match->Field->fieldDoors)
        door->Hit();

    Run(0.6);
    const Vector3 place = minion->GetTransform()->Position();
    See("WIDE RAMPS");
    Run(1.5);
    EXPECT_EQ(minion->GetTransform()->Position(), place);
    Run(1.5);
    EXPECT_NE(minion->GetTransform()->Position(), place);
    EXPECT_GT(ramp->LocalScale().x, width);

    minion->KillMinion();
    Run(8);
    EXPECT_FALSE(RunUntil(hasDoor, 20));
}

TEST_F(BossHuntMatch, AbilitiesResizeShakeAndSweepTheMinions)
{
    Begin();
    int kills = 0;
    for (const auto size : {SMALL, MEDIUM, BIG, SMALL, SMALL})
        field->SpawnMinion(size)->OnKilled.Add([&](Ref<Minion>) { ++kills; });
    Grant("Big Targets");
    const std::vector<Ref<Minion>> minions = field->GetActiveMinions();
    ASSERT_EQ(minions.size(), 5u);
    EXPECT_TRUE(minions[0]->MinionSize == MEDIUM && minions[1]->MinionSize == BIG && minions[2]->MinionSize == BIG);

    Grant("Shock Wave");
    const Vector3 ball = match->Ball->GetTransform()->Position();
    for (const Ref<Minion>& minion : minions)
        minion->GetTransform()->SetPosition(ball + Vector3{minion == minions[0] ? 0.9f : 1.1f, 0, 0});
    AbilityManager::AbilityHook(AbilityTriggerMoments::FIELDER_HIT, *match);
    EXPECT_TRUE(minions[0]->isDead);
    EXPECT_EQ(kills, 1);

    Grant("Clean Sweep");
    EXPECT_EQ(kills, 5);
}

TEST_F(BossHuntMatch, AFireballOutlastsAStrikeAndDoublesTheBaseDamageOfOneHit)
{
    Begin();
    Grant("Fireball");
    AwaitPitch();
    batter.timingError = 0;
    for (const int times : {2, 1}) {
        const int before = boss->CurrentHealth;
        AwaitPitch();
        Run(2.5);
        EXPECT_EQ(before - boss->CurrentHealth, times * boss->HitBaseDamageAmount + boss->HitBonusDamageAmount);
    }
}

TEST_F(BossHuntMatch, ADoorsArrowGoesWithTheHitAndLeavesAGuideBatItsOwn)
{
    RulesStage::Do("Debug_GrantBats", "aimassist_bat", 1);
    Begin();
    for (const char* batId : {"default_bat", "aimassist_bat"}) {
        RulesStage::Do("SwapActiveBat", batId);
        match->RaiseForfeitEvent();
        Tap("Continue");
        field = StartHuntMatch(*this);
        const bool hasOwnArrow = match->Bat->useHelperArrow;
        Grant("Dead Aim");
        EXPECT_TRUE(match->Bat->useHelperArrow);
        AbilityManager::AbilityHook(AbilityTriggerMoments::BALL_HIT, *match);
        EXPECT_EQ(match->Bat->useHelperArrow, hasOwnArrow) << batId;
    }
    EXPECT_TRUE(match->Bat->useHelperArrow);
}

TEST_F(BossHuntMatch, AClubsBarsRaiseTheBonusAtOnceAndTheTextFollows)
{
    Begin(OpsTuningType::ClanBossHunt);
    boss->MaxHealth = boss->CurrentHealth = 10'000;
    boss->HitBaseDamageAmount = 100;
    boss->HitBonusDamageAmount = 0;
    field->GetHud()->SetHealthBarData(boss, 0.1f, 0.5f, 0.25f);
    field->GetHud()->SetHealthDisplay(10'000, 10'000);
    See("1,000/1,000");
    See("x4");

    boss->Damage(1200);
    EXPECT_EQ(boss->HitBonusDamageAmount, 25);
    See("1,300/1,500");
    See("x3");
    boss->Damage(7000);
    EXPECT_EQ(boss->HitBonusDamageAmount, 100);
    See("1,800/3,000");
}

TEST_F(BossHuntMatch, NoSecondChanceIsOfferedOverADeadBoss)
{
    Begin();
    FallToAMinion();
    Run(0.9);
    boss->Damage(99'999);
    See("Defeated");
}

TEST_F(BossHuntMatch, AMinionKnocksNobodyDownWhoHasBeatenTheBoss)
{
    Begin();
    boss->Damage(99'999);
    FallToAMinion();
    EXPECT_TRUE(match->currentBatter);
    See("Defeated");
}

TEST_F(BossHuntMatch, ABossThatDiesBehindTheOfferEndsTheMatchAfterTheRevive)
{
    Local<platform::LocalAdNetwork>().video = Video::Watched;
    Begin();
    FallToAMinion();
    Tap("Watch");
    See("Continue");
    boss->Damage(99'999);
    Run(8);
    Tap("Continue");
    See("Defeated");
}

TEST_F(BossHuntMatch, ABatterWhoFellOnHisWayAcrossThePlateTakesHisStanceOnceHeIsRevived)
{
    Local<platform::LocalAdNetwork>().video = Video::Watched;
    Begin();
    Tap("Switch Sides");
    FallToAMinion();
    Tap("Watch");
    Tap("Continue");
    Run(2);
    const Transform& batter = *match->currentBatter->GetTransform();
    const Field& park = *match->Field;
    const Ref<Transform> place = match->Bat->isLeftHanded ? park.battingPositionLeft : park.battingPositionRight;
    EXPECT_LT(Distance(batter.Position(), place->Position()), 0.01f);
    // With his back to the outside.
    EXPECT_GT(batter.Forward().x * batter.Position().x, 0.2f);
}

TEST_F(BossHuntMatch, DecliningAFailedVideoAndGivingUpAllEndTheMatch)
{
    const std::pair<const char*, Video> cases[] = {
        {"No Thanks", Video::None}, {"Watch", Video::ClosedEarly}, {"Watch", Video::Watched}};
    Begin();
    for (const auto& [button, video] : cases) {
        Local<platform::LocalAdNetwork>().video = video;
        FallToAMinion();
        Tap(button);
        if (video == Video::Watched) {
            See("Continue");
            match->RaiseForfeitEvent();
        }
        See("Match Over");
        EXPECT_EQ(Clock::TimeScale(), 1);
        Tap("Continue");
        field = StartHuntMatch(*this);
    }
}

TEST_F(BossHuntMatch, TheBackKeyDeclinesTheSecondChance)
{
    Begin();
    FallToAMinion();
    See("Second Chance");
    PressBack();
    See("Match Over");
}

TEST(BossHuntMatchData, FindsWavesByHealthAndSizesByDifficulty)
{
    Stage stage;
    BossHuntMatchData& data = *CreateAsset<BossHuntMatchData>();
    EXPECT_THROW(data.Validate(), Error);
    data.Matches = {{100, {{}}}, {60, {{}}}, {30, {{}, {{BIG}}}}};
    for (const auto& [health, threshold] : {std::pair{1.0f, 100}, {0.6f, 60}, {0.45f, 30}, {0.2f, 100}})
        EXPECT_EQ(data.GetMatchDataByBossHealth(health).HealthThreshold, threshold);
    EXPECT_EQ(data.Matches[2].GetRound(7)->SpawnSizes.size(), 1u);

    data.DifficultySeteup = {{"Pro", 2, {{BIG, 3, 4}}}, {"Pro", 5, {{SMALL, 6, 7}}}};
    EXPECT_EQ(data.GetRampSize("Pro"), 2);
    EXPECT_EQ(data.GetMinionSize("Pro", SMALL), 6);
    EXPECT_EQ(data.GetMinionSpeed("Rookie", SMALL), 1);
}

} // namespace

#include "client/rules/core/random/vtRandom.h"
#include "client/spare/Projectile.h"
#include "engine/render/Renderer.h"
#include "tests/client/match/engine/Sandlot.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Overrides = Bat::SwingOverrides;

class Batting : public Sandlot {
protected:
    Vector3 BallPlace() const { return ball->GetTransform()->Position(); }

    // Over the plate, that far up the field from the bat.
    void HoldBall(float depth) { ball->ResetBall({0, 0.1f, bat->GetTransform()->Position().z + depth}); }
};

TEST_F(Batting, APitchFollowsItsWindUpAndTakesFortyOverItsSpeedInSeconds)
{
    std::vector<std::string> steps;
    float speed = 0;
    pitcher->OnResetBall.Add([&] { steps.push_back("reset"); });
    pitcher->OnWindUp.Add([&] { steps.push_back("wind-up"); });
    pitcher->OnPitch.Add([&] { steps.push_back("pitch"); });
    ball->OnPitched.Add([&](float pitched, auto) { speed = pitched; });
    ball->equippedBatSpeedModifier = 0.25f;
    ball->speedModifier = 0.5f;
    ball->roundSpeedModifier = 1.5f;

    Throw("Fastball", 75);
    Run(0.25);
    EXPECT_THAT(steps, ElementsAre("reset", "wind-up"));
    pitcher->OverridePitches(Pitch("Changeup"));
    ASSERT_TRUE(RunUntil([&] { return steps.size() == 3; }));
    EXPECT_FLOAT_EQ(speed, (Pitch("Changeup")->minSpeed + Pitch("Changeup")->maxSpeed) / 2 * 0.75f);

    const Stopwatch flight;
    ASSERT_TRUE(RunUntil([&] { return BallPlace().z <= -pitcher->GetTransform()->Position().z + 1e-5f; }));
    EXPECT_NEAR(flight.Elapsed(), 40 / speed, 0.02);
}

TEST_F(Batting, APausedPitchHangsInTheAirAndAResetEndsIt)
{
    Throw();
    Run(0.6);
    ball->pauseMovement = true;
    const Vector3 paused = BallPlace();
    Run(2);
    EXPECT_EQ(BallPlace(), paused);

    ball->pauseMovement = false;
    Frame();
    EXPECT_LT(BallPlace().z, paused.z);

    pitcher->ResetBall(ball);
    Run(2);
    EXPECT_GT(BallPlace().z, paused.z);
    EXPECT_THAT(outcomes, IsEmpty());
}

TEST_F(Batting, APitcherOnlyChoosesAmongItsOwnPitches)
{
    pitcher->SetPitchesData({Pitch("Fastball"), Pitch("Slider")});
    pitcher->SetActivePitch(Pitch("Slider"));
    pitcher->SetActivePitch(Pitch("Sinker"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Sinker is not currently in pitchesData!")));
    EXPECT_FALSE(pitcher->HandleRemotePitchSelection(2));
    EXPECT_FALSE(pitcher->HandleRemotePitchSelection(-1));
    EXPECT_EQ(pitcher->GetCurrentPitchData(), Pitch("Slider"));

    vtRandom random(1);
    pitcher->SetPitchesData({});
    pitcher->RandomizePitch(random);
    EXPECT_EQ(pitcher->GetCurrentPitchData(), pitcher->defaultPitch);
}

TEST_F(Batting, AnEarlyHitIsPulledToTheBattersOwnSide)
{
    const struct {
        bool left;
        float depthInReaches;
        float degrees;
    } cases[] = {{false, 0, 0}, {false, 1, -64.8f}, {false, -0.5f, 27.3f}, {true, 1, 64.8f}, {true, -3, -64.8f}};
    for (const auto& [left, depth, degrees] : cases) {
        bat->isLeftHanded = left;
        HoldBall(depth * bat->maxDistance);
        EXPECT_NEAR(SignedAngle(kForward, bat->GetBallHitDirection(), kUp), degrees, 0.1) << left << " " << depth;
    }
}

TEST_F(Batting, ASwingStunsTheBatButAPeersHitIsReplayedAllTheSame)
{
    HoldBall(0);
    const Bat::SwingResult miss = bat->Swing(Overrides::NoHit);
    EXPECT_TRUE(miss.swung && !miss.hit);

    Clock::SetTimeScale(0.1f);
    EXPECT_FALSE(bat->Swing(Overrides::None).swung);
    EXPECT_FALSE(bat->Swing(Overrides::HitDir(kForward)).swung);
    EXPECT_EQ(Clock::TimeScale(), 1);

    const Vector3 there{0.1f, 0.1f, 1};
    EXPECT_TRUE(bat->Swing(Overrides::HitDirAndHitPosForNetReplication(kRight, there)).hit);
    EXPECT_EQ(BallPlace(), there);
    EXPECT_EQ(ball->body->Velocity(), kRight * bat->hitPower);

    HoldBall(2);
    Run(bat->totalStunTime + 0.1);
    const Bat::SwingResult early = bat->Swing(Overrides::None);
    EXPECT_TRUE(early.swung && !early.hit);
}

TEST_F(Batting, OnlyAHitThatTheBatCouldMakeIsPossible)
{
    HoldBall(0.2f);
    const Bat::HitResult real = *bat->Swing(Overrides::None).hit;
    EXPECT_TRUE(bat->IsPossibleHit(real));
    EXPECT_FALSE(bat->IsPossibleHit({real.ReturnDir * 2, real.HitPos}));
    EXPECT_FALSE(bat->IsPossibleHit({real.ReturnDir, real.HitPos + kForward}));
    EXPECT_FALSE(bat->IsPossibleHit({{NAN, 0, 1}, real.HitPos}));
    EXPECT_FALSE(bat->IsPossibleHit({real.ReturnDir, {0, NAN, 0}}));
}

TEST_F(Batting, TheCrackOfTheBatKnowsWhichDoorIsAhead)
{
    using enum ScoreTypes;
    SetDoors({OUT, SINGLE, DOUBLE, TRIPLE, HOME_RUN, DOUBLE_OUT, ABILITY, OUT});
    const Vector3 plate{0, 0.1f, -0.5f};
    std::vector<int> indices;
    for (const Ref<Door>& door : field->fieldDoors)
        indices.push_back(Bat::GetBallTargetIndex(plate, (door->GetTransform()->Position() - plate).Normalized()));
    EXPECT_THAT(indices, ElementsAre(0, 1, 2, 3, 4, 0, 0, 0));
}

TEST_F(Batting, TheHelperArrowSlowsTimeWhileTheBallIsInReachAndNeverLeavesItSlow)
{
    bat->PickUp();
    bat->useHelperArrow = bat->useAimAssist = true;
    const std::function<void()> waysOut[] = {
        [&] { HoldBall(-bat->MaxBandSize()); },
        [&] { bat->Swing(Overrides::NoHit); },
        [&] { stadium->Destroy(); },
    };
    for (const auto& wayOut : waysOut) {
        HoldBall(2);
        Run(2);
        HoldBall(0);
        Frame();
        EXPECT_FLOAT_EQ(Clock::TimeScale(), 0.05f);
        EXPECT_TRUE(bat->arrowPivot->Owner()->IsActiveSelf());
        wayOut();
        Frame();
        EXPECT_EQ(Clock::TimeScale(), 1);
    }
}

TEST_F(Batting, AHitFollowsTheHelperArrow)
{
    bat->PickUp();
    bat->useHelperArrow = true;
    for (const float depth : {-0.15f, 0.15f}) {
        ball->hit = false;
        HoldBall(depth);
        Frame(2);
        const Vector3 start = bat->arrowPivot->Position(), way = bat->arrowPivot->Forward();
        const std::optional<Bat::HitResult> hit = bat->Hit(Overrides::None);
        ASSERT_TRUE(hit);
        EXPECT_LT(Distance(start + way * 3.5f, hit->HitPos + hit->ReturnDir * 3.5f), 0.02f) << depth;
    }
}

TEST_F(Batting, AHitBallIsSeenToMoveEvenlyThoughSomeFramesHaveNoStep)
{
    Frame(12);
    HitTowards(field->fieldDoors[2]);
    Frame(2);
    const Ref<Transform> seen = ball->ballRenderer->GetTransform();
    for (int i = 0; i < 12; ++i) {
        const float before = seen->Position().z;
        Frame();
        EXPECT_NEAR(seen->Position().z - before, ball->body->Velocity().z * Clock::FrameTime(), 0.005f) << i;
    }
    ball->Stop();
    EXPECT_EQ(seen->Position(), ball->body->Position());
}

TEST_F(Batting, AHitAtAGuideGoesToItsDoor)
{
    for (const bool left : {false, true}) {
        bat->UpdateHand(left);
        bat->ShowBallGuides(field->fieldDoors);
        Run(1);
        for (int door = 0; door < 8; ++door) {
            OpenDoors();
            ball->ResetBall(bat->tutorialBalls[door]->GetTransform()->Position());
            bat->Hit(Overrides::None);
            EXPECT_EQ(AwaitOutcome(), door) << left;
            Run(0.8);
        }
    }
}

TEST(Projectile, BothLaunchesAtASpeedComeToTheTarget)
{
    const Vector2 target{6, 1};
    Vector2 flat, high;
    ASSERT_TRUE(Projectile::CalculateLaunchVelocityToHitPointWithSpeed(12, target, 10, flat, high));
    EXPECT_LT(flat.y, high.y);
    for (const Vector2 launch : {flat, high}) {
        const float time = target.x / launch.x;
        EXPECT_NEAR(launch.Length(), 12, 1e-3);
        EXPECT_NEAR(launch.y * time - 5 * time * time, target.y, 1e-3);
    }

    EXPECT_FALSE(Projectile::CalculateLaunchVelocityToHitPointWithSpeed(3, target, 10, flat, high));
    EXPECT_EQ(high, Vector2());
}

} // namespace

#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Fielder.h"
#include "engine/animation/Animator.h"
#include "engine/render/MeshRenderer.h"
#include "tests/client/match/engine/Sandlot.h"

namespace {

using testing::ElementsAre;

class Players : public Sandlot {
protected:
    Players()
    {
        fielder->OnBallCatch.Add([this] { ++catches; });
    }

    Ref<Batter> batter = AddPlayer<Batter>("Batter", field->basesTransforms[Field::kHomePlate]);
    Ref<Fielder> fielder = AddPlayer<Fielder>("Fielder", field->fielderTransforms[5]);
    int catches = 0;
};

TEST_F(Players, ARunnerPassesEachPointAtItsSpeedAndIsGoneAfterItsLastWalk)
{
    const auto& bases = field->basesTransforms;
    SceneObject::Create("turn", bases[1]->Owner());
    std::vector<std::string> passed;
    batter->OnReachedATargetDelegate.Add([&](auto, Ref<Transform> point) { passed.push_back(point->Name()); });
    batter->OnFinishedWalkingDelegate.Add([&](auto) { passed.push_back("done"); });
    batter->destroyAfterWalk = true;

    batter->WalkToTargets({bases[2]});
    batter->WalkToTargets({bases[0], bases[1]});
    Run(0.5);
    EXPECT_EQ(batter->animator->StateName(), "Run");
    EXPECT_NEAR(Distance(batter->GetTransform()->Position(), bases[3]->Position()), batter->walkSpeed / 2, 0.05);
    ASSERT_TRUE(RunUntil([&] { return !batter; }, 2));
    EXPECT_THAT(passed, ElementsAre("first", "turn", "second", "done"));
}

TEST_F(Players, ABatterFacesThePlateAndSwingsWithTheBatUntilItRuns)
{
    batter->TakeBat(bat);
    for (const bool left : {false, true}) {
        bat->UpdateHand(left);
        batter->WalkToTargets({left ? field->battingPositionLeft : field->battingPositionRight});
        Run(2);
        EXPECT_GT(batter->GetTransform()->Forward().x * (left ? 1 : -1), 0.9);
        bat->Swing(Bat::SwingOverrides::NoHit);
        Frame(2);
        EXPECT_EQ(batter->animator->StateName(), left ? "SwingLeft" : "SwingRight");
    }

    batter->currentBase = 1;
    batter->WalkToTargets({field->basesTransforms[0]});
    Run(2);
    bat->Swing(Bat::SwingOverrides::NoHit);
    Frame(2);
    EXPECT_EQ(batter->animator->StateName(), "Idle");
}

TEST_F(Players, ABatLiesOnTheGroundUntilABatterPicksItUpAndAfterHeHasLeft)
{
    const Ref<Transform> shape = bat->meshRenderer->GetTransform();
    Run(0.5);
    EXPECT_LT(shape->Position().y, 0.05f);
    batter->TakeBat(bat);
    batter->WalkToTargets({field->battingPositionRight});
    Run(2);
    EXPECT_GT(shape->Position().y, 0.1f);

    // A runner's next advance must not take it from his successor.
    for (const int base : {1, 2}) {
        batter->currentBase = base;
        batter->WalkToTargets({field->basesTransforms[base - 1]});
        Run(0.5);
        EXPECT_EQ(shape->Position().y < 0.05f, base == 1);
        bat->PickUp();
        Run(0.5);
    }
}

TEST_F(Players, ThePitcherHopsOverAHitButNotOverItsOwnPitch)
{
    const auto hops = [&] { return RunUntil([&] { return pitcher->meshTransform->LocalPosition().y > 0.1f; }, 1.5); };
    for (const char* pitch : kPitches) {
        Throw(pitch);
        EXPECT_FALSE(hops()) << pitch;
    }
    HitTowards(pitcher);
    EXPECT_TRUE(hops());
}

TEST_F(Players, AFielderHoldsTheBallThatItCatches)
{
    fielder->Osciallate(0.05f);
    HitTowards(fielder);
    EXPECT_FALSE(AwaitOutcome());
    EXPECT_EQ(catches, 1);
    EXPECT_LT(Distance(ball->GetTransform()->Position(), fielder->GetTransform()->Position()), 0.22);
}

TEST_F(Players, ABurningBallKnocksAFielderDownAndFliesOn)
{
    const Vector3 place = fielder->GetTransform()->Position();
    ball->SetOnFire(true);
    HitTowards(fielder);
    EXPECT_TRUE(AwaitOutcome());
    EXPECT_LT(fielder->GetTransform()->Up().y, 0.9);
    Run(2);
    EXPECT_EQ(catches, 0);
    EXPECT_NEAR(fielder->GetTransform()->Up().y, 1, 1e-4);
    EXPECT_NEAR(Distance(fielder->GetTransform()->Position(), place), 0, 1e-4);
}

TEST_F(Players, NoOutComesOfABallThatIsCarriedOrOfAFielderWhoIsLeaving)
{
    ball->ResetBall(fielder->GetTransform()->Position() + kUp * 0.1f);
    Run(0.2);

    fielder->walkSpeed = 0.01f;
    fielder->WalkOff(field->fielderExitTransforms[0]);
    HitTowards(fielder);
    EXPECT_TRUE(AwaitOutcome());
    EXPECT_EQ(catches, 0);
}

} // namespace

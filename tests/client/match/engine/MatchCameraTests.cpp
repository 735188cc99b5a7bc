#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/device/Preferences.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "tests/client/match/engine/Sandlot.h"

namespace {

class MatchView : public Sandlot {
protected:
    MatchView() { IntenseMomentManager::Setup({}); }

    // The ball is on its way through an armed volume.
    bool SlowsDownFor(Ref<Door> door, IntenseMomentState state)
    {
        door->ActivateIntenseMomentTrigger(state);
        HitTowards(door);
        return RunUntil([] { return Clock::TimeScale() < 1; }, 1);
    }

    Ref<MatchCamera> view = stadium->GetComponentInChildren<MatchCamera>();
    Ref<Camera> camera = view->GetComponent<Camera>();
};

TEST_F(MatchView, BothAnchorsShowThePlateAndTheWholeWallAndOnlyAOneChoosesTheHighOne)
{
    Screen::SetResolution(1080, 1920);
    for (const int preference : {0, 1, 2}) {
        Preferences::SetInt("UseLowCamera", preference);
        view->Reset();
        const Ref<Transform> anchor = preference == 1 ? view->cameraAnchorHigh : view->cameraAnchorLow;
        EXPECT_NEAR(Distance(view->GetTransform()->Position(), anchor->Position()), 0, 1e-5);

        for (const Ref<Transform>& thing : {field->fieldDoors.front()->GetTransform(),
                                            field->fieldDoors.back()->GetTransform(), field->basesTransforms[3]}) {
            const Vector3 seen = camera->WorldToViewport(thing->Position());
            EXPECT_NEAR(seen.x, 0.5, 0.45) << thing->Name();
            EXPECT_NEAR(seen.y, 0.5, 0.33) << thing->Name() << " is under the HUD";
        }
    }
}

TEST_F(MatchView, AClipMovesTheCameraUntilItIsReset)
{
    const Ref<AnimationClip> clip = CreateAsset<AnimationClip>();
    clip->SetName("Rise");
    clip->length = 2;
    clip->tracks = {{.y = Curve::Line(0, 10, 2, 20)}};
    view->SetCameraAnimation(clip);
    Run(1);
    EXPECT_NEAR(view->GetTransform()->Position().y, 15, 0.2);

    view->Reset();
    Frame();
    EXPECT_FLOAT_EQ(view->GetTransform()->Position().y, view->Position().y);
}

TEST_F(MatchView, AMomentZoomsInRealTimeAndEndsWhenTheBallLeavesItsVolume)
{
    const float usual = camera->fieldOfView;
    EXPECT_FALSE(SlowsDownFor(field->fieldDoors[5], IntenseMomentTrigger::kEdges));
    ASSERT_TRUE(SlowsDownFor(field->fieldDoors[1], IntenseMomentState::CenterActive));
    EXPECT_FLOAT_EQ(Clock::PhysicsStep(), Clock::kDefaultPhysicsStep * Clock::TimeScale());

    Run(view->zoomDuration + 0.03);
    EXPECT_FLOAT_EQ(camera->fieldOfView, view->zoomFieldOfView);
    EXPECT_NEAR(camera->WorldToViewport(field->fieldDoors[1]->GetTransform()->Position()).x, 0.5, 0.05);

    ASSERT_TRUE(RunUntil([] { return Clock::TimeScale() == 1; }, 3));
    Run(view->zoomDuration / 2 + 0.03);
    EXPECT_EQ(Clock::PhysicsStep(), Clock::kDefaultPhysicsStep);
    EXPECT_FLOAT_EQ(camera->fieldOfView, usual);
    EXPECT_NEAR(Angle(view->GetTransform()->Rotation(), view->Rotation()), 0, 0.1);

    EXPECT_FALSE(SlowsDownFor(field->fieldDoors[2], IntenseMomentState::CenterActive)) << "One moment in a flight";
}

TEST_F(MatchView, AnAnchorThatIsChosenAsAMomentEndsIsTakenWhole)
{
    const float usual = camera->fieldOfView;
    ASSERT_TRUE(SlowsDownFor(field->fieldDoors[1], IntenseMomentState::CenterActive));
    ASSERT_TRUE(RunUntil([] { return Clock::TimeScale() == 1; }, 3));
    Preferences::SetInt("UseLowCamera", 1);
    view->Reset();
    EXPECT_FLOAT_EQ(camera->fieldOfView, usual);
    Run(view->zoomDuration);
    EXPECT_NEAR(Angle(view->GetTransform()->Rotation(), view->cameraAnchorHigh->Rotation()), 0, 0.1);
}

TEST_F(MatchView, LeavingTheFieldDuringAMomentGivesBackBothClocks)
{
    ASSERT_TRUE(SlowsDownFor(field->fieldDoors[1], IntenseMomentState::CenterActive));
    stadium->Destroy();
    Frame();
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_EQ(Clock::PhysicsStep(), Clock::kDefaultPhysicsStep);
}

} // namespace

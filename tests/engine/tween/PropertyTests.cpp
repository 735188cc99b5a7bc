/*
 * Starts tweens on transforms, interface components, cameras and materials, advances the stage's
 * time and compares the values with the curve at that moment. The fixture's moved transform is the
 * usual target, and SetX and X write and read its position. The later tests cover StoredTween,
 * which keeps a tween's settings in a component and plays them on Restart or when its object is
 * shown.
 */
#include "engine/assets/Instantiate.h"
#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/tween/StoredTween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"
#include "tests/engine/math/Near.h"
#include "tests/engine/tween/TweenTest.h"

namespace engine {
namespace {

using PropertyTest = TweenTest;

TEST_F(PropertyTest, EachReachesItsOwnValueAndLeavesTheRest)
{
    const Ref<SceneObject> object = SceneObject::Create("Panel", {}, TransformKind::Rect);
    const Ref<RectTransform> rect = object->GetRectTransform();
    const auto image = object->AddComponent<Image>();
    const auto group = object->AddComponent<CanvasGroup>();
    const auto element = object->AddComponent<LayoutElement>();
    const auto camera = stage.Add<Camera>();
    const auto sprite = stage.Add<SpriteRenderer>();
    const auto material = CreateAsset<Material>();
    sprite->color = Colors::kRed;
    // The parent stands at x = 1, so the move to x = 4 in the world must end at a local x of 3.
    camera->Owner()->SetParent(moved->Owner());
    SetX(1);

    // Two tweens share one property, and each writes only its own axis. The one for y ends
    // halfway, and its 6 must survive the other's remaining frames.
    Tweens::MoveAnchored(rect, Axes::X(5), 1);
    Tweens::MoveAnchored(rect, Axes::Y(6), 0.5f);
    Tweens::AnchorMin(rect, {0.1f, 0.2f}, 1);
    Tweens::AnchorMax(rect, {0.8f, 0.9f}, 1);
    Tweens::Pivot(rect, Axes::Y(1), 1);
    Tweens::SizeDelta(rect, {30, 40}, 1);
    Tweens::Scale(rect, Axes::Y(2), 1);
    Tweens::PreferredSize(element, Axes::Y(70), 1);
    // The recolouring and the fade overlap on one colour: the blue comes from the first, the alpha
    // from the second, which lasts longer.
    Tweens::Recolor(image, Colors::kBlue, 0.5f);
    Tweens::Fade(image, 0.2f, 1);
    Tweens::Fill(image, 0.3f, 1);
    Tweens::Fade(group, 0.4f, 1);
    Tweens::Fade(sprite, 0, 1);
    Tweens::FieldOfView(camera, 40, 1);
    Tweens::Move(camera->GetTransform(), {4, 5, 6}, 1);
    Tweens::LookAt(sprite->GetTransform(), {3, 0, 0}, 1);
    Tweens::Recolor(material, Material::kEmission, Colors::kGreen, 1);
    stage.Run(1);

    EXPECT_EQ(rect->AnchoredPosition(), (Vector2{5, 6}));
    EXPECT_EQ(rect->AnchorMin(), (Vector2{0.1f, 0.2f}));
    EXPECT_EQ(rect->AnchorMax(), (Vector2{0.8f, 0.9f}));
    EXPECT_EQ(rect->Pivot(), (Vector2{0.5f, 1}));
    EXPECT_EQ(rect->SizeDelta(), (Vector2{30, 40}));
    EXPECT_EQ(rect->LocalScale(), (Vector3{1, 2, 1}));
    // The axis that was not named keeps -1.
    EXPECT_EQ(element->PreferredSize(), (Vector2{-1, 70}));
    EXPECT_EQ(image->GetColor(), Colors::kBlue.WithAlpha(0.2f));
    EXPECT_EQ(image->FillAmount(), 0.3f);
    EXPECT_EQ(group->Alpha(), 0.4f);
    EXPECT_EQ(sprite->color, Colors::kRed.WithAlpha(0));
    EXPECT_EQ(camera->fieldOfView, 40);
    EXPECT_EQ(camera->GetTransform()->LocalPosition(), (Vector3{3, 5, 6}));
    EXPECT_NEAR(Distance(sprite->GetTransform()->Forward(), kRight), 0, 1e-4);
    EXPECT_EQ(material->GetColor(Material::kEmission), Colors::kGreen);
    // A camera has nothing to fade, which is reported at the call and not later while the tween
    // runs.
    EXPECT_THROW(Tweens::Fade(camera, 0, 1), ArgumentError);
}

TEST_F(PropertyTest, AComponentAndItsTransformAreTwoTargets)
{
    const auto group = moved->Owner()->AddComponent<CanvasGroup>();
    const Tween move = MoveX(1);
    const Tween fade = Tweens::Fade(group, 0, 1);
    // Ends the fade but not the move, although both targets sit on the same object. A null target
    // matches nothing.
    Tweens::KillAll(group);
    Tweens::KillAll(nullptr);
    EXPECT_TRUE(move.Exists());
    EXPECT_FALSE(fade.Exists());

    // A wait has no target of its own; binding it to the component is what lets KillAllOnObject
    // find it.
    const Tween bound = Tweens::Wait(1).BoundTo(group);
    Tweens::KillAllOnObject(moved->Owner());
    EXPECT_FALSE(move.Exists() || bound.Exists());
}

TEST_F(PropertyTest, RotationsTakeTheShortestWayUnlessToldOtherwise)
{
    const auto turn = [&](float angle) { return Tweens::RotateLocal(moved, {0, 0, angle}, 1).With(Ease::Linear); };
    // Each turn starts at 20 degrees. Play changes no setting, so 300 is reached backwards over 80
    // degrees, and a quarter of that leads to 0. FullTurns goes forward by 280, to 20 + 70 = 90.
    // By adds 720, to 20 + 180 = 200. From runs from 300 to 20 over the short 80, to 320.
    const struct {
        Tween (Tween::*setting)() const;
        float given, atQuarter;
    } cases[] = {
        {&Tween::Play, 300, 0}, {&Tween::FullTurns, 300, 90}, {&Tween::By, 720, 200}, {&Tween::From, 300, 320}};
    for (const auto& c : cases) {
        moved->SetLocalEulerAngles({0, 0, 20});
        const Tween tween = (turn(c.given).*c.setting)();
        stage.Run(0.25);
        EXPECT_NEAR(AngleDifference(moved->LocalEulerAngles().z, c.atQuarter), 0, 0.01) << c.atQuarter;
        // Ended early so that it does not write into the next case.
        tween.Kill();
    }
}

TEST_F(PropertyTest, HalfATurnGoesTheWayThatIsGiven)
{
    // Both ways are equally long here, so the sign of the given angle decides: from 90 to -90
    // passes 45, and to 270 passes 135. The starts just beside 90 make sure that a tiny rounding
    // error does not flip the direction.
    for (const float start : {90.0f, 90.001f, 89.999f}) {
        for (const auto& [given, atQuarter] : {std::pair{-90.0f, 45.0f}, {270.0f, 135.0f}}) {
            moved->SetLocalEulerAngles({0, start, -90});
            const Tween tween = Tweens::RotateLocal(moved, {0, given, -90}, 1).With(Ease::Linear);
            stage.Run(0.25);
            EXPECT_NEAR(moved->LocalEulerAngles().y, atQuarter, 0.01) << start << " to " << given;
            tween.Kill();
        }
    }
}

TEST_F(PropertyTest, PunchesAndJumpsFollowTheirCurves)
{
    Tweens::PunchScale(moved, 2, 1, 2);
    Tweens::JumpLocal(moved, {8, 0, 0}, 3, 2, 1);
    stage.Run(0.25);
    // The punch swings fully out at a quarter of the time and fades evenly: 1 + 2 * 0.75 = 2.5,
    // and on the way back 1 - 2 * 0.25 = 0.5. The jump makes two hops, so a quarter is the top of
    // the first.
    EXPECT_NEAR(moved->LocalScale().x, 2.5f, 1e-3);
    EXPECT_NEAR(Distance(moved->LocalPosition(), {2, 3, 0}), 0, 1e-3);
    stage.Run(0.5);
    EXPECT_NEAR(moved->LocalScale().x, 0.5f, 1e-3);
    stage.Run(0.25);
    EXPECT_EQ(moved->LocalScale(), (Vector3{1, 1, 1}));
    EXPECT_EQ(moved->LocalPosition(), (Vector3{8, 0, 0}));
}

TEST_F(PropertyTest, AJumpInTheWorldGoesUpHoweverItsParentIsTurned)
{
    const Ref<Transform> child = SceneObject::Create("Child", moved->Owner())->GetTransform();
    // With the parent turned by 90 degrees, a hop along the child's local y axis would go sideways
    // in the world.
    moved->SetLocalEulerAngles({0, 0, 90});
    Tweens::Jump(child, {8, 0, 0}, 3, 1, 1);
    stage.Run(0.5);
    EXPECT_THAT(child->Position(), IsNear(Vector3{4, 3, 0}));
    stage.Run(0.5);
    EXPECT_THAT(child->Position(), IsNear(Vector3{8, 0, 0}));
}

TEST_F(PropertyTest, ARotationIsPunchedAndShakenAboutItsStartAlsoAcrossZero)
{
    // The signed turn away from the start at 350, which stays continuous when the angle passes
    // zero.
    const auto turn = [&] { return AngleDifference(350, moved->LocalEulerAngles().z); };
    moved->SetLocalEulerAngles({0, 0, 350});
    Tweens::PunchRotation(moved, {0, 0, 400}, 1, 2);
    stage.Run(0.75);
    // At three quarters the punch points backwards with a quarter of its strength: -400 * 0.25 =
    // -100.
    EXPECT_NEAR(turn(), -100, 0.01);
    stage.Run(0.25);
    EXPECT_NEAR(turn(), 0, 0.01);

    Tweens::ShakeRotation(moved, {0, 0, 30}, 1);
    float widest = 0;
    for (int frame = 0; frame < 60; ++frame) {
        stage.Frame();
        widest = std::max(widest, std::abs(turn()));
    }
    // Accepts 5 to 30 degrees: visible, but within the given strength.
    EXPECT_THAT(widest, testing::FloatNear(17.5f, 12.5f));
    EXPECT_NEAR(turn(), 0, 0.01);
}

TEST_F(PropertyTest, AShakeStaysWithinItsStrengthAndEndsWhereItBegan)
{
    for (const Fading fading : {Fading::Out, Fading::None}) {
        SetX(5);
        Tweens::ShakePosition(moved, {2, 0, 0}, 1, 30, fading);
        float least = 5, most = 5, widestLate = 0;
        for (int frame = 1; frame <= 60; ++frame) {
            stage.Frame();
            least = std::min(least, X());
            most = std::max(most, X());
            // Keeps the widest swing of the last 15 frames only; up to frame 45 it is held at
            // zero.
            widestLate = frame > 45 ? std::max(widestLate, std::abs(X() - 5)) : 0;
        }
        // Accepts about 2.99 to 4.51, so the shake goes at least roughly half a unit from 5 and
        // not beyond its strength of 2. The upper side mirrors this.
        EXPECT_THAT(least, testing::FloatNear(3.75f, 0.76f));
        EXPECT_THAT(most, testing::FloatNear(6.25f, 0.76f));
        // In the last quarter a fading shake has at most 2 * 0.25 = 0.5 left, while one without
        // fading still swings wider.
        EXPECT_EQ(widestLate < 0.6f, fading == Fading::Out);
        EXPECT_EQ(moved->LocalPosition(), (Vector3{5, 0, 0}));
    }
}

TEST_F(PropertyTest, AStoredTweenRestartsFromItsFirstStartValue)
{
    const Ref<SceneObject> copy = Instantiate(Templates::Parse(R"({
        "StoredTween": {"property": "LocalPosition", "motion": "By", "value": [8, 0], "ease": "Linear"}})"));
    const Ref<StoredTween> stored = copy->GetComponent<StoredTween>();
    moved = copy->GetTransform();
    // The motion is relative, so a restart that began at the present place would add up. Each
    // round must start from 0 again, also after the first was broken off at 4.
    for (const double seconds : {0.5, 1.0, 0.25}) {
        stored->Restart();
        stage.Run(seconds);
        EXPECT_NEAR(X(), 8 * seconds, 1e-3);
    }
    // Destroying the component ends its running tween, so the object stays at 2.
    stored->DestroyNow();
    stage.Run(1);
    EXPECT_NEAR(X(), 2, 1e-3);
}

TEST_F(PropertyTest, AStoredTweenPlaysItsMotionAtEachShowing)
{
    const struct {
        std::string motion;
        // The scale starts at 1 and the value is 3. After 0.05 of a second, To has gone 5% of the
        // way to 1.1, From has come down to 2.9, and Punch is at a peak with 95% of its strength
        // left: 1 + 3 * 0.95 = 3.85.
        float atOnce, early, atEnd;
    } cases[] = {{"To", 1, 1.1f, 3}, {"From", 3, 2.9f, 1}, {"Punch", 1, 3.85f, 1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.motion);
        const Ref<SceneObject> object = Instantiate(Templates::Parse(
            R"({"StoredTween": {"value": [3], "ease": "Linear", "playOnEnable": true,
                                "motion": ")" +
            c.motion + "\"}}"));
        const auto scale = [&] { return object->GetTransform()->LocalScale().y; };
        // The first showing is broken off and the next two play out. Each must begin the same way,
        // so neither a half-finished scale nor a finished one may become the new start.
        for (const bool playsOut : {false, true, true}) {
            // Read without a frame in between: showing the object already applies the start value.
            EXPECT_EQ(scale(), c.atOnce);
            stage.Run(0.05);
            EXPECT_NEAR(scale(), c.early, 1e-3);
            if (playsOut) {
                stage.Run(1);
                EXPECT_EQ(scale(), c.atEnd);
            }
            object->SetActive(false);
            object->SetActive(true);
        }
    }
}

TEST_F(PropertyTest, AStoredTweenMovesOnlyItsTargetAlsoWhenThatIsGone)
{
    const Ref<StoredTween> stored = stage.Add<StoredTween>();
    stored->target = moved;
    stored->motion = StoredTween::Motion::Shake;
    stored->Restart();
    stage.Run(0.1);
    EXPECT_NE(moved->LocalScale(), (Vector3{1, 1, 1}));

    moved->Owner()->DestroyNow();
    // Once a target was given and is gone, no tween is made. The component does not fall back to
    // its own transform, whose scale stays 1.
    EXPECT_FALSE(stored->Restart().Exists());
    stage.Run(0.1);
    EXPECT_EQ(stored->GetTransform()->LocalScale(), (Vector3{1, 1, 1}));
}

} // namespace
} // namespace engine

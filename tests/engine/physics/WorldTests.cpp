#include "engine/base/Error.h"
#include "engine/physics/Physics.h"
#include "tests/engine/physics/Playground.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

Ball FrozenBall(Vector3 position)
{
    const Ball ball(position);
    ball.body->SetFrozen(true);
    return ball;
}

TEST(World, APitchedBallEntersTheStrikeZoneOnceAndItsResetTouchesNothing)
{
    Stage stage;
    Trigger<BoxVolume>("zone", {0, 1, 0});
    Trigger<BoxVolume>("door", {0, 1, 10});
    const Ball ball = FrozenBall({0, 1, 3});
    for (float z = 3; z >= 0; z -= 0.25f) {
        ball.body->GetTransform()->SetPosition({0, 1, z});
        RunSteps(stage, 1);
    }
    RunSteps(stage, 5);
    EXPECT_THAT(ball.log->lines, ElementsAre("enter zone"));
    EXPECT_EQ(ball.log->triggerStays, 7);

    ball.body->SetPosition({0, 1, 20});
    RunSteps(stage, 2);
    EXPECT_THAT(ball.log->lines, ElementsAre("enter zone", "exit zone"));
    EXPECT_EQ(ball.body->Position(), (Vector3{0, 1, 20}));
}

TEST(World, CollidersFollowTheirObjects)
{
    Stage stage;
    const Ref<Transform> door = Trigger<BoxVolume>("door", {2, 0, 0})->GetTransform();
    const Ball ball = FrozenBall({});
    const std::function<void()> changes[] = {
        [&] { door->SetLocalScale({4, 1, 1}); },
        [&] { door->SetEulerAngles({0, 90, 0}); },
        [&] { door->SetPosition({0, 0, 2}); },
    };
    for (const auto& change : changes) {
        change();
        RunSteps(stage, 1);
    }
    EXPECT_THAT(ball.log->lines, ElementsAre("enter door", "exit door", "enter door"));
}

TEST(World, ContactsEndSilentlyAndOnlyEnablingEntersAgain)
{
    struct Case {
        const char* name;
        void (*change)(Collider&);
        void (*undo)(Ref<Collider>);
        std::vector<std::string> lines;
    };
    const std::vector<std::string> once = {"enter door"};
    const std::vector<std::string> twice = {"enter door", "enter door", "exit door"};
    const Case cases[] = {
        {"disabled", [](Collider& door) { door.SetEnabled(false); }, [](Ref<Collider> door) { door->SetEnabled(true); },
         twice},
        {"hidden", [](Collider& door) { door.Owner()->SetActive(false); },
         [](Ref<Collider> door) { door->Owner()->SetActive(true); }, twice},
        {"destroyed", [](Collider& door) { door.Owner()->DestroyNow(); }, [](Ref<Collider>) {}, once},
        {"closed", [](Collider& door) { door.isTrigger = false; }, [](Ref<Collider>) {}, once},
        {"closed and opened", [](Collider& door) { door.isTrigger = false; },
         [](Ref<Collider> door) { door->isTrigger = true; }, once},
    };
    for (const Case& each : cases) {
        Stage stage;
        const Ref<Collider> door = Trigger<BoxVolume>("door", {});
        const Ball ball = FrozenBall({});
        RunSteps(stage, 1);
        each.change(*door);
        RunSteps(stage, 2);
        each.undo(door);
        RunSteps(stage, 1);
        ball.body->SetPosition({9, 0, 0});
        RunSteps(stage, 1);
        EXPECT_EQ(ball.log->lines, each.lines) << each.name;
        EXPECT_EQ(ball.log->triggerStays + ball.log->collisionStays, 0) << each.name;
    }
}

TEST(World, ADoorThatClosesOnTheBallLetsItOutAndStopsTheNextShot)
{
    Stage stage;
    const Ref<Collider> door = Trigger<BoxVolume>("door", {0, 0, 2}, {2, 50, 0.2f});
    door->onTriggerEnter.Add([](const Contact& contact) {
        contact.own->isTrigger = false;
        contact.otherBody->SetVelocity(kForward);
    });
    const Ball ball({}, {0, 0, 200});
    stage.Run(1);
    EXPECT_GT(ball.body->Position().z, 2.7f);

    ball.body->SetPosition({});
    ball.body->SetVelocity({0, 0, 200});
    RunSteps(stage, 1);
    EXPECT_THAT(ball.log->lines, ElementsAre("enter door", "hit door", "off door"));
}

TEST(World, AnActionSilencesAColliderAtOnceButMovesItOnlyForTheNextStep)
{
    Stage stage;
    const Ref<Collider> moved = Trigger<BoxVolume>("moved", {0, 0, 2}, {1, 1, 0.1f});
    const Ref<Collider> disabled = Solid<BoxVolume>("disabled", {0, 0, 3});
    Trigger<BoxVolume>("switch", {0, 0, 1})->onTriggerEnter.Add([&](const Contact& contact) {
        moved->GetTransform()->SetPosition({50, 0, 0});
        disabled->SetEnabled(false);
        contact.own->SetEnabled(false);
    });
    const Ball ball({}, {0, 0, 200});
    RunSteps(stage, 1);
    EXPECT_THAT(ball.log->lines, ElementsAre("enter switch", "enter moved", "exit moved"));
}

TEST(World, AnActionMayDestroyEitherSide)
{
    for (Ref<Collider> Contact::* side : {&Contact::own, &Contact::other}) {
        Stage stage;
        Solid<BoxVolume>("minion", {0, 0, 1})->onCollisionEnter.Add([=](const Contact& hit) {
            (hit.*side)->Owner()->DestroyNow();
        });
        const Ball ball({}, {0, 0, 200});
        RunSteps(stage, 3);
        EXPECT_EQ(Physics::CastRay({0, 0, -50}, kForward).size(), 1u);
    }
}

TEST(World, NoticesReachTheBodysObjectAndOutliveAFailingListener)
{
    struct Failing : Component, ContactListener {
        void OnTriggerEnter(const Contact&) override { throw Error("bad listener"); }
    };
    Stage stage;
    const Ref<Body> fielder = stage.Add<Body>();
    fielder->SetFrozen(true);
    const Ref<Collider> glove = Trigger<CapsuleVolume>("glove", {});
    glove->Owner()->SetParent(fielder->Owner());
    glove->Owner()->AddComponent<Failing>();
    const Ref<ContactLog> onGlove = glove->Owner()->AddComponent<ContactLog>();
    const Ref<ContactLog> onFielder = fielder->Owner()->AddComponent<ContactLog>();
    const Ref<ContactLog> disabled = fielder->Owner()->AddComponent<ContactLog>();
    disabled->SetEnabled(false);
    Solid<BoxVolume>("ramp", {});
    Trigger<BoxVolume>("own shoe", {0, -1.4f, 0})->Owner()->SetParent(fielder->Owner());
    RunSteps(stage, 1);

    EXPECT_THAT(onGlove->lines, ElementsAre("enter ramp"));
    EXPECT_THAT(onFielder->lines, ElementsAre("enter ramp"));
    EXPECT_THAT(disabled->lines, IsEmpty());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(testing::HasSubstr("bad listener")));
}

TEST(World, OnlyABodyMeetsAndOnlyOnLayersThatMay)
{
    Stage stage;
    const Ref<SceneObject> door = Trigger<BoxVolume>("door", {})->Owner();
    const Ref<ContactLog> log = door->AddComponent<ContactLog>();
    door->layer = 8;
    Physics::SetLayersMeet(9, 8, false);
    Solid<BoxVolume>("wall", {});
    FrozenBall({}).collider->Owner()->layer = 9;
    FrozenBall({}).collider->Owner()->SetName("game ball");
    RunSteps(stage, 1);
    EXPECT_THAT(log->lines, ElementsAre("enter game ball"));
}

} // namespace
} // namespace engine

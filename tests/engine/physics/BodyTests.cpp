#include "engine/base/Error.h"
#include "engine/core/Clock.h"
#include "tests/engine/physics/Playground.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(Body, AShotThroughAMomentIntoADoorIsTheSameAtEveryStepLength)
{
    for (const float speed : {6.f, 50.f, 200.f}) {
        std::vector<std::vector<Vector3>> places;
        for (const float step : {0.02f, 0.04f, 0.0037f}) {
            Stage stage;
            Clock::SetPhysicsStep(step);
            const Ref<Collider> door = Trigger<BoxVolume>("door", {0, 0, 3}, {2, 6, 0.05f});
            Trigger<BoxVolume>("moment", {0, 0, 2}, {2, 6, 0.5f});
            const Ball ball({0, 1, 0}, {0, 0, speed});
            door->onTriggerEnter.Add([](const Contact& contact) { contact.otherBody->SetFrozen(true); });
            stage.Run(1);

            EXPECT_THAT(ball.log->lines, ElementsAre("enter moment", "exit moment", "enter door"));
            const float reach = 3 - 0.025f - kBallRadius;
            const float time = reach / speed;
            EXPECT_THAT(ball.body->Position(), IsNear(Vector3{0, 1 - 9.81f * time * time / 2, reach}));
            places.push_back(ball.log->places);
        }
        EXPECT_THAT(places, testing::Each(places.front())) << speed;
    }
}

TEST(Body, ALongRunOfBouncesEndsAtTheSameBitsWhateverTheStepsAre)
{
    const auto play = [](float step, float stepInAMoment) {
        Stage stage;
        Clock::SetPhysicsStep(step);
        Ground();
        const Ref<Collider> ramp = Solid<BoxVolume>("ramp", {0, 0, 6}, {4, 0.2f, 6});
        ramp->GetTransform()->SetEulerAngles({-25, 10, 0});
        ramp->onCollisionEnter.Add(
            [](const Contact& hit) { hit.otherBody->SetVelocity(hit.otherBody->Velocity() * 1.5f); });
        Solid<CapsuleVolume>("pillar", {0, 0, 30}, {20, 60, 20});
        Trigger<SphereVolume>("moment", {0, 1, 3})->onTriggerEnter.Add([=](const Contact&) {
            Clock::SetPhysicsStep(stepInAMoment);
        });
        const Ball ball({0, 1, 0}, {0.3f, -1, 50});
        EXPECT_TRUE(stage.RunUntil([&] { return ball.body->IsAtRest(); }));
        EXPECT_THAT(ball.log->lines, testing::IsSupersetOf({"enter moment", "hit ramp", "hit pillar", "hit ground"}));
        return std::pair(ball.log->lines, ball.log->places);
    };
    const auto expected = play(0.02f, 0.02f);
    EXPECT_EQ(play(0.04f, 0.04f), expected);
    EXPECT_EQ(play(1 / (30 * 0.8333333f), 0.003f), expected);
}

TEST(Body, WhatAnActionDoesHoldsFromThePointOfContact)
{
    // The glove is met at z = 1 after 0.005 s, which leaves 0.015 s of the step.
    struct Case {
        const char* name;
        void (*act)(Body&);
        float z;
        std::vector<std::string> lines;
    };
    const Case cases[] = {
        {"nothing", [](Body&) {}, 4, {"enter glove", "exit glove", "enter behind", "exit behind"}},
        {"stop", [](Body& body) { body.SetFrozen(true); }, 1, {"enter glove"}},
        {"throw back", [](Body& body) { body.SetVelocity({0, 0, -100}); }, -0.5f, {"enter glove", "exit glove"}},
        {"jump", [](Body& body) { body.SetPosition({0, 0, 10}); }, 13, {"enter glove", "exit glove"}},
        {"reset",
         [](Body& body) {
             body.SetFrozen(true);
             body.GetTransform()->SetPosition({0, 0, 10});
         },
         10,
         {"enter glove", "exit glove"}},
    };
    for (const Case& each : cases) {
        Stage stage;
        const Ref<Collider> glove = Trigger<SphereVolume>("glove", {0, 0, 1.6f});
        glove->onTriggerEnter.Add([&](const Contact& contact) { each.act(*contact.otherBody); });
        Trigger<BoxVolume>("behind", {0, 0, 3});
        const Ball ball({}, {0, 0, 200});
        RunSteps(stage, 1);
        EXPECT_NEAR(ball.body->Position().z, each.z, 1e-4) << each.name;
        EXPECT_EQ(ball.log->lines, each.lines) << each.name;
    }
}

TEST(Body, ACollisionTellsTheVelocityBeforeAndTheBodyHasTheOneAfter)
{
    for (const float bounciness : {0.5f, 0.8f}) {
        Stage stage;
        const Ref<Collider> wall = Solid<BoxVolume>("wall", {0, 0, 1.6f}, {9, 9, 1});
        wall->bounciness = bounciness;
        const Ball ball({}, {20, 0, 100});
        wall->onCollisionEnter.Add([&](const Contact& hit) {
            EXPECT_THAT(hit.relativeVelocity, IsNear(Vector3{20, -0.0981f, 100}));
            EXPECT_THAT(hit.otherBody->Velocity(), IsNear(Vector3{20, -0.0981f, -100} * bounciness));
            hit.otherBody->SetVelocity(hit.otherBody->Velocity() * 1.5f);
        });
        RunSteps(stage, 1);
        EXPECT_THAT(ball.log->lines, ElementsAre("hit wall", "off wall"));
        EXPECT_NEAR(ball.body->Position().z, 1 - 1.5f * bounciness, 1e-4);
    }
}

TEST(Body, ABallRestsOnTheGroundUntilItIsHitOrTheGroundGoes)
{
    Stage stage;
    const Ref<Collider> ground = Ground();
    const Ball ball({0, 2, 0}, {1, 0, 0});
    const auto rests = [&] { return stage.RunUntil([&] { return ball.body->IsAtRest(); }, 5); };
    ASSERT_TRUE(rests());
    const Vector3 place = ball.body->Position();
    EXPECT_NEAR(place.y, kBallRadius, 1e-4);

    RunSteps(stage, 10);
    EXPECT_EQ(ball.body->Position(), place);
    EXPECT_EQ(ball.log->collisionStays, 10);
    EXPECT_EQ(ball.log->lines.back(), "hit ground");

    ball.body->SetVelocity({0, 3, 0});
    RunSteps(stage, 5);
    EXPECT_GT(ball.body->Position().y, 0.3f);
    EXPECT_EQ(ball.log->lines.back(), "off ground");

    ASSERT_TRUE(rests());
    ground->SetEnabled(false);
    stage.Run(1);
    EXPECT_LT(ball.body->Position().y, -4);
}

TEST(Body, ABallNeitherFallsThroughTheGroundNorHangsOnAWall)
{
    struct Case {
        const char* name;
        Vector3 position;
        Vector3 velocity;
        float bounciness;
    };
    const Case cases[] = {
        {"released half sunk", {0, -0.05f, 0}, {}, 0.5f},
        {"gliding", {0, kBallRadius, 0}, {-5, 0, 0}, 0.5f},
        {"gliding without loss", {0, kBallRadius, 0}, {-5, 0, 0}, 1},
        {"straight down at full speed", {0, 1, 0}, {0, -200, 0}, 0},
        {"against a dead wall", {0, 3, 0}, {50, 0, 0}, 0},
    };
    for (const Case& each : cases) {
        Stage stage;
        Ground()->bounciness = each.bounciness;
        Solid<BoxVolume>("wall", {2, 0, 0}, {1, 20, 20})->bounciness = each.bounciness;
        const Ball ball(each.position, each.velocity);
        stage.Run(3);
        EXPECT_NEAR(ball.body->Position().y, kBallRadius, 0.01) << each.name;
    }
}

TEST(Body, AWedgedBallDoesNotHangTheStep)
{
    Stage stage;
    Solid<BoxVolume>("left", {-0.55f, 0, 0}, {1, 99, 9});
    const Ref<Collider> right = Solid<BoxVolume>("right", {0.55f, 0, 0}, {1, 99, 9});
    right->onCollisionEnter.Add([](const Contact& hit) { hit.otherBody->SetVelocity({9, 0, 0}); });
    const Ball ball({});
    stage.Run(0.5);
    EXPECT_LT(std::abs(ball.body->Position().x), 0.5f);
    EXPECT_THROW(ball.body->SetVelocity({NAN, 0, 0}), ArgumentError);
}

} // namespace
} // namespace engine

#include "engine/core/Clock.h"
#include "engine/core/RectTransform.h"
#include "engine/render/Particles.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Particles, PlayAndStopReachTheChildrenAndThoseInTheAirFadeOut)
{
    Stage stage;
    const Ref<Particles> fire = stage.Add<Particles>();
    const Ref<Particles> smoke = SceneObject::Create("Smoke", fire->Owner())->AddComponent<Particles>();
    fire->looping = smoke->looping = true;

    fire->Play();
    stage.Run(2.5);
    EXPECT_NEAR(smoke->Count(), smoke->rate * smoke->lifetime, 1);

    fire->Stop(Particles::Reach::Self);
    EXPECT_TRUE(smoke->IsEmitting());
    fire->Stop();
    stage.Run(0.5);
    EXPECT_TRUE(smoke->IsPlaying());
    stage.Run(0.6);
    EXPECT_FALSE(smoke->IsPlaying());
}

TEST(Particles, ABurstTakesThePlaceAndColourThatAreSetAfterPlayAndKeepsToItsRectangle)
{
    Stage stage;
    const Ref<Particles> burst = SceneObject::Create("Burst", {}, TransformKind::Rect)->AddComponent<Particles>();
    burst->burst = 500;
    burst->limit = 200;
    burst->speed = 0;

    burst->Play();
    burst->startColor = Colors::kRed;
    burst->GetTransform()->SetPosition({1000, 0, 0});
    stage.Frame();

    EXPECT_EQ(burst->Count(), 200);
    EXPECT_EQ(burst->GetSurface({}).geometry->colors[0], Colors::kRed);
    EXPECT_NEAR(burst->WorldBounds().Min().x, 950, 5);
    EXPECT_NEAR(burst->WorldBounds().Max().x, 1050, 5);
}

TEST(Particles, RunInGameTimeAndEndWhenHidden)
{
    Stage stage;
    const Ref<Particles> dust = stage.Add<Particles>();
    dust->Play();
    stage.Run(0.5);

    Clock::SetTimeScale(0);
    stage.Frame(200);
    EXPECT_TRUE(dust->IsEmitting());
    Clock::SetTimeScale(1);
    stage.Run(0.6);
    EXPECT_FALSE(dust->IsEmitting());

    dust->Owner()->SetActive(false);
    dust->Play();
    EXPECT_FALSE(dust->IsPlaying());
    dust->playOnEnable = true;
    dust->Owner()->SetActive(true);
    EXPECT_TRUE(dust->IsEmitting());
}

TEST(Particles, EachSpeckHasItsOwnColourSizeAndTurn)
{
    Stage stage;
    const Ref<Particles> confetti = stage.Add<Particles>();
    confetti->burst = 200;
    confetti->rate = 0;
    confetti->size = 2;
    confetti->sizeRange = {1, 3};
    confetti->spin = {60, 60};
    confetti->colors = {Colors::kRed, Colors::kBlue};
    confetti->Play();
    stage.Frame();
    const Geometry before = *confetti->GetSurface({}).geometry;
    stage.Run(0.25);
    const Geometry after = *confetti->GetSurface({}).geometry;

    std::vector<float> sizes;
    for (size_t i = 0; i < after.positions.size(); i += 4) {
        const auto edge = [&](const Geometry& quads) { return (quads.positions[i + 1] - quads.positions[i]).XY(); };
        sizes.push_back(edge(after).Length());
        ASSERT_NEAR(SignedAngle(edge(before), edge(after)), 15, 0.1);
    }
    EXPECT_NEAR(std::ranges::min(sizes), 2, 0.2);
    EXPECT_NEAR(std::ranges::max(sizes), 6, 0.2);
    EXPECT_NEAR(std::ranges::count(after.colors, Colors::kRed) / 4, 100, 25);
}

TEST(Particles, ADelayedBurstWaitsAndDragBringsItToAHalt)
{
    Stage stage;
    const Ref<Particles> shell = stage.Add<Particles>();
    shell->burst = 1;
    shell->rate = shell->spread = 0;
    shell->delay = 0.5f;
    shell->duration = 0.1f;
    shell->lifetime = 9;
    shell->speedRange = {1, 1};
    shell->drag = 5;
    shell->Play();

    stage.Run(0.4);
    EXPECT_TRUE(shell->IsPlaying());
    EXPECT_EQ(shell->Count(), 0);
    stage.Run(3);
    EXPECT_NEAR(shell->WorldBounds().center.z, 1 / (5 * std::log(2)), 0.02);
}

} // namespace
} // namespace engine

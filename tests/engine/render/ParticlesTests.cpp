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

} // namespace
} // namespace engine

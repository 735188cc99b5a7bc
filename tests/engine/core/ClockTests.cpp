#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Random.h"
#include "engine/core/TimeStop.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

#include <limits>

namespace engine {
namespace {

struct StepCounter : Component {
    void OnFixedStep() override { ++steps; }

    int steps = 0;
};

TEST(Clock, PhysicsStepsFollowTheStepLengthAndTheTimeScale)
{
    const struct {
        float scale;
        float step;
        int stepsInTenSeconds;
    } cases[] = {
        {1, 0.02f, 500}, {1, 0.005f, 2000}, {0.25f, 0.005f, 500},
        {0, 0.02f, 0},   {1, 0, 500},       {1, std::numeric_limits<float>::infinity(), 500},
    };
    for (const auto& [scale, step, expected] : cases) {
        Stage stage;
        const Ref<StepCounter> counter = stage.Add<StepCounter>();
        Clock::SetTimeScale(scale);
        Clock::SetPhysicsStep(step);
        stage.Run(10);
        EXPECT_EQ(counter->steps, expected) << "scale " << scale << ", step " << step;
    }
}

TEST(Clock, TheSimulatedDateMovesWithRealTimeWhateverTheScale)
{
    Stage stage;
    const DateTime start = Clock::UtcNow();
    const int32_t ticks = Clock::TickCount();
    Clock::SetTimeScale(0.5f);
    stage.Run(90);
    EXPECT_EQ(Clock::UtcNow().Ticks() - start.Ticks(), 900'000'000);
    EXPECT_EQ(Clock::TickCount() - ticks, 90'000);
    EXPECT_NEAR(Clock::GameTime(), 45, 1e-9);
}

TEST(Clock, TimeGoesOnWhenTheLastStopEndsAndAtThePaceThatWasSetMeanwhile)
{
    Stage stage;
    std::optional<TimeStop> menu(std::in_place);
    {
        const TimeStop offer;
        Clock::SetTimeScale(0.5f);
        menu.reset();
        stage.Run(1);
        EXPECT_EQ(Clock::GameTime(), 0);
    }
    stage.Run(1);
    EXPECT_NEAR(Clock::GameTime(), 0.5, 1e-9);
}

TEST(Clock, ARunWithTheSameSeedRepeatsItsDraws)
{
    Stage stage;
    const float first = Random().Value();
    EXPECT_NE(Random().Value(), first);
    stage.Restart();
    stage.Frame(7);
    EXPECT_EQ(Random().Value(), first);
}

} // namespace
} // namespace engine

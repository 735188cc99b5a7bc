#include "client/rules/core/random/vtRandom.h"
#include "engine/tween/Tweens.h"
#include "tests/client/match/engine/Sandlot.h"
#include "tests/support/Soak.h"

#include <set>

// What the authored field must give, whatever its numbers are.
namespace {

using testing::Contains;
using testing::ElementsAre;

class Playfield : public Sandlot {
protected:
    // Of a swing when the pitch has come that far. A miss is a strike.
    std::optional<int> SwingAt(const PitchData& pitch, float t)
    {
        // There is no time for the last door to come to rest.
        for (const Ref<Door>& door : field->fieldDoors) {
            Tweens::KillAll(door->GetTransform());
            door->GetTransform()->SetLocalScale({1, 1, 1});
        }
        SetDoors(std::vector(8, ScoreTypes::SINGLE));
        HoldPitchAt(pitch, t);
        return bat->Hit(Bat::SwingOverrides::None) ? AwaitOutcome(2) : kStrike;
    }

    std::set<int> Sweep(const PitchData& pitch, int steps)
    {
        std::set<int> reached;
        for (int step = 0; step <= steps; ++step) {
            const float t = Lerp(0.5f, 1, static_cast<float>(step) / static_cast<float>(steps));
            const std::optional<int> outcome = SwingAt(pitch, t);
            EXPECT_TRUE(outcome) << pitch.Name() << " at " << t << " ends at " << ball->GetTransform()->Position();
            reached.insert(outcome.value_or(kStrike));
        }
        return reached;
    }

    void ChangeHands(bool left)
    {
        bat->UpdateHand(left);
        Run(0.4);
    }
};

TEST_F(Playfield, SoakEveryDoorCanBeReachedAndEveryHitEndsInOne)
{
    for (const bool left : {false, true}) {
        ChangeHands(left);
        for (const char* name : kPitches)
            EXPECT_THAT(Sweep(*Pitch(name), static_cast<int>(SoakCount(24))),
                        ElementsAre(kStrike, 0, 1, 2, 3, 4, 5, 6, 7))
                << name << left;
    }
}

TEST_F(Playfield, SoakRampsOfAnyWidthSendTheBallOverTheWallAndLoseNone)
{
    for (const float scale : {1.f, 2.65f}) {
        for (const Ref<Ramp>& ramp : field->ramps) {
            ramp->Up(false);
            ramp->SetRampScale(scale, false);
            Run(0.5);
            EXPECT_THAT(Sweep(*Pitch("Fastball"), static_cast<int>(SoakCount(30))), Contains(kOverTheWall))
                << ramp->Name();
            ramp->Down(false);
        }
    }
}

TEST_F(Playfield, ABallSentUpAtHalfARightAngleClearsTheWall)
{
    for (const float t : {0.6f, 0.9f}) {
        OpenDoors();
        HoldPitchAt(*Pitch("Fastball"), t);
        ball->Hit({0, 1, 1}, 6);
        EXPECT_EQ(AwaitOutcome(), kOverTheWall);
    }
}

TEST_F(Playfield, APitchOfAnySpeedIsOneStrikeAtThirtyFramesASecondAndIsThenOutOfReach)
{
    Clock::SetTimeScale(2);
    for (const char* name : kPitches) {
        for (const float modifier : {0.5f, 1.f, 3.f, 10.f}) {
            ball->speedModifier = modifier;
            Throw(name, 100);
            Run(1.2);
            EXPECT_THAT(outcomes, ElementsAre(kStrike)) << name << " times " << modifier;
            EXPECT_FALSE(bat->IsBallInRange());
        }
    }
}

TEST_F(Playfield, SoakAnUnsteadyHandMakesContactAndASteadyOneAlsoAims)
{
    const PitchData& pitch = *Pitch("Fastball");
    const float flightSeconds = 40 / pitch.GetSpeedByT(0.4f);
    std::array<std::vector<float>, 8> timesOfDoor;
    for (float t = 0.62f; t < 0.88f; t += 0.005f)
        if (const int door = SwingAt(pitch, t).value_or(kStrike); door >= 0)
            timesOfDoor[door].push_back(t);

    struct Shares {
        float contact = 0;
        float onTarget = 0;
    };
    const auto play = [&](float errorSeconds) {
        const int swings = static_cast<int>(SoakCount(60));
        vtRandom random(7);
        Shares shares;
        for (int i = 0; i < swings; ++i) {
            const int target = 1 + i % 6;
            const float best = timesOfDoor[target][timesOfDoor[target].size() / 2];
            const std::optional<int> outcome =
                SwingAt(pitch, best + random.NextGauss(0.f, errorSeconds) / flightSeconds);
            shares.contact += static_cast<float>(outcome != kStrike) / static_cast<float>(swings);
            shares.onTarget += static_cast<float>(outcome == target) / static_cast<float>(swings);
        }
        std::cout << "At " << errorSeconds << " s: contact " << shares.contact << ", on target " << shares.onTarget
                  << "\n";
        return shares;
    };

    const Shares unsteady = play(0.04f);
    const Shares steady = play(0.015f);
    EXPECT_GT(unsteady.contact, 0.9f);
    EXPECT_GT(steady.onTarget, 0.45f);
    EXPECT_GT(steady.onTarget, 1.5f * unsteady.onTarget);
}

} // namespace

#pragma once

#include "client/match/engine/players/BaseballPlayer.h"

class Ball;
class MatchManager;
class PitchData;

namespace vantor::tech {
class IRandom;
}

// It throws at its own mirror image through the plane z = 0.
class Pitcher : public BaseballPlayer {
public:
    // Takes the ball into its hand.
    void ResetBall(Ref<Ball>);
    // The pitch that counts is the one that is active at the release, after the wind-up. Display scenes have no match.
    void ThrowBall(Ref<MatchManager>);

    // None gives the default pitch.
    void SetPitchesData(std::vector<Ref<PitchData>>);
    void OverridePitches(Ref<PitchData>);
    // In percent, one for each pitch. None gives one 0.
    void SetEffectiveness(std::vector<float>);
    void SetEffectiveness(float value) { m_effectiveness = {value}; }

    void RandomizePitch(vantor::tech::IRandom&);
    // By its translated name. One that it lacks is logged.
    void SetActivePitch(Ref<PitchData>);
    // False for an index that it lacks.
    bool HandleRemotePitchSelection(int index);

    const std::vector<Ref<PitchData>>& GetPitches() const { return m_pitchesData; }
    const std::vector<float>& GetEffectiveness() const { return m_effectiveness; }
    Ref<PitchData> GetCurrentPitchData() const;
    float GetCurrentEffectiveness() const;

    Ref<PitchData> defaultPitch;

    int pitchIndex = 0;
    Event<> OnPitch;
    Event<> OnWindUp;
    Event<> OnResetBall;

private:
    void OnWake() override;
    Routine Throw(Ref<MatchManager>);

    Ref<Ball> m_ball;
    std::vector<Ref<PitchData>> m_pitchesData;
    std::vector<float> m_effectiveness{0};

    BOOST_DESCRIBE_CLASS(Pitcher, (BaseballPlayer), (defaultPitch), (), ())
};

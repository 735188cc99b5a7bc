#pragma once

#include "client/match/engine/phases/MatchPhase.h"
#include "engine/core/Object.h"

class BattersEye;
class PitchData;

// Tuning::practiceMode().
class PracticeModeTuning : public Asset {
public:
    // With 0 there is never a change.
    int pitchesBeforePitchChange = 3;
    int pitchesBeforeBattingChange = 9;
    float pitchEffectiveness = 30;
    std::vector<Ref<PitchData>> pitchRotation;
    Ref<BattersEye> battersEyeTemplate;

    BOOST_DESCRIBE_CLASS(PracticeModeTuning, (Asset),
                         (pitchesBeforePitchChange, pitchesBeforeBattingChange, pitchEffectiveness, pitchRotation,
                          battersEyeTemplate),
                         (), ())
};

// One pitch after another, without opponent or score, until the player leaves.
class MatchPractice : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override { return MatchPhases::PRACTICE; }
    void OnScore(int doorIndex, ScoreTypes) override;
    void OnStrike() override;

private:
    void OnAimAssistToggled(bool isOn) const;
    Routine PracticeSteps();
    void StartWithRules() const;
    void SetUpDoors() const;
    void TakePositions();
    Routine Throw();
    void VaryPractice();
    void RandomizeRamps() const;

    int m_throwCount = 0;
    int m_currentPitchIndex = 0;
    bool m_hasOutcome = false;
    Ref<BattersEye> m_battersEye;
};

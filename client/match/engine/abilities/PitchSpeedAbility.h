#pragma once

#include "client/match/engine/abilities/AbilityBase.h"

struct PitchSpeedAbilityData : DataOf<class PitchSpeedAbility> {
    float speedModifier = 0;
    bool showFire = false;
    bool showIce = false;

    BOOST_DESCRIBE_CLASS(PitchSpeedAbilityData, (AbilityData), (speedModifier, showFire, showIce), (), ())
};

// Fire and ice end with the at-bat. The speed stays, for both sides, until another of its kind sets it.
class PitchSpeedAbility : public AbilityWith<PitchSpeedAbilityData> {
    void OnActivatePostPresentation(MatchManager&) override;
    void OnBallHitMoment(MatchManager& match) override { ShowEffects(false, match); }
    void OnBatterOutMoment(MatchManager& match) override { ShowEffects(false, match); }

    void ShowEffects(bool show, const MatchManager&) const;
};

#include "client/match/engine/abilities/AbilityBase.h"

void AbilityBase::HookMoment(AbilityTriggerMoments moment, MatchManager& match)
{
    // In the order of the moments.
    constexpr void (AbilityBase::* kTriggerMapping[])(MatchManager&) = {
        &AbilityBase::OnBallHitMoment,   &AbilityBase::OnBallPitchMoment,  &AbilityBase::OnTurnStartMoment,
        &AbilityBase::OnBatterOutMoment, &AbilityBase::OnFielderHitMoment,
    };
    (this->*kTriggerMapping[static_cast<size_t>(moment)])(match);
}

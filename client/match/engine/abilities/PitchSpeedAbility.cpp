#include "client/match/engine/abilities/PitchSpeedAbility.h"

#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/phases/MatchManager.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(PitchSpeedAbilityData);

void PitchSpeedAbility::OnActivatePostPresentation(MatchManager& match)
{
    ShowEffects(true, match);
    match.Ball->speedModifier = m_data->speedModifier;
}

void PitchSpeedAbility::ShowEffects(bool show, const MatchManager& match) const
{
    if (m_data->showFire)
        match.Ball->SetOnFire(show);
    if (m_data->showIce)
        match.Ball->SetOnIce(show);
}

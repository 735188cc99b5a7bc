#include "client/match/engine/ball/BallTrailEffectTuning.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BallTrailEffectTuning);

void BallTrailEffectTuning::OnLoaded()
{
    m_ById.Clear();
    m_ById.AddUnique(Effects, &BallTrailEffect::Id);
}

const BallTrailEffectTuning::BallTrailEffect& BallTrailEffectTuning::GetEffect(const std::string& visualKey) const
{
    if (const BallTrailEffect* effect = visualKey.empty() ? &DefaultEffect : m_ById.ValueOr(visualKey, nullptr))
        return *effect;
    throw LookupError("Unable to find ball trail effect for key " + visualKey +
                      "! Did you add it to BallTrailEffectTuning?");
}

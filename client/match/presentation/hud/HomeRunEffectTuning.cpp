#include "client/match/presentation/hud/HomeRunEffectTuning.h"

#include "client/session/Tuning.h"
#include "engine/animation/AnimationClip.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(HomeRunEffectTuning);

Ref<AnimationClip> HomeRunEffectTuning::HomeRunEffect::CameraAnimation() const
{
    return cameraAnimation ? cameraAnimation : Tuning::homeRunEffectTuning()->DefaultHomeRunEffect.cameraAnimation;
}

void HomeRunEffectTuning::OnLoaded()
{
    m_ById.Clear();
    m_ById.AddUnique(HomeRunEffects, &HomeRunEffect::Id);
}

const HomeRunEffectTuning::HomeRunEffect& HomeRunEffectTuning::GetHomeRunEffect(const std::string& visualKey) const
{
    if (const HomeRunEffect* effect = visualKey.empty() ? &DefaultHomeRunEffect : m_ById.ValueOr(visualKey, nullptr))
        return *effect;
    throw LookupError("Unable to find home run effect for key " + visualKey +
                      "! Did you add it to HomeRunEffectTuning?");
}

/*
 * Plays a reward's entrance and keeps its background effects moving. StartTweenPresentation
 * activates the object and builds a fresh entrance in SlamIn from whatever Pictures() of the
 * derived class returns. The endless glow and turning are separate tweens, tied to OnEnable and
 * OnDisable.
 */
#include "client/ui/framework/SlamPresentation.h"

#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(ImageSlamPresentation);

namespace {

// Not to the size that it has, which may be where an earlier presentation was cut off.
Tween GrowFromNothing(Ref<Transform> part, float scale, float seconds)
{
    part->SetLocalScale({});
    return Tweens::Scale(part, scale, seconds);
}

} // namespace

Sequence SlamPresentation::StartTweenPresentation(bool showEffects)
{
    Owner()->SetActive(true);
    GetEffectsParent()->SetActive(showEffects);
    particleBurstEffect->Owner()->SetActive(showEffects);
    // An entrance still running would go on driving the same scales as the new one.
    m_animSeq.Kill();
    SlamIn();
    return m_animSeq;
}

Ref<SceneObject> SlamPresentation::GetEffectsParent() const
{
    return lightshaftEffect->Owner()->Parent();
}

void SlamPresentation::SlamIn()
{
    // The previous run has faded the burst to 0.
    particleBurstEffect->SetAlpha(1);
    // All parts run side by side. The shafts grow from 0.2 to 0.4 seconds, the burst fades from
    // 0.5 to 1, and its growth sets the full length of 2.
    m_animSeq = Tweens::NewSequence()
                    .Join(GrowFromNothing(GetEffectsParent()->GetTransform(), 1, 0.2f).With(Ease::OutExpo).Delay(0.2f))
                    .Join(GrowFromNothing(particleBurstEffect->GetTransform(), 1.3f, 2).With(Ease::OutExpo))
                    .Join(Tweens::Fade(particleBurstEffect, 0, 0.5f).Delay(0.5f));
    for (const Ref<Component>& reward : Pictures())
        if (reward)
            m_animSeq.Join(GrowFromNothing(reward->GetTransform(), 1, 0.35f).With(Ease::OutBounce));
}

void SlamPresentation::OnEnable()
{
    m_glowEffectsSeq =
        Tweens::NewSequence().Append(Tweens::Fade(glowEffect, 0.2f, 1.2f)).Append(Tweens::Fade(glowEffect, 1, 1.2f));
    m_glowEffectsSeq.Forever();
    // By() makes the turn relative, and a linear full circle repeats without a visible seam.
    m_turning =
        Tweens::RotateLocal(GetEffectsParent()->GetTransform(), {0, 0, 360}, 10.5f).By().With(Ease::Linear).Forever();
}

// Not the entrance, which a screen that covers this one for a moment must not leave half done.
void SlamPresentation::OnDisable()
{
    // Endless tweens do not finish by themselves, and OnEnable makes new ones.
    m_glowEffectsSeq.Kill();
    m_turning.Kill();
}

void ImageSlamPresentation::SetSprite(Ref<Sprite> sprite)
{
    image->SetSprite(sprite);
    // Without a sprite the image is switched off.
    image->SetEnabled(static_cast<bool>(sprite));
}

std::vector<Ref<Component>> ImageSlamPresentation::Pictures() const
{
    return {image};
}

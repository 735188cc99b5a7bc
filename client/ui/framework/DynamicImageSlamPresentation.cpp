#include "client/ui/framework/DynamicImageSlamPresentation.h"

#include "client/ui/events/GameModeEndReward.h"
#include "client/ui/framework/DynamicImage.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(DynamicImageSlamPresentation);

namespace {

// Not to the size that it has, which may be where an earlier presentation was cut off.
Tween GrowFromNothing(Ref<Transform> part, float scale, float seconds)
{
    part->SetLocalScale({});
    return Tweens::Scale(part, scale, seconds);
}

} // namespace

void DynamicImageSlamPresentation::MarkFields(Marks<DynamicImageSlamPresentation>& marks)
{
    marks[&DynamicImageSlamPresentation::image].EmptyByDefault();
    marks[&DynamicImageSlamPresentation::m_rewardContainer].EmptyByDefault();
}

void DynamicImageSlamPresentation::SetSprite(const std::string& spriteName)
{
    if (!image)
        return;
    image->Owner()->SetActive(true);
    image->SetSpriteName(spriteName);
    image->SetEnabled(!spriteName.empty());
}

void DynamicImageSlamPresentation::SetupReward(const std::optional<std::string>& crateID,
                                               GameServer::CurrencyType currencyType, int amount)
{
    if (image)
        image->Owner()->SetActive(false);
    if (!m_rewardContainer)
        return;
    if (crateID)
        m_rewardContainer->Setup(*crateID);
    else
        m_rewardContainer->Setup(currencyType, amount);
}

Sequence DynamicImageSlamPresentation::StartTweenPresentation(bool showEffects)
{
    ClearTweens();
    Owner()->SetActive(true);
    EffectsParent()->Owner()->SetActive(showEffects);
    particleBurstEffect->Owner()->SetActive(showEffects);
    SlamIn();
    LoopEffects();
    return m_animSeq;
}

void DynamicImageSlamPresentation::ClearTweens()
{
    m_animSeq.Kill();
    m_glowEffectsSeq.Kill();
    m_turning.Kill();
}

Ref<Transform> DynamicImageSlamPresentation::EffectsParent() const
{
    return lightshaftEffect->Owner()->Parent()->GetTransform();
}

void DynamicImageSlamPresentation::SlamIn()
{
    particleBurstEffect->SetAlpha(1);
    m_animSeq = Tweens::NewSequence()
                    .Join(GrowFromNothing(EffectsParent(), 1, 0.2f).With(Ease::OutExpo).Delay(0.2f))
                    .Join(GrowFromNothing(particleBurstEffect->GetTransform(), 1.3f, 2).With(Ease::OutExpo))
                    .Join(Tweens::Fade(particleBurstEffect, 0, 0.5f).Delay(0.5f));
    for (const Ref<Component>& reward : {Ref<Component>(image), Ref<Component>(m_rewardContainer)})
        if (reward)
            m_animSeq.Join(GrowFromNothing(reward->GetTransform(), 1, 0.35f).With(Ease::OutBounce));
}

void DynamicImageSlamPresentation::LoopEffects()
{
    m_glowEffectsSeq =
        Tweens::NewSequence().Append(Tweens::Fade(glowEffect, 0.2f, 1.2f)).Append(Tweens::Fade(glowEffect, 1, 1.2f));
    m_glowEffectsSeq.Forever();
    m_turning = Tweens::RotateLocal(EffectsParent(), {0, 0, 360}, 10.5f).By().With(Ease::Linear).Forever();
}

/*
 * Shows the amount in a pot, either set outright or counted up in steps that each make the text
 * and icon pop.
 */
#include "client/ui/crates/results/MatchPotWidget.h"

#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(MatchPotWidget);

void MatchPotWidget::MarkFields(Marks<MatchPotWidget>& marks)
{
    marks[&MatchPotWidget::m_incrementParticleEffect].EmptyByDefault();
}

void MatchPotWidget::OnWake()
{
    // Built once and kept paused, so that IncrementDisplayValue can replay it at every step.
    m_popTween = Tweens::NewSequence()
                     .Join(Tweens::PunchScale(m_valueText->GetTransform(), 1.2f, 0.1f))
                     .Join(Tweens::PunchScale(m_currencyIcon->GetTransform(), 1.2f, 0.1f))
                     .Keep()
                     .BoundTo(this)
                     .Pause();
    if (m_incrementParticleEffect)
        m_incrementParticleEffect->Owner()->SetActive(false);
}

void MatchPotWidget::SetFinalValue(int64_t value)
{
    m_currentValue = static_cast<float>(value);
    SetValueText(value);
}

void MatchPotWidget::SetValueText(int64_t value)
{
    m_valueText->SetText(Format(m_format, value));
}

void MatchPotWidget::IncrementDisplayValue(float amount)
{
    // The fraction stays in the sum and is cut only for the text: 10 and two steps of 2.5 show 12,
    // then 15.
    m_currentValue += amount;
    SetValueText(RoundTowardZero<int64_t>(m_currentValue));
    // A pop still running is brought to its end first, so that quick steps don't start the next
    // one from a half-scaled text.
    m_popTween.Complete();
    m_popTween.Restart();
    if (!m_incrementParticleEffect)
        return;
    m_incrementParticleEffect->Owner()->SetActive(true);
    m_incrementParticleEffect->Play();
}

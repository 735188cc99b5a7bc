#include "client/ui/crates/slots/MatchCounterItem.h"

#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Graphic.h"

REGISTER_CLASS(MatchCounterItem);

void MatchCounterItem::HideEffects()
{
    m_sequence.Kill();
    for (const Ref<Graphic>& image : EffectImages())
        image->SetAlpha(0);
}

void MatchCounterItem::ShowingEffects()
{
    HideEffects();
    m_sequence = Tweens::NewSequence();
    for (const Ref<Graphic>& image : EffectImages())
        m_sequence.Insert(0, Tweens::Fade(image, 0.8f, 0.2f)).Insert(0.2f, Tweens::Fade(image, 0, 0.8f));
}

std::vector<Ref<Graphic>> MatchCounterItem::EffectImages() const
{
    return m_effects->GetComponentsInChildren<Graphic>(Inactive::Include);
}

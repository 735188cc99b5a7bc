#include "engine/motion/ToggleMotion.h"

#include "engine/controls/Toggle.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Ease.h"

namespace engine {

REGISTER_CLASS(ToggleMotion);

void ToggleMotion::OnLateUpdate()
{
    const Ref<Toggle> toggle = GetComponent<Toggle>();
    if (!toggle || !knob)
        return;
    const float goal = toggle->IsOn();
    if (m_share == goal)
        return;
    const float step = Clock::UnscaledFrameTime() / seconds;
    m_share = m_share ? Clamp(goal, *m_share - step, *m_share + step) : goal;
    Show(Eased(Ease::InOutQuad, *m_share));
}

void ToggleMotion::Show(float share)
{
    const Ref<RectTransform> rect = knob->GetRectTransform();
    RectTransform::Values values = rect->GetValues();
    values.anchorMin.x = values.anchorMax.x = values.pivot.x = share;
    rect->SetValues(values);

    knob->SetColor(Lerp(knobOffColor, knobOnColor, share));
    if (const Ref<Graphic> track = GetComponent<Graphic>())
        track->SetColor(Lerp(offColor, onColor, share));
}

} // namespace engine

#include "engine/motion/ButtonMotion.h"

#include "engine/controls/Control.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Box.h"

namespace engine {

REGISTER_CLASS(ButtonMotion);

DrawnMotion::Pose ButtonMotion::PoseOfChild(const SceneObject&) const
{
    const Ref<Box> box = GetComponent<Box>();
    return {.shift = {0, box ? -box->Sunk() * box->SinkDepth() : 0}};
}

void ButtonMotion::OnLateUpdate()
{
    const Ref<Control> control = GetComponent<Control>();
    const Ref<Box> box = GetComponent<Box>();
    if (!control || !box)
        return;

    box->SetOverrideColor(control->IsInteractable() ? std::nullopt : std::optional(disabledColor));
    if (std::exchange(m_isDown, control->IsPressed()) == control->IsPressed())
        return;
    m_tween.Kill();
    m_tween = Tweens::Number(box->Sunk(), m_isDown, m_isDown ? sinkSeconds : springSeconds, {this, &ButtonMotion::Sink})
                  .With(m_isDown ? Ease::OutQuad : Ease::OutBack)
                  .Unscaled();
}

void ButtonMotion::OnDisable()
{
    m_tween.Kill();
    m_isDown = false;
    Sink(0);
}

void ButtonMotion::Sink(float share)
{
    if (const Ref<Box> box = GetComponent<Box>())
        box->SetSunk(share);
}

} // namespace engine

/*
 * Keeps the state of a control that can be pressed and selected, and shows it as a tint on its
 * target graphic. Pointer events change a count of presses, and whatever alters the state calls
 * ShowState afterwards. The selection itself lives in the current EventSystem, which may be
 * absent.
 */
#include "engine/controls/Control.h"

#include "engine/controls/EventSystem.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "engine/ui/Graphic.h"

#include <algorithm>
#include <utility>

namespace engine {

REGISTER_CLASS(Control);

namespace {

// The middle of the edge that faces the direction, or for none the centre.
Vector2 WorldPoint(const Control& control, Vector2 direction = {})
{
    const Ref<RectTransform> rect = control.Owner()->GetRectTransform();
    // Maps -1..1 to 0..1: direction (1, 0) gives (1, 0.5), and none gives (0.5, 0.5).
    const Vector2 local = rect ? rect->GetRect().PointAt((direction + Vector2{1, 1}) / 2) : Vector2{};
    return control.GetTransform()->PointToWorld(WithZ(local)).XY();
}

} // namespace

void Control::SetInteractable(bool interactable)
{
    m_interactable = interactable;
    ShowState();
    if (!interactable)
        Deselect();
}

void Control::SetTargetGraphic(Ref<Graphic> graphic)
{
    // The graphic being let go returns to white, or it would keep a pressed or disabled tint.
    if (const Ref<Graphic> old = std::exchange(m_targetGraphic, graphic))
        old->SetTint(Colors::kWhite);
    ShowState();
}

void Control::Select()
{
    if (const Ref<EventSystem> system = EventSystem::Current(); system && IsActiveAndEnabled())
        system->SetSelected(Owner());
}

bool Control::IsSelected() const
{
    const Ref<EventSystem> system = EventSystem::Current();
    return system && system->Selected() == Owner();
}

void Control::Deselect()
{
    if (IsSelected())
        EventSystem::Current()->SetSelected(nullptr);
}

Ref<Control> Control::Neighbour(Vector2 direction) const
{
    const Vector2 from = WorldPoint(*this, direction.Normalized());
    Ref<Control> best;
    float bestScore = 0;
    for (const Ref<SceneObject>& root : Scenes::Roots()) {
        for (const Ref<Control>& other : root->GetComponentsInChildren<Control>()) {
            // Nearer and straighter ahead is better.
            const Vector2 way = WorldPoint(*other) - from;
            // The score is the cosine of the angle over the distance, times the length of
            // `direction`. For (1, 0), a way of (2, 0) scores 0.5, while (4, 0) and (2, 2) score
            // 0.25. Starting from 0 leaves out what lies behind or exactly sideways.
            const float score = Dot(way, direction) / way.LengthSquared();
            if (other != this && other->CanBeUsed() && score > bestScore) {
                best = other;
                bestScore = score;
            }
        }
    }
    return best;
}

void Control::OnPointerDown(const PointerEvent&)
{
    // Counts presses, so that with two pointers down the control stays pressed until both lift.
    m_presses += m_interactable;
    ShowState();
}

void Control::OnPointerUp(const PointerEvent&)
{
    // A press made while not interactable was not counted, so its release must not take the count
    // below zero.
    m_presses = std::max(m_presses - 1, 0);
    ShowState();
}

void Control::OnDisable()
{
    // Drops presses still held, so the control does not come back looking pressed.
    m_presses = 0;
    ShowState();
    Deselect();
    if (const Ref<EventSystem> system = EventSystem::Current())
        system->ForgetTapOn(*Owner());
}

void Control::ShowState()
{
    if (m_targetGraphic)
        m_targetGraphic->SetTint(!m_interactable ? m_disabledTint : IsPressed() ? m_pressedTint : Colors::kWhite);
}

} // namespace engine

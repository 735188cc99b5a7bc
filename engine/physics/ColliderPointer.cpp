/*
 * Finds the nearest collider under the primary pointer at each pointer step and turns changes into
 * notices. Hovering is settled first, then a running press is dragged or released, and last a new
 * press begins on what is hovered. The pressed collider is kept apart from the hovered one, so a
 * drag goes on after the pointer has left it.
 */
#include "engine/physics/ColliderPointer.h"

#include "engine/core/Engine.h"
#include "engine/core/Listeners.h"
#include "engine/device/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

#include <utility>

namespace engine {

namespace {

Ref<Collider> ColliderUnder(const PointerState& pointer)
{
    // A mouse that has never moved is nowhere.
    const bool isOnScreen = pointer.held || pointer.released || pointer.position != Vector2();
    const Ref<Camera> camera = isOnScreen ? Camera::Main() : nullptr;
    if (!camera)
        return {};
    const Vector3 from = camera->ScreenToWorld(WithZ(pointer.position, camera->nearPlane));
    const Vector3 to = camera->ScreenToWorld(WithZ(pointer.position, camera->farPlane));
    const auto hits =
        Physics::CastRay(from, to - from, Distance(from, to), camera->layerMask & Physics::kDefaultRayMask);
    return hits.empty() ? nullptr : hits.front().collider;
}

void Tell(const Ref<Collider>& collider, void (ColliderPointerListener::*notice)())
{
    if (collider)
        TellListeners<ColliderPointerListener>(collider->Owner(), notice);
}

} // namespace

ColliderPointer::ColliderPointer()
{
    Engine::Current().Join(FrameStep::Pointer, [this] { Update(); });
}

void ColliderPointer::Update()
{
    const PointerState pointer = Input::PrimaryPointer();
    Hover(ColliderUnder(pointer));

    // A pointer that is no longer held ends the press even if no release was reported.
    if (pointer.released || !pointer.held)
        Tell(std::exchange(m_pressed, {}), &ColliderPointerListener::OnReleased);
    else
        Tell(m_pressed, &ColliderPointerListener::OnDragged);

    // Comes after the release, so a tap that begins and ends within one frame is pressed now and
    // released in a later update.
    if (pointer.pressed && !m_pressed) {
        m_pressed = m_hovered;
        Tell(m_pressed, &ColliderPointerListener::OnPressed);
    }
}

void ColliderPointer::Hover(Ref<Collider> collider)
{
    if (collider == m_hovered)
        return;
    // The new state is stored before anyone is told, so a listener's code runs with the change
    // already made.
    Tell(std::exchange(m_hovered, collider), &ColliderPointerListener::OnPointerLeft);
    Tell(collider, &ColliderPointerListener::OnPointerCame);
}

} // namespace engine

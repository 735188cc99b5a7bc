#include "engine/controls/EventSystem.h"

#include "engine/controls/Control.h"
#include "engine/controls/Dispatch.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Screen.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/Graphic.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

REGISTER_CLASS(EventSystem);
REGISTER_CLASS(InputModule);

namespace {

// From the first tap's release to the next press, as phones measure a double tap.
constexpr double kSecondTapSeconds = 0.3;
// Of the screen's width: a finger does not come down on the same pixel.
constexpr float kSecondTapDistance = 0.1f;
// Nobody sees what a longer frame brings up before its end.
constexpr float kLongestGlance = 0.1f;

Ref<SceneObject> TopmostAt(Vector2 screenPoint)
{
    const std::vector<Ref<Graphic>> hits = GraphicsAt(screenPoint);
    return hits.empty() ? nullptr : hits.front()->Owner();
}

Ref<SceneObject> SelectableAbove(Ref<SceneObject> hit)
{
    const Ref<SceneObject> object = ReceiverOf<Control>(hit);
    return object && FirstEnabled<Control>(*object)->IsInteractable() ? object : nullptr;
}

} // namespace

struct EventSystem::Registry {
    Registry()
    {
        Engine::Current().Join(FrameStep::Pointer, [] {
            if (const Ref<EventSystem> current = Current())
                current->TakeInput();
        });
    }

    std::vector<Ref<EventSystem>> enabled;
};

Ref<EventSystem> EventSystem::Current()
{
    const std::vector<Ref<EventSystem>>& enabled = Service<Registry>().enabled;
    return enabled.empty() ? nullptr : enabled.front();
}

void EventSystem::SetSelected(Ref<SceneObject> object)
{
    const Ref<SceneObject> old = std::exchange(m_selected, object);
    if (old == object)
        return;
    Send(old, &FocusHandler::OnDeselected);
    if (m_selected == object)
        Send(object, &FocusHandler::OnSelected);
}

Ref<SceneObject> EventSystem::Dragged() const
{
    for (const auto& [id, pointer] : m_pointers)
        if (pointer.event.dragged)
            return pointer.event.dragged;
    return {};
}

bool EventSystem::IsSecondTap(Vector2 position) const
{
    return Clock::RealTime() < m_lastTap.time + kSecondTapSeconds &&
           Distance(position, m_lastTap.position) < Screen::Size().x * kSecondTapDistance &&
           ReceiverOf<ClickHandler>(TopmostAt(m_lastTap.position)) != m_lastTap.target;
}

std::optional<Vector2> EventSystem::LastTap() const
{
    return std::isfinite(m_lastTap.time) ? std::optional(m_lastTap.position) : std::nullopt;
}

void EventSystem::ForgetTapOn(const SceneObject& control)
{
    if (m_lastTap.target.Get() == &control)
        m_lastTap.target = nullptr;
}

void EventSystem::OnWake()
{
    Owner()->GetOrAddComponent<InputModule>();
}

void EventSystem::OnEnable()
{
    Service<Registry>().enabled.push_back(this);
}

void EventSystem::OnDisable()
{
    std::erase(Service<Registry>().enabled, this);
    CancelPointers();
}

void EventSystem::TakeInput()
{
    const Ref<InputModule> module = GetComponent<InputModule>();
    if (!module || !module->IsEnabled())
        return CancelPointers();

    m_lastTap.time += std::max(Clock::UnscaledFrameTime() - kLongestGlance, 0.0f);
    const std::span<const PointerChange> changes = Input::PointerChanges();
    m_pending.insert(m_pending.end(), changes.begin(), changes.end());
    module->Process();

    if (const Vector2 notches = Input::WheelTurn(); notches != Vector2{})
        Send(ReceiverOf<WheelHandler>(TopmostAt(Input::WheelPosition())), &WheelHandler::OnWheel, notches);
    for (const Keystroke& keystroke : Input::Keystrokes())
        Send(m_selected, &FocusHandler::OnKeystroke, keystroke);
}

void EventSystem::DeliverPending()
{
    while (!m_pending.empty()) {
        const PointerChange change = m_pending.front();
        m_pending.pop_front();
        Deliver(change);
    }
    // A handler may have switched this system off in the middle of a press.
    if (!IsActiveAndEnabled())
        CancelPointers();
}

void EventSystem::Deliver(const PointerChange& change)
{
    using Kind = PointerChange::Kind;

    Pointer& pointer = m_pointers[change.pointer];
    pointer.event.pointer = change.pointer;
    if (change.kind == Kind::Cancel)
        return Release(pointer, true);

    Move(pointer, change.position);
    if (change.kind == Kind::Down)
        return Press(pointer);
    Drag(pointer);
    if (change.kind == Kind::Up)
        Release(pointer, false);
}

void EventSystem::Move(Pointer& pointer, Vector2 position)
{
    pointer.event.delta = position - std::exchange(pointer.event.position, position);
    Hover(pointer, TopmostAt(position));
}

void EventSystem::Press(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    event.pressPosition = event.position;
    event.delta = {};
    pointer.pressed = ReceiverOf<PressHandler>(event.over);
    pointer.draggable = ReceiverOf<DragHandler>(event.over);
    if (!IsSecondTap(event.position)) {
        pointer.clickable = ReceiverOf<ClickHandler>(event.over);
        SetSelected(SelectableAbove(event.over));
    }
    Send(pointer.pressed, &PressHandler::OnPointerDown, event);
    Send(pointer.draggable, &DragHandler::OnPotentialDrag, event);
}

void EventSystem::Drag(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    if (!pointer.draggable || event.delta == Vector2{})
        return;
    if (!pointer.isDragging) {
        if (Distance(event.position, event.pressPosition) < dragThreshold)
            return;
        pointer.isDragging = true;
        pointer.clickable = nullptr;
        event.dragged = pointer.draggable;
        event.delta = event.position - event.pressPosition;
        Send(event.dragged, &DragHandler::OnBeginDrag, event);
    }
    Send(event.dragged, &DragHandler::OnDrag, event);
}

void EventSystem::Release(Pointer& pointer, bool cancelled)
{
    // The gesture is over before any handler runs, so none of them can end it a second time.
    const Pointer ended = std::exchange(pointer, {.event = pointer.event, .hovered = pointer.hovered});
    const PointerEvent& event = ended.event;
    const bool clicks = !cancelled && ReceiverOf<ClickHandler>(event.over) == ended.clickable;
    if (clicks && ended.clickable)
        m_lastTap = {Clock::RealTime(), event.position, ended.clickable};

    Send(ended.pressed, &PressHandler::OnPointerUp, event);
    if (clicks)
        Send(ended.clickable, &ClickHandler::OnPointerClick, event);
    if (ended.isDragging && event.dragged) {
        if (!cancelled)
            Send(ReceiverOf<DropHandler>(event.over), &DropHandler::OnDrop, event);
        Send(event.dragged, &DragHandler::OnEndDrag, event);
    }

    pointer.event.dragged = nullptr;
    if (cancelled || event.pointer != kMousePointer)
        Hover(pointer, nullptr);
}

void EventSystem::Hover(Pointer& pointer, Ref<SceneObject> over)
{
    pointer.event.over = over;
    const Ref<SceneObject> entered = ReceiverOf<HoverHandler>(over);
    const Ref<SceneObject> left = std::exchange(pointer.hovered, entered);
    if (left == entered)
        return;
    Send(left, &HoverHandler::OnPointerExit, pointer.event);
    Send(entered, &HoverHandler::OnPointerEnter, pointer.event);
}

void EventSystem::CancelPointers()
{
    m_pending.clear();
    for (auto& [id, pointer] : m_pointers)
        Release(pointer, true);
}

void InputModule::Process()
{
    if (const Ref<EventSystem> system = GetComponent<EventSystem>())
        system->DeliverPending();
}

} // namespace engine

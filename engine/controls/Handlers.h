#pragma once

#include "engine/base/Ref.h"
#include "engine/device/Input.h"

// What a component derives from to get pointer events. An event starts at the topmost graphic under the pointer and
// goes up the tree to the first object with an enabled handler of its kind; all such handlers on that object get it.
namespace engine {

class SceneObject;

struct PointerEvent {
    int pointer = 0;
    // Screen pixels from the bottom left.
    Vector2 position;
    Vector2 pressPosition;
    // Since the last event; when a drag begins, since the press.
    Vector2 delta;
    // The object of the topmost graphic under the pointer.
    Ref<SceneObject> over;
    // Set from the beginning of a drag to its end.
    Ref<SceneObject> dragged;
};

// A finger enters when it comes down and exits when it lifts.
class HoverHandler {
public:
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}

protected:
    ~HoverHandler() = default;
};

// The up goes to whoever got the down, wherever the pointer is by then.
class PressHandler {
public:
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}

protected:
    ~PressHandler() = default;
};

// A press and a release on the same handler, with no drag begun in between. It comes after the up.
class ClickHandler {
public:
    virtual void OnPointerClick(const PointerEvent&) = 0;

protected:
    ~ClickHandler() = default;
};

// The whole gesture goes to the handler above the place of the press, which may pass the calls on to another.
class DragHandler {
public:
    virtual void OnPotentialDrag(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}

protected:
    ~DragHandler() = default;
};

// A drag ends above it. The dragged object gets its end afterwards.
class DropHandler {
public:
    virtual void OnDrop(const PointerEvent&) = 0;

protected:
    ~DropHandler() = default;
};

class WheelHandler {
public:
    virtual void OnWheel(Vector2 notches) = 0;

protected:
    ~WheelHandler() = default;
};

// For components of the selected object.
class FocusHandler {
public:
    virtual void OnSelected() {}
    virtual void OnKeystroke(const Keystroke&) {}
    virtual void OnDeselected() {}

protected:
    ~FocusHandler() = default;
};

} // namespace engine

#pragma once

#include "engine/controls/Handlers.h"
#include "engine/core/Component.h"

#include <deque>
#include <limits>
#include <map>
#include <optional>

namespace engine {

// Turns the input into pointer events and keeps the selection. Without an enabled one no control can be touched.
// When it wakes it gives its object an InputModule, unless there is one.
class EventSystem : public Component {
public:
    // Of several the one that was enabled first.
    static Ref<EventSystem> Current();

    Ref<SceneObject> Selected() const { return m_selected; }
    // Tells the old and the new object inside the call. A press selects the control that it hits, or nothing.
    void SetSelected(Ref<SceneObject>);
    // Empty while no drag is under way.
    Ref<SceneObject> Dragged() const;

    // The second tap of an impatient finger is meant for what the first one hit. Where that has made way for something
    // else, a tap neither clicks nor selects for a moment. Presses and drags arrive, so no swing and no scroll is lost.
    bool IsSecondTap(Vector2 position) const;
    // Where the last control was tapped. Empty before the first.
    std::optional<Vector2> LastTap() const;
    // A control goes. If it comes back at once, it may ask another question.
    void ForgetTapOn(const SceneObject&);

    // Screen pixels that a pressed pointer moves before a drag begins.
    float dragThreshold = 10;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class InputModule;
    struct Registry;

    struct Pointer {
        PointerEvent event;
        Ref<SceneObject> hovered;
        // Who is to get the up, the click and the drag.
        Ref<SceneObject> pressed;
        Ref<SceneObject> clickable;
        Ref<SceneObject> draggable;
        bool isDragging = false;
    };

    struct Tap {
        double time = -std::numeric_limits<double>::infinity();
        Vector2 position;
        Ref<SceneObject> target;
    };

    void TakeInput();
    void DeliverPending();
    void Deliver(const PointerChange&);
    void Move(Pointer&, Vector2 position);
    void Press(Pointer&);
    void Drag(Pointer&);
    void Release(Pointer&, bool cancelled);
    void Hover(Pointer&, Ref<SceneObject> over);
    void CancelPointers();

    // Kept here and not in the module, so that a press outlasts a change of module.
    std::deque<PointerChange> m_pending;
    std::map<int, Pointer> m_pointers;
    Tap m_lastTap;
    Ref<SceneObject> m_selected;

    BOOST_DESCRIBE_CLASS(EventSystem, (Component), (dragThreshold), (), ())
};

// Beside an event system, which asks it once a frame to send the pointer events. A derived module may put that off:
// nothing is lost, and the next call of this class's Process sends all that has happened until then.
class InputModule : public Component {
public:
    virtual void Process();

private:
    BOOST_DESCRIBE_CLASS(InputModule, (Component), (), (), ())
};

} // namespace engine

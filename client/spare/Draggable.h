#pragma once

#include "client/Prelude.h"
#include "engine/controls/Handlers.h"
#include "engine/core/Component.h"
#include "engine/math/Vector.h"

class DropZone;

// An item of a column that can be dragged up and down to another place, which a placeholder keeps free for it.
class Draggable : public Component, public PressHandler, public DragHandler {
public:
    static constexpr bool kNeedsRect = true;

    void OnPointerDown(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override { m_dragStarted = true; }
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

    void EnteringDropZone(DropZone&);
    void LeavingDropZone(DropZone&);

    Ref<SceneObject> placeholder;
    // Each with the list that the item has landed in, or would land in.
    Event<Draggable&, Ref<SceneObject>> OnDragComplete;
    Event<Draggable&, Ref<SceneObject>> OnDragPositionUpdate;

private:
    int IndexUnderItem() const;

    Ref<SceneObject> m_originalParent;
    int m_originalIndex = 0;
    Vector3 m_dragStartObjectPosition;
    // The pointer has left the drop zones.
    bool m_returnToOriginal = false;
    bool m_dragStarted = false;

    BOOST_DESCRIBE_CLASS(Draggable, (Component), (placeholder), (), ())
};

// Tells a Draggable when it is dragged in and out.
class DropZone : public Component, public HoverHandler, public DropHandler {
public:
    static constexpr bool kNeedsRect = true;

    void OnPointerEnter(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void OnDrop(const PointerEvent&) override;

    BOOST_DESCRIBE_CLASS(DropZone, (Component), (), (), ())
};

#pragma once

#include "client/Prelude.h"
#include "engine/controls/Handlers.h"
#include "engine/core/Component.h"

#include <vector>

namespace engine {
class ScrollView;
}

class Slot;

// On a batter's row, beside its button and a canvas group. Held for a moment, the row lifts and follows the pointer;
// let go, it changes places with the row of the nearest slot.
class BatterDragHandler : public Component, public HoverHandler {
public:
    static constexpr bool kNeedsRect = true;

    bool IsDragged() const { return m_state == State::Lifted; }
    // Ends a drag without a swap.
    void Release();
    void OnPointerExit(const PointerEvent&) override;

    // The panel sets all of these. The callback gets the positions of the two slots.
    Callback<int, int> UpdateBattingOrderList;
    Ref<ScrollView> ScrollRect;
    Ref<SceneObject> DragParent;
    std::vector<Ref<Slot>> Slots;
    Ref<Slot> CurrentSlot;

private:
    enum class State { Idle, Held, Lifted };

    void OnUpdate() override;

    bool IsPressedOnRow() const;
    void Hold(Vector2 pointer);
    void Lift(Vector2 pointer);
    void Follow(Vector2 pointer);
    void Drop();
    Ref<Slot> FindNearestSlot() const;
    void SwapSlots(Ref<Slot> newSlot);

    // In seconds.
    float m_holdTime = 0.2f;
    // A list that runs sideways this fast lifts nothing.
    float m_maxScrollVelocityInDrag = 100;
    // Of the list's length, in a second.
    float m_dragSpeed = 0.5f;
    // Above the first fraction of the screen's height the list scrolls up, below the second down. Between them the two
    // cancel out.
    float m_dragUpScreenPercent = 0.2f;
    float m_dragDownScreenPercent = 0.8f;
    float m_holdingScale = 0.9f;

    State m_state = State::Idle;
    float m_timer = 0;
    float m_offsetX = 0;

    BOOST_DESCRIBE_CLASS(BatterDragHandler, (Component), (), (),
                         (m_holdTime, m_maxScrollVelocityInDrag, m_dragSpeed, m_dragUpScreenPercent,
                          m_dragDownScreenPercent, m_holdingScale))
};

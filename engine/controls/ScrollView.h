#pragma once

#include "engine/controls/Handlers.h"
#include "engine/core/ControlEvent.h"
#include "engine/core/RectTransform.h"

#include <boost/describe/enum.hpp>

#include <optional>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(ScrollEnds, Elastic, Clamped, Free)

// Moves its content within its viewport. The content's anchored position is the only record of where it is, so code may
// write that at any time, also during a drag. It runs in real time. Without content it does nothing.
class ScrollView : public Component, public DragHandler, public WheelHandler {
public:
    static constexpr bool kNeedsRect = true;

    // The authored one if the content lies inside it, or else its own rectangle.
    Ref<RectTransform> Viewport() const;

    // Within 0 … 1: x is 1 at the right end, y is 1 at the top. Content that fits is at (0, 1).
    Vector2 NormalizedPosition() const;
    // Brings the marked layouts up to date first, and stops the movement along that axis.
    void SetNormalizedPosition(Axis, float);
    // The anchored position of the content that puts this part of it in the middle, or as near as the ends allow.
    Vector2 PositionToCenter(const RectTransform& part) const;

    bool IsDragging() const { return m_drag.has_value(); }

    void OnPotentialDrag(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void OnWheel(Vector2 notches) override;

    Ref<RectTransform> content;
    bool horizontal = true;
    bool vertical = true;
    ScrollEnds ends = ScrollEnds::Elastic;
    // The part of a finger's way that the content goes along with.
    float follow = 1;
    bool inertia = true;
    // The part of the speed that is left after a second.
    float deceleration = 0.135f;
    // Units for each notch of the wheel.
    float sensitivity = 150;
    // Units per second.
    Vector2 velocity;

    // With the normalised position: inside the view's own moves, and in its late update for those made by others.
    ControlEvent<Vector2> onValueChanged;
    // The player has let go of it.
    Event<> onReleased;

protected:
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    struct Drag {
        int pointer;
        // Who gets the gesture and hands it on.
        Ref<SceneObject> source;
        Vector2 lastScreenPoint;
        // In this frame.
        Vector2 travel;
    };

    bool Scrolls(int axis) const { return axis == 0 ? horizontal : vertical; }
    // The anchored positions between the ends.
    Rect Range() const;
    Vector2 Overshoot(Vector2 position) const;
    // Answers where inertia and the ends take the content in that time.
    Vector2 Coast(float seconds);
    void Release();
    void MoveTo(Vector2 position);

    Ref<RectTransform> m_viewport;

    std::optional<Drag> m_drag;
    Vector2 m_reportedPosition;
    Vector2 m_reportedValue;

    BOOST_DESCRIBE_CLASS(ScrollView, (Component),
                         (content, horizontal, vertical, ends, follow, inertia, deceleration, sensitivity,
                          onValueChanged),
                         (), (m_viewport))
};

} // namespace engine

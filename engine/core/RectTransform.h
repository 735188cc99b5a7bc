#pragma once

#include "engine/core/Transform.h"
#include "engine/math/Rect.h"

#include <array>

namespace engine {

enum class Axis { Horizontal, Vertical };

// A rectangle that hangs in its parent's rectangle by two anchors. Every value is right in the call that changes it.
class RectTransform final : public Transform {
public:
    struct Values {
        // Fractions of the parent's rectangle, from its bottom left.
        Vector2 anchorMin{0.5f, 0.5f};
        Vector2 anchorMax{0.5f, 0.5f};
        // A fraction of its own rectangle.
        Vector2 pivot{0.5f, 0.5f};
        // The pivot against the anchors.
        Vector2 anchoredPosition;
        // The size against the span of the anchors.
        Vector2 sizeDelta{100, 100};
    };

    const Values& GetValues() const { return m_values; }
    // Several changes with one notice.
    void SetValues(const Values&);

    Vector2 AnchorMin() const { return m_values.anchorMin; }
    Vector2 AnchorMax() const { return m_values.anchorMax; }
    Vector2 Pivot() const { return m_values.pivot; }
    Vector2 AnchoredPosition() const { return m_values.anchoredPosition; }
    Vector2 SizeDelta() const { return m_values.sizeDelta; }
    void SetAnchorMin(Vector2 value) { Set(&Values::anchorMin, value); }
    void SetAnchorMax(Vector2 value) { Set(&Values::anchorMax, value); }
    void SetPivot(Vector2 value) { Set(&Values::pivot, value); }
    void SetAnchoredPosition(Vector2 value) { Set(&Values::anchoredPosition, value); }
    void SetSizeDelta(Vector2 value) { Set(&Values::sizeDelta, value); }

    // The bottom left corner against the lower anchor, and the top right one against the upper anchor.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetOffsetMin(Vector2 value) { SetOffsets(value, OffsetMax()); }
    void SetOffsetMax(Vector2 value) { SetOffsets(OffsetMin(), value); }
    void SetOffsets(Vector2 min, Vector2 max);

    // In local space, where the pivot is the origin.
    const Rect& GetRect() const { return m_rect; }
    Vector2 Size() const { return m_rect.size; }
    // Whatever the anchors are.
    void SetSize(Axis, float);
    // Bottom left, then clockwise.
    std::array<Vector3, 4> WorldCorners() const;

    void SetLocalPosition(Vector3) override;
    void CopyFrom(const Transform&) override;

private:
    void Set(Vector2 Values::* member, Vector2 value);
    Rect ParentRect() const;
    Vector2 AnchorPoint(const Rect& parent) const;
    void FollowParent() override;

    Values m_values;
    Rect m_rect{{-50, -50}, {100, 100}};

    BOOST_DESCRIBE_CLASS(RectTransform, (Transform), (), (), ())
};

} // namespace engine

#pragma once

#include "engine/ui/DrivenValues.h"
#include "engine/ui/LayoutBehaviour.h"

#include <array>
#include <optional>
#include <vector>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(ChildAlignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

struct Padding {
    float left = 0;
    float right = 0;
    float top = 0;
    float bottom = 0;

    float Before(Axis axis) const { return axis == Axis::Horizontal ? left : top; }
    float Sum(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
    bool operator==(const Padding&) const = default;
};

BOOST_DESCRIBE_STRUCT(Padding, (), (left, right, top, bottom))

// The base of whatever places the children of its object. Offsets run from the left and from the top.
// A group overrides Measure, where it calls the base and then SetWish, and Place, where it calls PlaceChild.
class LayoutGroup : public LayoutBehaviour, public LayoutSource, public LayoutController {
public:
    const Padding& GetPadding() const { return m_padding; }
    ChildAlignment Alignment() const { return m_alignment; }
    void SetAlignment(ChildAlignment alignment) { SetAndMarkLayout(m_alignment, alignment); }

    Driven Drives(const RectTransform& child) const { return m_driven.Of(child); }

    void Measure(Axis) override;
    SizeWish Wish(Axis axis) const override { return m_wishes[IndexOf(axis)]; }
    bool PlacesChildren() const final { return true; }

protected:
    // Those that count: active, not ignored and not being destroyed, as of the last horizontal Measure.
    const std::vector<Ref<RectTransform>>& LaidOutChildren() const { return m_children; }
    void SetWish(Axis axis, SizeWish wish) { m_wishes[IndexOf(axis)] = wish; }

    // The group's size without the padding.
    float InnerSize(Axis) const;
    // 0 at the left or top, 1 at the right or bottom.
    float AlignmentFraction(Axis) const;
    // Where content of that size begins, by padding and alignment.
    float StartOffset(Axis, float requiredSize) const;
    // Anchors the child to the group's left or top edge. Without a size it keeps its own.
    void PlaceChild(RectTransform& child, Axis, float offset, std::optional<float> size = {});
    // For a group that sets values without PlaceChild.
    void Drive(Ref<RectTransform> child, Driven values) { m_driven.Add(child, values); }

    void OnDisable() override;
    void OnChildrenChanged() override { MarkLayout(); }
    void OnChildResized() override { MarkLayout(); }

private:
    Padding m_padding;
    ChildAlignment m_alignment = ChildAlignment::TopLeft;

    std::vector<Ref<RectTransform>> m_children;
    std::array<SizeWish, 2> m_wishes;
    DrivenValues m_driven;

    BOOST_DESCRIBE_CLASS(LayoutGroup, (LayoutBehaviour), (), (), (m_padding, m_alignment))
};

} // namespace engine

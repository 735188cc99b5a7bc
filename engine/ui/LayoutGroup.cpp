/*
 * Collects the children that a layout group places and does the arithmetic of placing them. The
 * horizontal Measure renews the list for both axes and releases the driven values, which
 * PlaceChild then records again. Padding and alignment become a start offset, from which a derived
 * group counts on.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/core/RegisterClass.h"
#include "engine/ui/EnabledComponents.h"
#include "engine/ui/LayoutElement.h"

namespace engine {

REGISTER_CLASS(LayoutGroup);

void LayoutGroup::Measure(Axis axis)
{
    // The vertical pass keeps the list and the record: a release here would drop what the
    // horizontal Place has just driven.
    if (axis != Axis::Horizontal)
        return;
    m_driven.Release();
    m_children.clear();
    for (const SceneObject* child : Owner()->ChildList()) {
        const LayoutElement* element = FirstEnabled<LayoutElement>(*child);
        if (child->IsActiveSelf() && child->GetRectTransform() && !(element && element->IsIgnored()))
            m_children.push_back(child->GetRectTransform());
    }
}

float LayoutGroup::InnerSize(Axis axis) const
{
    return GetRectTransform()->Size()[IndexOf(axis)] - m_padding.Sum(axis);
}

float LayoutGroup::AlignmentFraction(Axis axis) const
{
    const int cell = static_cast<int>(m_alignment);
    // The nine values form a grid of three columns and three rows. BottomLeft is 6, so its column
    // 0 gives 0 and its row 2 gives 1.
    return (axis == Axis::Horizontal ? cell % 3 : cell / 3) * 0.5f;
}

float LayoutGroup::StartOffset(Axis axis, float requiredSize) const
{
    return m_padding.Before(axis) + (InnerSize(axis) - requiredSize) * AlignmentFraction(axis);
}

void LayoutGroup::PlaceChild(RectTransform& child, Axis axis, float offset, std::optional<float> size)
{
    const int i = IndexOf(axis);
    const bool horizontal = axis == Axis::Horizontal;
    const float length = size.value_or(child.Size()[i]);

    RectTransform::Values values = child.GetValues();
    // With both anchors on one edge the size delta is the length itself. Vertically the offset
    // counts down from the top while y points up: offset 10, length 20 and pivot 0.5 give -10 - 10
    // = -20.
    values.anchorMin[i] = values.anchorMax[i] = horizontal ? 0 : 1;
    values.sizeDelta[i] = length;
    values.anchoredPosition[i] =
        horizontal ? offset + length * values.pivot.x : -offset - length * (1 - values.pivot.y);

    Drive(&child, Driven::Anchors | (horizontal ? Driven::X : Driven::Y));
    if (size)
        Drive(&child, horizontal ? Driven::Width : Driven::Height);
    child.SetValues(values);
}

void LayoutGroup::OnDisable()
{
    m_driven.Release();
    LayoutBehaviour::OnDisable();
}

} // namespace engine

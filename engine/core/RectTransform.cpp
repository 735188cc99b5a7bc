#include "engine/core/RectTransform.h"

#include "engine/core/RegisterClass.h"

#include <utility>

namespace engine {

REGISTER_CLASS(RectTransform);

void RectTransform::SetValues(const Values& values)
{
    m_values = values;
    FollowParent();
}

void RectTransform::Set(Vector2 Values::* member, Vector2 value)
{
    m_values.*member = value;
    FollowParent();
}

Vector2 RectTransform::OffsetMin() const
{
    return m_values.anchoredPosition - m_values.sizeDelta * m_values.pivot;
}

Vector2 RectTransform::OffsetMax() const
{
    return OffsetMin() + m_values.sizeDelta;
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max)
{
    m_values.sizeDelta = max - min;
    m_values.anchoredPosition = min + m_values.sizeDelta * m_values.pivot;
    FollowParent();
}

void RectTransform::SetSize(Axis axis, float size)
{
    const Vector2 span = ParentRect().size * (m_values.anchorMax - m_values.anchorMin);
    if (axis == Axis::Horizontal)
        m_values.sizeDelta.x = size - span.x;
    else
        m_values.sizeDelta.y = size - span.y;
    FollowParent();
}

std::array<Vector3, 4> RectTransform::WorldCorners() const
{
    const Vector2 min = m_rect.min;
    const Vector2 max = m_rect.Max();
    return {PointToWorld({min.x, min.y, 0}), PointToWorld({min.x, max.y, 0}), PointToWorld({max.x, max.y, 0}),
            PointToWorld({max.x, min.y, 0})};
}

void RectTransform::SetLocalPosition(Vector3 position)
{
    m_values.anchoredPosition = position.XY() - AnchorPoint(ParentRect());
    Transform::SetLocalPosition(position);
}

void RectTransform::CopyFrom(const Transform& other)
{
    Transform::CopyFrom(other);
    if (const auto* rect = dynamic_cast<const RectTransform*>(&other))
        SetValues(rect->m_values);
}

Rect RectTransform::ParentRect() const
{
    const Ref<SceneObject> parent = m_owner->Parent();
    const Ref<RectTransform> rect = parent ? parent->GetRectTransform() : nullptr;
    return rect ? rect->m_rect : Rect{};
}

Vector2 RectTransform::AnchorPoint(const Rect& parent) const
{
    return parent.min + parent.size * (m_values.anchorMin + (m_values.anchorMax - m_values.anchorMin) * m_values.pivot);
}

void RectTransform::FollowParent()
{
    const Rect parent = ParentRect();
    const Vector2 position = AnchorPoint(parent) + m_values.anchoredPosition;
    Transform::SetLocalPosition({position.x, position.y, LocalPosition().z});

    const Vector2 size = parent.size * (m_values.anchorMax - m_values.anchorMin) + m_values.sizeDelta;
    const Rect rect{-size * m_values.pivot, size};
    if (std::exchange(m_rect, rect) == rect)
        return;
    LetChildrenFollow();
    m_owner->Tell(&Component::OnRectResized);
    if (const Ref<SceneObject> above = m_owner->Parent())
        above->Tell(&Component::OnChildResized);
}

} // namespace engine

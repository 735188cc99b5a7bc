#include "client/ui/framework/layout/RectTransformExtension.h"

#include "engine/assets/Instantiate.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Random.h"
#include "engine/physics/FlatCollider.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutElement.h"

#include <sstream>

namespace RectTransformExtension {

namespace {

constexpr float kBurstScale = 2.5f;

// A copy flies over buttons and through rows: it must take neither a tap nor a place.
Ref<SceneObject> MakeFlyingCopy(Ref<Transform> target, const Burst& burst)
{
    const Ref<SceneObject> parent = burst.parent ? burst.parent : target->Owner()->Parent();
    const Ref<SceneObject> copy = Instantiate(target->Owner(), burst.startPosition, Quaternion(), parent);
    copy->SetActive(false);
    for (const Ref<Graphic>& graphic : copy->GetComponentsInChildren<Graphic>(Inactive::Include))
        graphic->SetTakesTouches(false);
    if (copy->GetRectTransform())
        copy->GetOrAddComponent<LayoutElement>()->SetIgnored(true);
    return copy;
}

Tween Fly(Ref<SceneObject> copy, Ref<Transform> target, const Burst& burst)
{
    const float explodeTime = burst.explodeTime * Random().Between(0.85f, 1.15f);
    const float seekTime = burst.seekTime * Random().Between(0.8f, 1.2f);
    const Ref<Transform> flying = copy->GetTransform();
    const float unit = copy->Parent()->GetTransform()->WorldScale().x;
    const Vector3 spread = WithZ((burst.explosionOffset + Random().PointInCircle() * burst.radius) * unit);
    const auto arrive = [copy, onArrival = burst.onItemReachedTarget] {
        onArrival();
        if (copy)
            copy->Destroy();
    };

    return Tweens::NewSequence()
        .Append(Tweens::Move(flying, spread, explodeTime)
                    .By()
                    .OnBegin([copy] { copy->SetActive(true); })
                    .OnComplete(burst.onItemExplodeOut))
        .Join(Tweens::Scale(flying, target->LocalScale() * kBurstScale, explodeTime))
        .Append(Tweens::Move(flying, target->Position(), seekTime).With(Ease::InExpo).OnComplete(arrive))
        .Join(Tweens::Scale(flying, target->LocalScale(), seekTime).With(Ease::InExpo))
        .OnKill([copy] {
            if (copy)
                copy->Destroy();
        });
}

template<class Value>
void LogValue(std::string_view format, const Value& value)
{
    std::ostringstream text;
    text << value;
    Log::Info(Format(format, text.str()));
}

Axes Along(bool vertical, float value)
{
    return vertical ? Axes::Y(value) : Axes::X(value);
}

} // namespace

Sequence TweenExplodeAndSeek(Ref<Transform> target, const Burst& burst)
{
    const Sequence all = Tweens::NewSequence();
    for (int64_t i = 0; i < burst.count; ++i)
        all.Join(Fly(MakeFlyingCopy(target, burst), target, burst));
    return all.Call(burst.onAnimationComplete);
}

Sequence TweenTo(Ref<RectTransform> rect, Vector3 position, Vector2 anchoredPosition, Vector2 anchorMin,
                 Vector2 anchorMax, float time)
{
    return Tweens::NewSequence()
        .Append(Tweens::Move(rect, position, time))
        .Join(Tweens::MoveAnchored(rect, anchoredPosition, time))
        .Join(Tweens::AnchorMin(rect, anchorMin, time))
        .Join(Tweens::AnchorMax(rect, anchorMax, time));
}

Sequence TweenToRectTransform(Ref<RectTransform> rect, Ref<RectTransform> target, float time)
{
    return TweenTo(rect, target->Position(), target->AnchoredPosition(), target->AnchorMin(), target->AnchorMax(),
                   time);
}

Tween TweenScrollTo(Ref<ScrollView> scrollRect, Ref<RectTransform> target, bool verticalScroll, float time, Ease ease,
                    bool resetPos)
{
    const int axis = verticalScroll ? 1 : 0;
    const Ref<RectTransform> view = scrollRect->GetRectTransform();
    const Ref<RectTransform> content = scrollRect->content;
    if (resetPos) {
        Vector2 start = content->AnchoredPosition();
        start[axis] = 0;
        content->SetAnchoredPosition(start);
    }

    Vector2 point = view->PointToLocal(target->Position()).XY();
    point[axis] -= target->Size()[axis] / 2;
    Vector2 end = -point;
    end[axis] = Clamp(end[axis], 0.f, std::max(content->Size()[axis] - view->Size()[axis], 0.f));

    LogValue("scrollRectTransform.rect = {0}", view->GetRect());
    LogValue("targetInversePoint = {0}", point);
    LogValue("target.anchoredPosition = {0}", target->AnchoredPosition());
    LogValue("contentPanel.anchoredPosition = {0}", content->AnchoredPosition());
    LogValue("contentPanel.rect.height = {0}", content->Size().y);
    LogValue("scrollTo contentPanelAnchorPos = {0}", end);
    return Tweens::MoveAnchored(content, Along(verticalScroll, end[axis]), time).With(ease);
}

Tween TweenScrollToItemAt(Ref<ScrollView> scrollRect, int itemIndex, Ref<RectTransform> itemRect, float time)
{
    const Axis axis = scrollRect->vertical ? Axis::Vertical : Axis::Horizontal;
    scrollRect->SetNormalizedPosition(axis, 0);
    const float end = -itemRect->Size()[IndexOf(axis)] * (itemIndex - 0.5f);
    return Tweens::MoveLocal(scrollRect->content, Along(scrollRect->vertical, end), time);
}

Rect GetWorldSpaceRect(Ref<RectTransform> rect)
{
    const std::array<Vector3, 4> corners = rect->WorldCorners();
    return Rect::FromMinMax(corners[0].XY(), corners[2].XY());
}

void SetWorldSpaceRect(Ref<RectTransform> rect, const Rect& area)
{
    rect->SetPosition(WithZ(area.Center()) + rect->WorldCorners()[0] - rect->Position());
    rect->SetSizeDelta(area.size);
}

Vector3 GetWorldSpaceCenter(Ref<Canvas> canvas)
{
    const Ref<RectTransform> rect = canvas->GetRectTransform();
    return rect->Position() + WithZ(rect->SizeDelta() / 2 / canvas->ReferencePixelsPerUnit());
}

bool IntersectsCircle(const Rect& rect, Vector2 centre, float radius)
{
    return Distance(Min(Max(centre, rect.min), rect.Max()), centre) <= radius;
}

std::array<Vector2, 4> GetCorners(const Rect& rect)
{
    return {rect.PointAt({0, 0}), rect.PointAt({0, 1}), rect.PointAt({1, 0}), rect.PointAt({1, 1})};
}

Vector2 GetClosestCornerToPoint(const Rect& rect, Vector2 position)
{
    return std::ranges::min(GetCorners(rect), {}, [&](Vector2 corner) { return (corner - position).LengthSquared(); });
}

float MeanDistanceTo(const Rect& rect, Vector2 point)
{
    return std::sqrt(MeanSqrDistanceTo(rect, point)) / 2;
}

float MeanSqrDistanceTo(const Rect& rect, Vector2 point)
{
    float sum = 0;
    for (const Vector2 corner : GetCorners(rect))
        sum += (corner - point).LengthSquared();
    return sum / 4;
}

void DestroyChildren(Ref<SceneObject> parent)
{
    while (parent->ChildCount() > 0)
        parent->Child(0)->DestroyNow();
}

void FitToRectTransform(Ref<FlatCollider> collider, Ref<RectTransform> rect)
{
    const Ref<Transform> space = collider->GetTransform();
    const Vector2 size = collider->Owner() == rect->Owner()
                             ? rect->Size()
                             : (space->PointToLocal(space->Position() + WithZ(GetWorldSpaceRect(rect).size))).XY();
    for (const int axis : {0, 1})
        collider->offset[axis] =
            Lerp(-size[axis], size[axis], rect->AnchorMin()[axis]) + size[axis] * (1 - rect->Pivot()[axis]);

    if (const Ref<BoxArea> box = collider.As<BoxArea>()) {
        box->size = size;
    } else if (const Ref<CapsuleArea> capsule = collider.As<CapsuleArea>()) {
        capsule->size = size;
        capsule->direction = size.x > size.y ? CapsuleArea::Direction::Horizontal : CapsuleArea::Direction::Vertical;
    } else if (const Ref<CircleArea> circle = collider.As<CircleArea>()) {
        circle->radius = std::max(size.x, size.y) / 2;
    }
}

} // namespace RectTransformExtension

#pragma once

#include "client/Prelude.h"
#include "engine/core/RectTransform.h"
#include "engine/tween/Tween.h"

namespace engine {
class Canvas;
class FlatCollider;
class ScrollView;
} // namespace engine

namespace RectTransformExtension {

struct Burst {
    // In the world. The offset and the radius are in the units of the copies' parent.
    Vector3 startPosition;
    Vector2 explosionOffset;
    int64_t count = 0;
    float explodeTime = 0.3f;
    float seekTime = 0.5f;
    float radius = 100;
    // The first two come once for each copy.
    Callback<> onItemExplodeOut;
    Callback<> onItemReachedTarget;
    Callback<> onAnimationComplete;
    // Of the copies; the target's own when empty.
    Ref<SceneObject> parent;
};

// Copies of the target burst out of the start and fly into the target. However it ends, none is left.
Sequence TweenExplodeAndSeek(Ref<Transform> target, const Burst&);

Sequence TweenTo(Ref<RectTransform>, Vector3 position, Vector2 anchoredPosition, Vector2 anchorMin, Vector2 anchorMax,
                 float time);
Sequence TweenToRectTransform(Ref<RectTransform>, Ref<RectTransform> target, float time);

Tween TweenScrollTo(Ref<ScrollView>, Ref<RectTransform> target, bool verticalScroll, float time, Ease, bool resetPos);
// From the left end or the bottom, for items that all have the size of this one.
Tween TweenScrollToItemAt(Ref<ScrollView>, int itemIndex, Ref<RectTransform> itemRect, float time);

Rect GetWorldSpaceRect(Ref<RectTransform>);
void SetWorldSpaceRect(Ref<RectTransform>, const Rect&);
Vector3 GetWorldSpaceCenter(Ref<Canvas>);

// Touching counts.
bool IntersectsCircle(const Rect&, Vector2 centre, float radius);
// The left ones first, each side from the bottom.
std::array<Vector2, 4> GetCorners(const Rect&);
Vector2 GetClosestCornerToPoint(const Rect&, Vector2 position);
// Of the corners. The first is half the root of the second, not the mean of the distances.
float MeanDistanceTo(const Rect&, Vector2 point);
float MeanSqrDistanceTo(const Rect&, Vector2 point);

// Inside the call.
void DestroyChildren(Ref<SceneObject>);
void FitToRectTransform(Ref<FlatCollider>, Ref<RectTransform>);

} // namespace RectTransformExtension

#pragma once

#include "client/Prelude.h"
#include "engine/base/Ref.h"
#include "engine/math/Vector.h"

namespace engine {
class RectTransform;
class ScrollView;
} // namespace engine

namespace CommonUtils {

// From the range from1 … to1 onto the range from2 … to2, also beyond their ends.
constexpr float MapRange(float value, float from1, float to1, float from2, float to2)
{
    return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
}

float MapRangeClamped(float value, float from1, float to1, float from2, float to2);

// The centre of its rectangle; its own scale and rotation do not count.
Vector3 GetWidgetWorldPoint(Ref<RectTransform> target);
Vector3 GetWorldPointInWidget(Ref<RectTransform> target, Vector3 worldPoint);

// The normalised position that brings an item of the list to the middle of the view, or as near as the ends allow.
Vector2 GetCenteredNormalizedPosition(Ref<RectTransform> target, Ref<RectTransform> listContainer,
                                      Ref<RectTransform> viewContainer, Ref<ScrollView>);

} // namespace CommonUtils

#include "client/common/CommonUtils.h"

#include "engine/controls/ScrollView.h"

#include <algorithm>

namespace CommonUtils {

float MapRangeClamped(float value, float from1, float to1, float from2, float to2)
{
    return Clamp(MapRange(value, from1, to1, from2, to2), std::min(from2, to2), std::max(from2, to2));
}

Vector3 GetWidgetWorldPoint(Ref<RectTransform> target)
{
    const Vector3 center = target->LocalPosition() + WithZ(target->GetRect().Center());
    const Ref<SceneObject> parent = target->Owner()->Parent();
    return parent ? parent->GetTransform()->PointToWorld(center) : center;
}

Vector3 GetWorldPointInWidget(Ref<RectTransform> target, Vector3 worldPoint)
{
    return target->PointToLocal(worldPoint);
}

Vector2 GetCenteredNormalizedPosition(Ref<RectTransform> target, Ref<RectTransform> listContainer,
                                      Ref<RectTransform> viewContainer, Ref<ScrollView> scrollView)
{
    const Ref<RectTransform> frame = scrollView->GetRectTransform();
    const Vector3 way = GetWorldPointInWidget(frame, GetWidgetWorldPoint(viewContainer)) -
                        GetWorldPointInWidget(frame, GetWidgetWorldPoint(target));
    const Vector2 hidden = listContainer->Size() - frame->Size();

    Vector2 position = scrollView->NormalizedPosition();
    for (const int axis : {0, 1}) {
        const float shift = hidden[axis] == 0 ? 0.5f : way[axis] / hidden[axis];
        position[axis] = Clamp01(position[axis] - shift);
    }
    return position;
}

} // namespace CommonUtils

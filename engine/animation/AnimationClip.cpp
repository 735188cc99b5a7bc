#include "engine/animation/AnimationClip.h"

#include "engine/core/RegisterClass.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_CLASS(AnimationClip);

namespace {

Axes ValuesAt(const ClipTrack& track, float time)
{
    const Vector4 values{track.x.ValueAt(time), track.y.ValueAt(time), track.z.ValueAt(time), track.w.ValueAt(time)};
    // Angles do not read back as they were written, so none of them can be left as it is.
    if (IsRotation(track.property))
        return {values, Axes::kAll};
    const auto bit = [](const Curve& curve, int axis) { return curve.keys.empty() ? 0 : axis; };
    return {values, static_cast<uint8_t>(bit(track.x, Axes::kX) | bit(track.y, Axes::kY) | bit(track.z, Axes::kZ) |
                                         bit(track.w, Axes::kW))};
}

} // namespace

void AnimationClip::Pose(Ref<SceneObject> root, double time) const
{
    const auto moment =
        static_cast<float>(loops && length > 0 ? std::fmod(time, length) : std::min<double>(time, length));
    for (const ClipTrack& track : tracks) {
        // A track that switches an object runs its hooks, which may destroy anything.
        if (!root)
            return;
        if (const Ref<SceneObject> object = track.path.empty() ? root : root->FindChild(track.path))
            if (const auto access = PropertyAccess::Find(object, track.property))
                access->Write(ValuesAt(track, moment));
    }
}

} // namespace engine

#pragma once

#include "engine/core/Component.h"
#include "engine/math/Vector.h"

namespace engine {

// The base of motions that only the eye sees. Transforms stay as they are, so layouts, tweens, copies and touches
// neither disturb such a motion nor notice it.
class DrawnMotion : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // It holds for all below the object, too.
    struct Pose {
        // In the local space of the motion's own object.
        Vector2 shift;
        float alpha = 1;
    };

    virtual Pose OwnPose() const { return {}; }
    virtual Pose PoseOfChild(const SceneObject&) const { return {}; }

private:
    BOOST_DESCRIBE_CLASS(DrawnMotion, (Component), (), (), ())
};

} // namespace engine

#pragma once

#include "engine/ui/DrawnMotion.h"

namespace engine {

// While it is enabled its object floats up and down, in real time and in step with all others that do.
class Bob : public DrawnMotion {
public:
    Pose OwnPose() const override;

    float height = 10;
    float period = 1.2f;

private:
    BOOST_DESCRIBE_CLASS(Bob, (DrawnMotion), (height, period), (), ())
};

} // namespace engine

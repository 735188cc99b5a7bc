#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/ui/DrawnMotion.h"

namespace engine {

// The children of its object fade in from below, one after another: whenever it appears, and each new one when it
// comes. One that is only switched off and on, as in a list that reuses its rows, stays still. It runs in real time.
class RiseIn : public DrawnMotion {
public:
    Pose PoseOfChild(const SceneObject&) const override;

    float distance = 40;
    float seconds = 0.2f;
    float interval = 0.04f;
    // The rest of a long list comes together after this time.
    float longestWait = 0.5f;

private:
    void OnEnable() override;
    void OnChildrenChanged() override { m_mayHaveNewcomers = true; }
    void OnLateUpdate() override;

    // Real times, by instance id.
    OrderedMap<int32_t, double> m_starts;
    double m_nextStart = 0;
    bool m_mayHaveNewcomers = false;

    BOOST_DESCRIBE_CLASS(RiseIn, (DrawnMotion), (distance, seconds, interval, longestWait), (), ())
};

} // namespace engine

#pragma once

#include "engine/core/Object.h"
#include "engine/math/Curve.h"
#include "engine/tween/Property.h"

#include <string>
#include <vector>

namespace engine {

class SceneObject;

// Calls an operation with one text on the first component of the animated object that has it.
struct KeyframeEvent {
    float time = 0;
    std::string op;
    std::string text;
};

BOOST_DESCRIBE_STRUCT(KeyframeEvent, (), (time, op, text))

// One property over time. An axis without keys stays free, but for a rotation, where it is 0.
struct ClipTrack {
    // From the animated object down; empty for the object itself. A track that finds nothing to move is passed over.
    std::string path;
    Property property = Property::LocalPosition;
    // For a colour: red, green, blue, alpha.
    Curve x, y, z, w;
};

BOOST_DESCRIBE_STRUCT(ClipTrack, (), (path, property, x, y, z, w))

// Authored motion. One with nothing but a length still serves as a waiting time.
class AnimationClip : public Asset {
public:
    // Gives the object the values of that moment. Past the end the clip holds its last pose, or loops.
    void Pose(Ref<SceneObject>, double time) const;

    // Seconds.
    float length = 0;
    bool loops = false;
    std::vector<ClipTrack> tracks;
    std::vector<KeyframeEvent> events;

private:
    BOOST_DESCRIBE_CLASS(AnimationClip, (Asset), (length, loops, tracks, events), (), ())
};

} // namespace engine

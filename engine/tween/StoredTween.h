#pragma once

#include "engine/core/Component.h"
#include "engine/tween/Property.h"
#include "engine/tween/Tween.h"

#include <optional>
#include <vector>

namespace engine {

// A tween that is authored in a template:
//     "StoredTween": {"property": "Scale", "motion": "Punch", "value": [0.3], "seconds": 0.25}
class StoredTween : public Component {
public:
    enum class Motion { To, By, From, Punch, Shake };
    BOOST_DESCRIBE_NESTED_ENUM(Motion, To, By, From, Punch, Shake)

    // Plays it from the start value of its first run, however far the last one has come.
    Tween Restart();
    // Back to that start value, where it stays.
    void Rewind();

    // Its own object when none is named.
    Ref<Object> target;
    Property property = Property::Scale;
    Motion motion = Motion::To;
    // One number for all axes, or one for each from x on.
    std::vector<float> value{1};
    float seconds = 1;
    float delay = 0;
    // When absent, the motion's usual one.
    std::optional<Ease> ease;
    // Endless when negative.
    int rounds = 1;
    Looping looping = Looping::Restart;
    bool unscaled = false;
    bool playOnEnable = false;

private:
    void OnEnable() override;
    Tween MakeMotion() const;

    Tween m_tween;

    BOOST_DESCRIBE_CLASS(StoredTween, (Component),
                         (target, property, motion, value, seconds, delay, ease, rounds, looping, unscaled,
                          playOnEnable, Restart, Rewind),
                         (), ())
};

} // namespace engine

#pragma once

#include "engine/core/Component.h"

#include <span>

namespace engine {

class AnimationClip;
struct KeyframeEvent;

// The base of what plays clips on its object. It advances in the animation step of each frame while it is enabled.
class Animated : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override;

    // Goes back to time 0, and abandons a Show that is under way.
    void StartOver();
    // Poses the object, then calls in order of time the events since the last Show: the clip's, if there is one, and
    // the given ones. False when one of them has started it over, or has switched it off.
    bool Show(Ref<AnimationClip>, double time, std::span<const KeyframeEvent> moreEvents = {});
    // Changes with each StartOver.
    int Run() const { return m_run; }

private:
    friend class Animations;

    static constexpr double kBeforeStart = -1;

    virtual void Advance() = 0;

    double m_shownTime = kBeforeStart;
    int m_run = 0;

    BOOST_DESCRIBE_CLASS(Animated, (Component), (), (), ())
};

} // namespace engine

#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "client/match/engine/camera/IntenseMomentTrigger.h"
#include "engine/tween/Tween.h"

class EventDispatcher;

namespace engine {
class Renderer;
}

// Rises out of the ground and launches the ball over the wall. Its x scale is its width.
class Ramp : public IntenseMomentTarget {
public:
    void Up(bool playSound);
    void Down(bool playSound);
    // To a multiple of its starting scale.
    void SetRampScale(float multiplier, bool storeAsBaseScale);
    void AnimateRampScale(float width);
    // One without an event leaves the usual sound.
    void SetAudioOverrides(FMODEventWrapper up, FMODEventWrapper down);

    Ref<EventDispatcher> eventDisplatcher;
    Ref<Transform> pivot;
    std::vector<Ref<Renderer>> arrows;
    float velocityMultiplier = 1.5f;
    bool isUp = false;
    FMODEventWrapper upAudioClipOverride;
    FMODEventWrapper downAudioClipOverride;

    float startingScale = 1;

private:
    void OnWake() override;
    void OnStart() override;

    void StopArrows();
    void MovePivot(float height, float seconds);
    void Launch(const Contact&);

    std::vector<Tween> m_arrowTweens;

    BOOST_DESCRIBE_CLASS(Ramp, (IntenseMomentTarget),
                         (eventDisplatcher, pivot, arrows, velocityMultiplier, isUp, upAudioClipOverride,
                          downAudioClipOverride),
                         (), ())
};

#pragma once

#include "engine/math/Color.h"
#include "engine/tween/Tween.h"
#include "engine/ui/DrawnMotion.h"

namespace engine {

// Shows the state of the control on its object in the box there: pressed, the box sinks with all that is on it; not
// interactable, it wears another colour and keeps its own for later. It runs in real time.
class ButtonMotion : public DrawnMotion {
public:
    Pose PoseOfChild(const SceneObject&) const override;

    float sinkSeconds = 0.06f;
    float springSeconds = 0.15f;
    Color disabledColor = Colors::kWhite;

private:
    void OnLateUpdate() override;
    void OnDisable() override;
    void Sink(float share);

    bool m_isDown = false;
    Tween m_tween;

    BOOST_DESCRIBE_CLASS(ButtonMotion, (DrawnMotion), (sinkSeconds, springSeconds, disabledColor), (), ())
};

} // namespace engine

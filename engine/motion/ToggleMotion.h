#pragma once

#include "engine/ui/Graphic.h"

#include <optional>

namespace engine {

// Shows the toggle on its object as a switch: the knob slides from the left edge of its parent to the right one, while
// it and the graphic on this object change their colours. It runs in real time, and appears without sliding.
class ToggleMotion : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Ref<Graphic> knob;
    float seconds = 0.1f;
    Color offColor;
    Color onColor;
    Color knobOffColor;
    Color knobOnColor;

private:
    void OnEnable() override { m_share.reset(); }
    void OnLateUpdate() override;
    void Show(float share);

    std::optional<float> m_share;

    BOOST_DESCRIBE_CLASS(ToggleMotion, (Component), (knob, seconds, offColor, onColor, knobOffColor, knobOnColor), (),
                         ())
};

} // namespace engine

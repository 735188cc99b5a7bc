#pragma once

#include <boost/describe/enum.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
                        InOutCubic, InQuart, OutQuart, InOutQuart, InCirc, OutCirc, InOutCirc, InExpo, OutExpo,
                        InOutExpo, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce,
                        InOutBounce)

inline constexpr float kUsualOvershoot = 1.70158f;

// How far a motion has come at the fraction `t` of its time: exactly 0 and 1 at the ends, and maybe beyond them in
// between. Only the back eases have an overshoot.
float Eased(Ease, float t, float overshoot = kUsualOvershoot);

} // namespace engine

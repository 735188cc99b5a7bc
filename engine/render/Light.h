#pragma once

#include "engine/core/Component.h"
#include "engine/math/Color.h"

namespace engine {

// Shines along its forward axis from far away.
class Light : public Component {
public:
    Color color = Colors::kWhite;
    float intensity = 1;
    // Only kept: nothing casts a shadow.
    int shadowResolution = 0;

private:
    BOOST_DESCRIBE_CLASS(Light, (Component), (color, intensity, shadowResolution), (), ())
};

} // namespace engine

#pragma once

#include "engine/core/Component.h"
#include "engine/math/Color.h"

namespace engine {

// Shines along its forward axis from far away. Of several, only the first in the tree counts.
class Light : public Component {
public:
    static constexpr Color kUsualShade{0.6f, 0.6f, 0.6f, 1};

    // These multiply the colour of what faces it, and the shade that of what faces away.
    Color color = Colors::kWhite;
    float intensity = 1;
    Color shade = kUsualShade;
    // Only kept: nothing casts a shadow.
    int shadowResolution = 0;

private:
    BOOST_DESCRIBE_CLASS(Light, (Component), (color, intensity, shade, shadowResolution), (), ())
};

} // namespace engine

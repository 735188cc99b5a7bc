#pragma once

#include "engine/core/Component.h"
#include "engine/math/Vector.h"

namespace engine {

// Beside an outermost canvas: scales it so that a screen designed at one resolution fits all others.
// A changed field is taken up in the canvas step.
class CanvasScaler : public Component {
public:
    // Screen pixels for each reference unit. Asked in every frame; a derived class may choose the match first.
    virtual float ChooseScale(Vector2 screenSize);

    Vector2 referenceResolution{1080, 1920};
    // 0 scales by the width, 1 by the height.
    float match = 0;

protected:
    void OnEnable() override;

private:
    BOOST_DESCRIBE_CLASS(CanvasScaler, (Component), (referenceResolution, match), (), ())
};

} // namespace engine

#include "engine/ui/CanvasScaler.h"

#include "engine/core/RegisterClass.h"
#include "engine/ui/Canvas.h"

#include <cmath>

namespace engine {

REGISTER_CLASS(CanvasScaler);

float CanvasScaler::ChooseScale(Vector2 screenSize)
{
    if (referenceResolution.x <= 0 || referenceResolution.y <= 0)
        return 1;
    // A geometric mean, so that half the width and twice the height cancel out.
    const Vector2 scales = screenSize / referenceResolution;
    const float byHeight = Clamp01(match);
    return std::pow(scales.x, 1 - byHeight) * std::pow(scales.y, byHeight);
}

void CanvasScaler::OnEnable()
{
    if (const Ref<Canvas> canvas = GetComponent<Canvas>())
        canvas->FitToScreen();
}

} // namespace engine

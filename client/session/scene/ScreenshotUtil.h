#pragma once

#include "client/Prelude.h"
#include "engine/render/Camera.h"

namespace ScreenshotUtil {

// What the camera sees, in a new texture of the target's size. The camera keeps its own target.
Ref<Texture> TakeScreenshot(Ref<Camera>, Ref<Texture> targetTexture);

} // namespace ScreenshotUtil

/*
 * Renders a camera once into a borrowed target and returns a copy, which later renders into that
 * target leave alone.
 */
#include "client/session/scene/ScreenshotUtil.h"

#include "engine/base/Finally.h"

Ref<Texture> ScreenshotUtil::TakeScreenshot(Ref<Camera> camera, Ref<Texture> targetTexture)
{
    const Ref<Texture> ownTarget = std::exchange(camera->target, targetTexture);
    // Puts the camera's target back on every way out.
    const Finally restore([&] { camera->target = ownTarget; });
    camera->Render();

    const Ref<Texture> image = CreateAsset<Texture>();
    image->CopyFrom(*targetTexture);
    return image;
}

#include "engine/display/FrameDrawing.h"

#include "engine/render/Camera.h"
#include "engine/render/Capture.h"

namespace engine {

void FrameDrawing::DrawScreen(Easel& easel, int width, int height)
{
    const Scenery scenery = Scenery::Collect();
    const CanvasPatches canvases(scenery);
    const std::vector<Ref<Camera>> cameras = Camera::All();
    for (const Ref<Camera>& camera : cameras)
        if (camera->target)
            DrawInto(*camera->target, *camera, scenery, canvases);

    easel.Begin(width, height);
    for (const Ref<Camera>& camera : cameras) {
        if (camera->target)
            continue;
        DrawOn(easel, *camera, scenery);
        easel.Paint(canvases.SeenBy(camera));
    }
    easel.Paint(canvases.SeenBy(nullptr));
}

void FrameDrawing::DrawShownScreen(Easel& easel, int width, int height)
{
    DrawScreen(easel, width, height);
    easel.Cover(Capture::ShownOverScreen(), Blending::Alpha);
}

void FrameDrawing::DrawView(const Camera& camera, Texture& texture)
{
    const Scenery scenery = Scenery::Collect();
    DrawInto(texture, camera, scenery, CanvasPatches(scenery));
}

void FrameDrawing::DrawInto(Texture& texture, const Camera& camera, const Scenery& scenery,
                            const CanvasPatches& canvases)
{
    m_views.Draw(camera, scenery, texture);
    const std::vector<const Patch*> patches = canvases.SeenBy(&camera);
    if (patches.empty())
        return;

    Easel easel;
    easel.Begin(texture.Width(), texture.Height());
    easel.Cover(&texture, Blending::Opaque);
    easel.Paint(patches);
    easel.CopyTo(texture);
}

void FrameDrawing::DrawOn(Easel& easel, const Camera& camera, const Scenery& scenery)
{
    const bool clears = camera.clearing == Camera::Clearing::SolidColor;
    // The menus have a camera but nothing for it to see, and should not pay for a picture of that.
    if (scenery.inWorld.empty() && camera.ImageEffects().empty()) {
        if (clears)
            easel.Clear(camera.clearColor.WithAlpha(1));
        return;
    }

    m_view.Resize(easel.Width(), easel.Height());
    m_view.Fill(Colors::kClear);
    m_views.Draw(camera, scenery, m_view);
    easel.Cover(&m_view, clears ? Blending::Opaque : Blending::Alpha);
}

} // namespace engine

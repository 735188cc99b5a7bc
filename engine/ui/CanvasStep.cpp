/*
 * Brings the interface up to date in the engine's canvas step or on a direct call of Run. Meshes
 * come last, so that what fitting, late pictures and layouts have marked is rebuilt in the same
 * run.
 */
#include "engine/ui/CanvasStep.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

#include <utility>

namespace engine {

namespace {

void TakeUpLateTextures(std::vector<Ref<Image>>& waiting)
{
    std::erase_if(waiting, [](const Ref<Image>& image) {
        const bool hasCome = image && image->ShownSprite() && image->ShownSprite()->HasPicture();
        if (hasCome)
            image->MarkAll();
        return hasCome || !image;
    });
}

} // namespace

CanvasStep::CanvasStep()
{
    Engine::Current().Join(FrameStep::Canvas, [this] { Run(); });
}

void CanvasStep::Run()
{
    // A copy, as enabling or disabling a canvas changes the list.
    for (const Ref<Canvas>& canvas : std::vector(enabledCanvases))
        if (canvas)
            Guard([&] { canvas->FitToScreen(); }, canvas.Get());

    TakeUpLateTextures(imagesWithoutTexture);
    Layout::RebuildMarked();

    // The list is emptied first, so what is marked during a rebuild waits for the next run.
    for (const Ref<Graphic>& graphic : std::exchange(markedGraphics, {}))
        if (graphic && graphic->IsActiveAndEnabled())
            Guard([&] { graphic->Rebuild(); }, graphic.Get());
}

} // namespace engine

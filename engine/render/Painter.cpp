/*
 * Keeps the one painter that draws for the program, which until another is installed is a plain
 * one that fills textures with clear colours.
 */
#include "engine/render/Painter.h"

#include "engine/core/Engine.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {

struct InstalledPainter {
    Painter plain;
    Painter* current = &plain;
};

} // namespace

Painter& Painter::Current()
{
    return *Service<InstalledPainter>().current;
}

void Painter::Install(Painter& painter)
{
    Service<InstalledPainter>().current = &painter;
}

void Painter::DrawView(const Camera& camera, Texture& texture)
{
    texture.Fill(camera.clearColor);
}

void Painter::DrawScreen(Texture& texture)
{
    texture.Fill(Colors::kBlack);
    // Each fill covers the one before, so the last matching camera decides, and without one the
    // screen stays black.
    for (const Ref<Camera>& camera : Camera::All())
        if (!camera->target && camera->clearing == Camera::Clearing::SolidColor)
            texture.Fill(camera->clearColor.WithAlpha(1));
}

} // namespace engine

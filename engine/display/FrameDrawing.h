#pragma once

#include "engine/display/CanvasPatches.h"
#include "engine/display/ViewDrawing.h"

namespace engine {

// The one way from the scenes to pixels, for the window, for pictures and for captures.
class FrameDrawing {
public:
    // The cameras that have a target, then those of the screen, each with its canvases, then the overlays.
    void DrawScreen(Easel&, int width, int height);
    // The same, and then what a capture has laid over it.
    void DrawShownScreen(Easel&, int width, int height);
    void DrawView(const Camera&, Texture&);

private:
    void DrawInto(Texture&, const Camera&, const Scenery&, const CanvasPatches&);
    void DrawOn(Easel&, const Camera&, const Scenery&);

    ViewDrawing m_views;
    Texture m_view;
};

} // namespace engine

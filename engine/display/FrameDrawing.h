#pragma once

#include "engine/display/CanvasDrawing.h"
#include "engine/display/OffscreenContext.h"
#include "engine/display/ViewDrawing.h"

namespace engine {

// The one way from the scenes to pixels, for the window, for pictures and for captures.
class FrameDrawing {
public:
    // Made on first use, in the window's context if there is one, and else in one of its own.
    static FrameDrawing& Current();
    // For a window, before its context comes and before it goes.
    static void Release();

    FrameDrawing();

    // The cameras that have a target, then those of the screen, each with its canvases, then the overlays. The sheet is
    // good until the next drawing.
    const gl::Sheet& DrawScreen(gl::Size);
    // The same, and then what a capture has laid over it. From now on, art and text are made for this size.
    const gl::Sheet& DrawShownScreen(gl::Size);
    // How much of the screen the last drawing has drawn anew: 0 for nothing, 1 for all.
    float ChangedShare() const { return m_changedShare; }
    // The next drawing of the screen keeps nothing of it.
    void ForgetScreen() { m_canvases.ForgetPicture(); }
    void DrawView(const Camera&, Texture&);

    // Of the last drawing.
    Display::FrameCost Cost() const;

private:
    struct Frame;

    Frame BeginFrame();
    // None while a camera shows more than that colour.
    static std::optional<Color> PlainBackground(const Frame&);
    void DrawCamera(const Camera&, const Frame&, const gl::Sheet&);

    std::unique_ptr<OffscreenContext> m_ownContext;
    Workshop m_workshop;
    ViewDrawing m_views{m_workshop};
    CanvasDrawing m_canvases{m_workshop};
    gl::Sheet m_screen;
    float m_changedShare = 1;
};

} // namespace engine

/*
 * Has FrameDrawing draw the frame and takes the result back as a texture, a PNG or a cost. The
 * painter installed at startup serves the engine's own requests by the same way.
 */
#include "engine/display/Display.h"

#include "engine/base/Files.h"
#include "engine/core/Engine.h"
#include "engine/device/Screen.h"
#include "engine/display/FrameDrawing.h"
#include "engine/render/Painter.h"
#include "engine/render/Pictures.h"

namespace engine {

namespace {

class DevicePainter : public Painter {
public:
    void DrawView(const Camera& camera, Texture& texture) override
    {
        FrameDrawing::Current().DrawView(camera, texture);
    }

    void DrawScreen(Texture& texture) override
    {
        // The picture is drawn at the texture's own size, then its pixels are fetched into it.
        TextureStore::ReadBack(FrameDrawing::Current().DrawScreen({texture.Width(), texture.Height()}), texture);
    }
};

const StartupHook kInstallPainter{StartupHook::Reset, [] { Painter::Install(Service<DevicePainter>()); }};

void DrawPicture(Texture& picture)
{
    TextureStore::ReadBack(FrameDrawing::Current().DrawShownScreen({Screen::Width(), Screen::Height()}), picture);
}

} // namespace

Ref<Texture> Display::TakePicture()
{
    const Ref<Texture> picture = CreateAsset<Texture>();
    DrawPicture(*picture);
    return picture;
}

void Display::SavePicture(const std::filesystem::path& path)
{
    Texture picture;
    DrawPicture(picture);
    Files::WriteBytes(path, Pictures::EncodePng(picture));
}

Display::FrameCost Display::Measure(int width, int height)
{
    FrameDrawing& drawing = FrameDrawing::Current();
    // Otherwise parts kept from an earlier drawing could be reused, and the cost would not be that
    // of a whole frame.
    drawing.ForgetScreen();
    drawing.DrawShownScreen({width, height});
    glFinish();
    return drawing.Cost();
}

} // namespace engine

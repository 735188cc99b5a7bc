#include "engine/display/Display.h"

#include "engine/base/Files.h"
#include "engine/core/Engine.h"
#include "engine/device/Screen.h"
#include "engine/display/FrameDrawing.h"
#include "engine/render/Painter.h"
#include "engine/render/Pictures.h"

namespace engine {

namespace {

class SoftwarePainter : public Painter {
public:
    void DrawView(const Camera& camera, Texture& texture) override { FrameDrawing().DrawView(camera, texture); }

    void DrawScreen(Texture& texture) override
    {
        Easel easel;
        FrameDrawing().DrawScreen(easel, texture.Width(), texture.Height());
        easel.CopyTo(texture);
    }
};

const StartupHook kInstallPainter{StartupHook::Reset, [] { Painter::Install(Service<SoftwarePainter>()); }};

void DrawPicture(Texture& picture)
{
    Easel easel;
    FrameDrawing().DrawShownScreen(easel, Screen::Width(), Screen::Height());
    easel.CopyTo(picture);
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

} // namespace engine

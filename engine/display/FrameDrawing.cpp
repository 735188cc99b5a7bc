#include "engine/display/FrameDrawing.h"

#include "engine/core/Engine.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Capture.h"

namespace engine {

struct FrameDrawing::Frame {
    bool IsEmpty() const { return scenery.inWorld.empty() && canvases.SeenBy(nullptr).empty(); }

    Scenery scenery = Scenery::Collect();
    CanvasItems canvases{scenery};
};

FrameDrawing& FrameDrawing::Current()
{
    auto& drawing = Service<std::optional<FrameDrawing>>();
    return drawing ? *drawing : drawing.emplace();
}

void FrameDrawing::Release()
{
    Service<std::optional<FrameDrawing>>().reset();
}

FrameDrawing::FrameDrawing()
    : m_ownContext(OffscreenContext::IsAnyCurrent() ? nullptr : std::make_unique<OffscreenContext>())
{}

const gl::Sheet& FrameDrawing::DrawScreen(gl::Size size)
{
    const Frame frame = BeginFrame();
    std::vector<Ref<Camera>> cameras = Camera::All();
    for (const Ref<Camera>& camera : cameras)
        if (camera->target)
            DrawCamera(*camera, frame, m_workshop.textures.TargetOf(*camera->target));

    std::erase_if(cameras, [](const Ref<Camera>& camera) { return static_cast<bool>(camera->target); });
    const bool isNew = m_screen.GetSize() != size;
    m_screen.Resize(size);
    const bool isCleared = !cameras.empty() && cameras.front()->clearing == Camera::Clearing::SolidColor;
    if (const std::optional<Color> background = PlainBackground(frame)) {
        // While one scene makes way for the next there is nothing to draw, and the last picture stays.
        const bool stays = !isNew && !isCleared && frame.IsEmpty();
        m_changedShare = stays ? 0 : m_canvases.Redraw(frame.canvases, *background, m_screen);
        return m_screen;
    }

    ForgetScreen();
    m_changedShare = 1;
    m_screen.Aim();
    if (!isCleared)
        gl::Clear(Colors::kBlack);
    for (const Ref<Camera>& camera : cameras)
        DrawCamera(*camera, frame, m_screen);
    m_canvases.Draw(frame.canvases, nullptr, m_screen);
    return m_screen;
}

const gl::Sheet& FrameDrawing::DrawShownScreen(gl::Size size)
{
    Screen::SetDensity(size.ToVector().y / Screen::Size().y);
    DrawScreen(size);
    if (const Ref<Texture> cover = Capture::ShownOverScreen()) {
        m_screen.Aim();
        m_workshop.Cover(m_workshop.textures.SheetOf(*cover));
        ForgetScreen();
        m_changedShare = 1;
    }
    gl::CheckErrors();
    return m_screen;
}

void FrameDrawing::DrawView(const Camera& camera, Texture& texture)
{
    const Frame frame = BeginFrame();
    const gl::Sheet& sheet = m_workshop.textures.TargetOf(texture);
    DrawCamera(camera, frame, sheet);
    TextureStore::ReadBack(sheet, texture);
}

Display::FrameCost FrameDrawing::Cost() const
{
    Display::FrameCost cost = m_workshop.cost;
    cost.texturesHeld = m_workshop.textures.Count();
    return cost;
}

FrameDrawing::Frame FrameDrawing::BeginFrame()
{
    m_workshop.cost = {};
    const auto own = m_workshop.OwnWork();
    m_workshop.textures.BeginFrame();
    return {};
}

std::optional<Color> FrameDrawing::PlainBackground(const Frame& frame)
{
    if (!frame.scenery.inWorld.empty())
        return {};
    Color background = Colors::kBlack;
    for (const Ref<Camera>& camera : Camera::All()) {
        if (camera->target || !camera->ImageEffects().empty() || !frame.canvases.SeenBy(camera).empty())
            return {};
        if (camera->clearing == Camera::Clearing::SolidColor)
            background = camera->clearColor.WithAlpha(1);
    }
    return background;
}

void FrameDrawing::DrawCamera(const Camera& camera, const Frame& frame, const gl::Sheet& picture)
{
    m_views.Draw(camera, frame.scenery, picture);
    m_canvases.Draw(frame.canvases, &camera, picture);
}

} // namespace engine

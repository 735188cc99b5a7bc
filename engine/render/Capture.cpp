#include "engine/render/Capture.h"

#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/render/Painter.h"

namespace engine::Capture {

namespace {

struct Cover {
    Ref<Texture> texture;
    int64_t frame = 0;
};

} // namespace

void WholeScreen(Texture& into)
{
    Painter::Current().DrawScreen(into);
}

void ShowOverScreen(Ref<Texture> texture)
{
    Service<Cover>() = {texture, Clock::FrameCount()};
}

Ref<Texture> ShownOverScreen()
{
    const Cover& cover = Service<Cover>();
    return cover.frame == Clock::FrameCount() ? cover.texture : Ref<Texture>();
}

} // namespace engine::Capture

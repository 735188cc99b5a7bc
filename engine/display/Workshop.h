#pragma once

#include "engine/base/Finally.h"
#include "engine/display/Display.h"
#include "engine/display/Programs.h"
#include "engine/display/TextureStore.h"

#include <chrono>
#include <span>

namespace engine {

// What all the drawing shares. Between its parts blending is on, and depth, culling and the scissors are off.
struct Workshop {
    Workshop();

    // Counts the time until the result ends as our own.
    auto OwnWork()
    {
        using SteadyClock = std::chrono::steady_clock;
        return Finally([this, start = SteadyClock::now()] {
            cost.ownSeconds += std::chrono::duration<double>(SteadyClock::now() - start).count();
        });
    }

    void DrawTriangles(std::span<const uint32_t> indices);
    // With a cover program that is in use: that corner of the sheet, stretched over all that is aimed at.
    void Cover(const gl::Program&, const gl::Sheet&, gl::Size corner);
    // All of it, as it is.
    void Cover(const gl::Sheet&);

    Programs programs;
    TextureStore textures;
    Display::FrameCost cost;
};

} // namespace engine

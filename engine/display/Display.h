#pragma once

#include "engine/render/Texture.h"

#include <filesystem>

// The frame that was run last, as the player would see it, at the screen's size. None of these needs a display; they
// throw an error that names the missing packages when there is no driver to draw with.
namespace engine::Display {

struct FrameCost {
    int drawCalls = 0;
    // Spent on gathering, sorting and batching, and on new textures: all but the driver's drawing.
    double ownSeconds = 0;
    // How many textures the graphics device has a copy of.
    size_t texturesHeld = 0;
};

Ref<Texture> TakePicture();
// As a PNG. Throws a FileError when it cannot be written.
void SavePicture(const std::filesystem::path&);
// Draws it at a window's size and waits until the driver has finished, but fetches no pixels.
FrameCost Measure(int width, int height);

} // namespace engine::Display

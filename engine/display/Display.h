#pragma once

#include "engine/render/Texture.h"

#include <filesystem>

// The frame that was run last, as the player would see it, at the screen's size. Neither needs a display.
namespace engine::Display {

Ref<Texture> TakePicture();
// As a PNG. Throws a FileError when it cannot be written.
void SavePicture(const std::filesystem::path&);

} // namespace engine::Display

#pragma once

#include "engine/core/Scene.h"
#include "engine/display/Display.h"
#include "engine/render/Texture.h"

#include <cstdlib>

namespace engine {

// The last frame. To look at these pictures, run the tests with PICTURES set to a folder.
inline Ref<Texture> Picture(const std::string& name)
{
    if (const char* folder = std::getenv("PICTURES"))
        Display::SavePicture(std::filesystem::path(folder) / (name + ".png"));
    return Display::TakePicture();
}

inline Color ColorAt(const Ref<Texture>& picture, Vector3 screenPoint)
{
    return picture->PixelAt(static_cast<int>(screenPoint.x), static_cast<int>(screenPoint.y));
}

} // namespace engine

#pragma once

#include "engine/display/Sdl.h"
#include "engine/math/Vector.h"

#include <vector>

namespace engine {

SDL_FPoint NearestPixel(SDL_FPoint);

// The same triangles, three vertices each, in a form that SDL's software renderer draws as a graphics card would.
// Without a texture its size is zero.
std::vector<SDL_Vertex> FitForSoftware(std::vector<SDL_Vertex>, Vector2 textureSize, Vector2 pictureSize);

} // namespace engine

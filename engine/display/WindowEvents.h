#pragma once

#include "engine/display/Sdl.h"

namespace engine {

// Where the screen lies in an area of that size: as large as it fits, in the middle.
SDL_Rect FitScreenInto(int width, int height);

// Hands an event of the window to the engine's input and application.
void FeedEvent(const SDL_Event&, SDL_Window&);

} // namespace engine

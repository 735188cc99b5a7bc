#pragma once

#include "engine/render/Texture.h"

namespace engine::Capture {

// All that the screen shows, fitted to the texture, without what ShowOverScreen has put on it. Best at the end of a
// frame.
void WholeScreen(Texture& into);

// Covers the screen for the current frame only.
void ShowOverScreen(Ref<Texture>);
Ref<Texture> ShownOverScreen();

} // namespace engine::Capture

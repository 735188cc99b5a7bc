#pragma once

#include "engine/base/Event.h"
#include "engine/math/Rect.h"

#include <boost/describe/enum.hpp>

namespace engine {

enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };
BOOST_DESCRIBE_ENUM(ScreenOrientation, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight)

// The picture that the game draws, in pixels from its bottom left; a window shows it scaled. At first it is
// 1080 × 1920 in portrait.
namespace Screen {

// Fixed, because speeds in the game are multiples of it.
constexpr float kDotsPerInch = 160;

int Width();
int Height();
Vector2 Size();
// Raises an ArgumentError unless both are positive. The safe area becomes the whole screen.
void SetResolution(int width, int height);
// Inside the call that changes the size.
Event<>& OnSizeChanged();

// How many real pixels one of these has in the picture that is being drawn: 0.5 in a window of half the size. Whoever
// draws sets it first, and glyphs and vector art are made to match.
float Density();
void SetDensity(float);

Rect SafeArea();
void SetSafeArea(const Rect&);

int RefreshRate();
// What is not a positive number is ignored.
void SetRefreshRate(int hertz);

ScreenOrientation Orientation();
bool IsPortrait();
// A turn between portrait and landscape swaps width and height.
void SetOrientation(ScreenOrientation);

} // namespace Screen

} // namespace engine

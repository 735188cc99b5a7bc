#include "engine/device/Screen.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/core/Engine.h"

#include <optional>

namespace engine {

namespace {

struct ScreenState {
    int width = 1080;
    int height = 1920;
    float density = 1;
    int refreshRate = 60;
    ScreenOrientation orientation = ScreenOrientation::Portrait;
    std::optional<Rect> safeArea;
    Event<> onSizeChanged;
};

ScreenState& ThisScreen()
{
    return Service<ScreenState>();
}

} // namespace

int Screen::Width()
{
    return ThisScreen().width;
}

int Screen::Height()
{
    return ThisScreen().height;
}

Vector2 Screen::Size()
{
    return {static_cast<float>(Width()), static_cast<float>(Height())};
}

void Screen::SetResolution(int width, int height)
{
    if (width <= 0 || height <= 0)
        throw ArgumentError(Format("A screen cannot be {0} x {1} pixels", width, height));
    ScreenState& screen = ThisScreen();
    if (width == screen.width && height == screen.height)
        return;
    screen.width = width;
    screen.height = height;
    screen.safeArea.reset();
    screen.onSizeChanged.CallGuarded();
}

Event<>& Screen::OnSizeChanged()
{
    return ThisScreen().onSizeChanged;
}

float Screen::Density()
{
    return ThisScreen().density;
}

void Screen::SetDensity(float density)
{
    if (density > 0)
        ThisScreen().density = density;
}

Rect Screen::SafeArea()
{
    return ThisScreen().safeArea.value_or(Rect{{}, Size()});
}

void Screen::SetSafeArea(const Rect& area)
{
    ThisScreen().safeArea = area;
}

int Screen::RefreshRate()
{
    return ThisScreen().refreshRate;
}

void Screen::SetRefreshRate(int hertz)
{
    if (hertz > 0)
        ThisScreen().refreshRate = hertz;
}

ScreenOrientation Screen::Orientation()
{
    return ThisScreen().orientation;
}

bool Screen::IsPortrait()
{
    return Orientation() == ScreenOrientation::Portrait || Orientation() == ScreenOrientation::PortraitUpsideDown;
}

void Screen::SetOrientation(ScreenOrientation orientation)
{
    const bool wasPortrait = IsPortrait();
    ThisScreen().orientation = orientation;
    if (IsPortrait() != wasPortrait)
        SetResolution(Height(), Width());
}

} // namespace engine

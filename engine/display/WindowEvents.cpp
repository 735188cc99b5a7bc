#include "engine/display/WindowEvents.h"

#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"

namespace engine {

namespace {

constexpr int kFinger = 0;

struct KeyBinding {
    SDL_Keycode code;
    Key key;
    // Only editing keys repeat: a held Escape must not close screen after screen.
    bool repeats = false;
};

constexpr KeyBinding kKeys[] = {
    {SDLK_SPACE, Key::Space},         {SDLK_ESCAPE, Key::Escape},   {SDLK_TAB, Key::Tab},
    {SDLK_F1, Key::FourFingers},      {SDLK_RETURN, Key::Enter},    {SDLK_KP_ENTER, Key::Enter},
    {SDLK_HOME, Key::Home},           {SDLK_END, Key::End},         {SDLK_BACKSPACE, Key::Backspace, true},
    {SDLK_DELETE, Key::Delete, true}, {SDLK_LEFT, Key::Left, true}, {SDLK_RIGHT, Key::Right, true},
};

Vector2 ToScreen(int x, int y, SDL_Window& window)
{
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(&window, &width, &height);
    const SDL_Rect area = FitScreenInto(width, height);
    return Vector2{(x - area.x + 0.5f) / area.w, 1 - (y - area.y + 0.5f) / area.h} * Screen::Size();
}

void FeedButton(const SDL_MouseButtonEvent& event, SDL_Window& window)
{
    if (event.button != SDL_BUTTON_LEFT)
        return;
    const Vector2 position = ToScreen(event.x, event.y, window);
    if (event.state == SDL_RELEASED)
        Input::Feed({PointerChange::Kind::Up, kFinger, position});
    else if (Rect{{}, Screen::Size()}.Contains(position))
        Input::Feed({PointerChange::Kind::Down, kFinger, position});
}

bool IsPaste(const SDL_Keysym& key)
{
    return (key.sym == SDLK_v && key.mod & KMOD_CTRL) || (key.sym == SDLK_INSERT && key.mod & KMOD_SHIFT);
}

void FeedKey(const SDL_KeyboardEvent& event)
{
    // As typed text it reaches the field that the player types into, and nothing else.
    if (IsPaste(event.keysym))
        return Input::Feed(Application::ClipboardText());
    for (const KeyBinding& binding : kKeys)
        if (binding.code == event.keysym.sym && (binding.repeats || !event.repeat))
            Input::Feed(binding.key);
}

// A window beside the one that the player types in is still played, so only minimising it leaves the game.
void FeedWindowChange(const SDL_WindowEvent& event)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
        Application::Leave();
        break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        Application::Return();
        break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        Input::CancelPointers();
        break;
    }
}

} // namespace

SDL_Rect FitScreenInto(int width, int height)
{
    const int fittedWidth = std::max(1, std::min(width, height * Screen::Width() / Screen::Height()));
    const int fittedHeight = std::max(1, std::min(height, width * Screen::Height() / Screen::Width()));
    return {(width - fittedWidth) / 2, (height - fittedHeight) / 2, fittedWidth, fittedHeight};
}

void FeedEvent(const SDL_Event& event, SDL_Window& window)
{
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        FeedButton(event.button, window);
        break;
    case SDL_MOUSEMOTION:
        if (event.motion.state & SDL_BUTTON_LMASK)
            Input::Feed({PointerChange::Kind::Move, kFinger, ToScreen(event.motion.x, event.motion.y, window)});
        break;
    case SDL_MOUSEWHEEL:
        Input::FeedWheel({event.wheel.preciseX, event.wheel.preciseY},
                         ToScreen(event.wheel.mouseX, event.wheel.mouseY, window));
        break;
    case SDL_KEYDOWN:
        FeedKey(event.key);
        break;
    case SDL_TEXTINPUT:
        Input::Feed(std::string(event.text.text));
        break;
    case SDL_WINDOWEVENT:
        FeedWindowChange(event.window);
        break;
    case SDL_QUIT:
        Application::Quit();
        break;
    }
}

} // namespace engine

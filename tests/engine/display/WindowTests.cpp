#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/display/Display.h"
#include "engine/display/Sdl.h"
#include "engine/display/Window.h"
#include "engine/render/Camera.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

// A window of SDL's driver that needs no desktop, 300 x 192 large: the screen lies in it from x = 96 to 204.
class OpenWindow : public testing::Test {
protected:
    OpenWindow()
    {
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        window = Window::Open("Test");
        for (uint32_t id = 1; id < 100; ++id)
            if (SDL_Window* found = SDL_GetWindowFromID(id))
                SDL_SetWindowSize(found, 300, 192);
        stage.Frame();
        window->Show();
    }

    void Send(std::initializer_list<SDL_Event> events)
    {
        for (SDL_Event event : events)
            SDL_PushEvent(&event);
        stage.Frame();
    }

    static SDL_Event Button(bool down, int x, int y, uint8_t button = SDL_BUTTON_LEFT)
    {
        return {.button = {.type = down ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP,
                           .button = button,
                           .state = down,
                           .x = x,
                           .y = y}};
    }

    static SDL_Event KeyDown(SDL_Keycode code, bool repeat = false, uint16_t modifiers = 0)
    {
        return {.key = {.type = SDL_KEYDOWN, .repeat = repeat, .keysym = {.sym = code, .mod = modifiers}}};
    }

    static SDL_Event Change(SDL_WindowEventID change)
    {
        return {.window = {.type = SDL_WINDOWEVENT, .event = static_cast<uint8_t>(change)}};
    }

    Stage stage;
    std::unique_ptr<Window> window;
};

TEST_F(OpenWindow, ItDrawsAtItsOwnResolutionAndPicturesCanBeTakenWhileItIsOpenAndAfterwards)
{
    EXPECT_FLOAT_EQ(Screen::Density(), 0.1f);
    EXPECT_EQ(Display::TakePicture()->PixelAt(1079, 1919), Colors::kBlack);
    window->Show();
    window.reset();
    EXPECT_EQ(Display::TakePicture()->PixelAt(1079, 1919), Colors::kBlack);
}

TEST_F(OpenWindow, AMessageShowsWhileTheFramesGoOnAndTheClickThatClosesItReachesNothingElse)
{
    const auto showsLetters = [] {
        return std::ranges::any_of(Display::TakePicture()->Pixels(), [](Pixel pixel) { return pixel.r > 200; });
    };
    Screen::SetResolution(270, 480);
    stage.Add<Camera>();
    Application::ShowMessage("Your save was damaged");
    Application::ShowMessage("And so was its copy");
    stage.Frame(2);
    EXPECT_TRUE(showsLetters());

    Send({Button(true, 150, 10)});
    EXPECT_TRUE(Input::Touches().empty());
    EXPECT_FALSE(showsLetters());
    Send({Button(false, 150, 10), Button(true, 150, 10)});
    EXPECT_EQ(Input::Touches().size(), 1u);
}

TEST_F(OpenWindow, TheLeftButtonIsAFingerOnTheScaledScreen)
{
    Send({Button(true, 10, 10), Button(false, 10, 10), Button(true, 150, 10, SDL_BUTTON_RIGHT)});
    EXPECT_TRUE(Input::PointerChanges().empty());

    Send({Button(true, 106, 0)});
    EXPECT_LT(Distance(Input::Touches().at(0).position, {105, 1915}), 0.1f);

    Send({{.motion = {.type = SDL_MOUSEMOTION, .state = SDL_BUTTON_LMASK, .x = 203, .y = 191}}});
    EXPECT_LT(Distance(Input::Touches().at(0).position, {1075, 5}), 0.1f);

    Send({Button(false, 290, 10)});
    EXPECT_EQ(Input::Touches().at(0).phase, TouchPhase::Ended);
}

TEST_F(OpenWindow, TheWheelTurnsWhereTheMouseIsThoughNoFingerIsDown)
{
    Send({{.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = -1, .mouseX = 106, .mouseY = 0}}});
    EXPECT_EQ(Input::WheelTurn(), (Vector2{0, -1}));
    EXPECT_LT(Distance(Input::WheelPosition(), {105, 1915}), 0.1f);
}

TEST_F(OpenWindow, FeedsKeysAndTextAndRepeatsOnlyEditingKeys)
{
    Send({KeyDown(SDLK_ESCAPE),
          KeyDown(SDLK_ESCAPE, true),
          KeyDown(SDLK_a),
          {.text = {SDL_TEXTINPUT, 0, 0, "a"}},
          KeyDown(SDLK_BACKSPACE, true)});

    EXPECT_THAT(std::vector(Input::Keystrokes().begin(), Input::Keystrokes().end()),
                ElementsAre(Keystroke(Key::Escape), Keystroke("a"), Keystroke(Key::Backspace)));
}

TEST_F(OpenWindow, APasteArrivesAsTypedText)
{
    Application::SetClipboardText("Heads Up");
    Send({KeyDown(SDLK_v), KeyDown(SDLK_v, false, KMOD_LCTRL), KeyDown(SDLK_INSERT, false, KMOD_RSHIFT)});
    EXPECT_THAT(std::vector(Input::Keystrokes().begin(), Input::Keystrokes().end()),
                ElementsAre(Keystroke("Heads Up"), Keystroke("Heads Up")));
}

TEST_F(OpenWindow, LosingFocusLiftsTheFingerAndOnlyMinimisingLeavesTheGame)
{
    const Engine& engine = Engine::Current();
    Send({Button(true, 150, 100)});
    Send({Change(SDL_WINDOWEVENT_FOCUS_LOST)});
    EXPECT_EQ(Input::HeldTouchCount(), 0);
    EXPECT_TRUE(engine.IsFocused() && !engine.IsPaused());

    Send({Change(SDL_WINDOWEVENT_MINIMIZED)});
    EXPECT_TRUE(!engine.IsFocused() && engine.IsPaused());
    Send({Change(SDL_WINDOWEVENT_RESTORED)});
    EXPECT_TRUE(engine.IsFocused() && !engine.IsPaused());

    Send({{.type = SDL_QUIT}});
    EXPECT_TRUE(engine.IsQuitRequested());
}

TEST(Window, IsNoneWithoutADisplay)
{
    Stage stage;
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "absent", SDL_HINT_OVERRIDE);

    EXPECT_FALSE(Window::Open("Test"));

    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    stage.Frame();
}

} // namespace
} // namespace engine

#include "engine/display/Window.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/device/Application.h"
#include "engine/device/Quality.h"
#include "engine/device/Screen.h"
#include "engine/display/FrameDrawing.h"
#include "engine/display/MessagePanel.h"
#include "engine/display/WindowEvents.h"

#include <chrono>
#include <thread>

namespace engine {

namespace {

// Leaves room for the window's frame.
constexpr int kPercentOfDesktop = 90;

// A menu is at rest when for this long nobody has touched it and no more of it has moved. What still moves then, as
// turning rays do, looks the same at half the rate.
constexpr std::chrono::seconds kUntilRest{2};
constexpr float kMostMovingAtRest = 0.15f;

// Without a desktop SDL falls back to drivers that show nothing. They count only when the user has asked for one.
bool IsDisplayReal()
{
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return SDL_GetHint(SDL_HINT_VIDEODRIVER) || (driver != "offscreen" && driver != "dummy" && driver != "evdev");
}

struct NoDisplayError : Error {
    using Error::Error;
};

// Keeps SDL's video up while it lives.
class Video {
public:
    Video()
    {
        // The drawing finds the window's context through EGL, as it would make its own.
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
        // Or the click that brings the player back from another window would be lost, and with it his swing.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        const bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
        if (started && IsDisplayReal())
            return;
        const std::string reason = started ? "there is no display" : SDL_GetError();
        SDL_Quit();
        throw NoDisplayError(reason);
    }

    Video(const Video&) = delete;
    ~Video() { SDL_Quit(); }
};

[[noreturn]] void ThrowNoContext()
{
    throw Error(std::string("No window can be opened (") + SDL_GetError() + "). " + std::string(gl::kPackagesNeeded));
}

sdl::Owned<SDL_Window> CreateWindow(const std::string& title)
{
    SDL_Rect desktop{0, 0, Screen::Width(), Screen::Height()};
    SDL_GetDisplayUsableBounds(0, &desktop);
    const SDL_Rect size = FitScreenInto(std::min(desktop.w * kPercentOfDesktop / 100, Screen::Width()),
                                        desktop.h * kPercentOfDesktop / 100);

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (const SDL_GLattr part : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        SDL_GL_SetAttribute(part, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    // Nobody sees it until it has a picture.
    constexpr uint32_t kFlags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN;
    SDL_Window* window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.w, size.h, kFlags);
    if (!window)
        ThrowNoContext();
    return sdl::Own(window);
}

// While it lives, all drawing goes through it: pictures and captures too.
class WindowContext {
public:
    explicit WindowContext(SDL_Window& window)
    {
        FrameDrawing::Release();
        m_context = SDL_GL_CreateContext(&window);
        if (!m_context)
            ThrowNoContext();
        SDL_GL_SetSwapInterval(1);
    }

    WindowContext(const WindowContext&) = delete;

    ~WindowContext()
    {
        if (Engine::IsRunning())
            FrameDrawing::Release();
        SDL_GL_DeleteContext(m_context);
    }

private:
    SDL_GLContext m_context;
};

int FrameRate()
{
    const Quality& quality = Quality::Current();
    const int rate =
        quality.syncCount > 0 ? Screen::RefreshRate() / quality.syncCount : quality.targetFrameRate.value_or(0);
    return rate > 0 ? rate : Screen::RefreshRate();
}

class DesktopHost : public Host {
public:
    DesktopHost(SDL_Window& window, MessagePanel& messages)
        : m_window(window)
        , m_messages(messages)
    {}

    void OpenAddress(const std::string& address) override
    {
        if (SDL_OpenURL(address.c_str()) != 0)
            Log::Warning("The desktop cannot open " + address + ": " + SDL_GetError());
    }

    void ShowMessage(const std::string& text) override { m_messages.Add(text); }
    std::string ClipboardText() const override { return sdl::Own(SDL_GetClipboardText()).get(); }
    void SetClipboardText(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
    void Minimise() override { SDL_MinimizeWindow(&m_window); }
    void SetScreenNeverSleeps(bool never) override { never ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

private:
    SDL_Window& m_window;
    MessagePanel& m_messages;
};

class DesktopWindow : public Window, public Tracked {
public:
    explicit DesktopWindow(const std::string& title)
        : m_window(CreateWindow(title))
        , m_context(*m_window)
    {
        if (SDL_DisplayMode mode; SDL_GetDesktopDisplayMode(0, &mode) == 0)
            Screen::SetRefreshRate(mode.refresh_rate);
        Application::SetHost(std::make_unique<DesktopHost>(*m_window, m_messages));
        Engine::Current().Join(FrameStep::Platform, Callback<>(this, &DesktopWindow::TakeEvents));
    }

    ~DesktopWindow() override
    {
        if (Engine::IsRunning())
            Application::SetHost(nullptr);
    }

    void Show() override
    {
        m_isSkipping = !m_isSkipping && SteadyClock::now() > m_restBegins;
        if (!m_isSkipping && !(SDL_GetWindowFlags(m_window.get()) & SDL_WINDOW_MINIMIZED))
            Guard([&] { Draw(); });
        WaitForNextFrame();
    }

private:
    using SteadyClock = std::chrono::steady_clock;

    void TakeEvents()
    {
        for (SDL_Event event; SDL_PollEvent(&event);) {
            PutOffRest();
            // It may have been resized or covered.
            m_mustPresent |= event.type == SDL_WINDOWEVENT;
            const bool closesMessages = event.type == SDL_MOUSEBUTTONDOWN && m_messages.Close();
            if (!closesMessages)
                FeedEvent(event, *m_window);
        }
    }

    void Draw()
    {
        int width = 0;
        int height = 0;
        SDL_GL_GetDrawableSize(m_window.get(), &width, &height);
        const SDL_Rect area = FitScreenInto(width, height);
        FrameDrawing& drawing = FrameDrawing::Current();
        const gl::Sheet& picture = drawing.DrawShownScreen({area.w, area.h});
        if (drawing.ChangedShare() > kMostMovingAtRest)
            PutOffRest();
        if (!std::exchange(m_mustPresent, false) && drawing.ChangedShare() == 0)
            return;

        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        gl::Clear(Colors::kBlack);
        gl::Copy(picture.Framebuffer(), picture.GetSize(), 0, area.x, height - area.y - area.h);
        SDL_ShowWindow(m_window.get());
        SDL_GL_SwapWindow(m_window.get());
    }

    void PutOffRest() { m_restBegins = SteadyClock::now() + kUntilRest; }

    // Not every desktop makes the presenting wait for the screen, and none does for a hidden window.
    void WaitForNextFrame()
    {
        const auto period = std::chrono::nanoseconds(std::chrono::seconds(1)) / FrameRate();
        m_due = std::max(m_due + period, SteadyClock::now());
        std::this_thread::sleep_until(m_due);
    }

    Video m_video;
    sdl::Owned<SDL_Window> m_window;
    WindowContext m_context;
    MessagePanel m_messages;
    SteadyClock::time_point m_due;
    SteadyClock::time_point m_restBegins;
    bool m_isSkipping = false;
    bool m_mustPresent = true;
};

} // namespace

std::unique_ptr<Window> Window::Open(const std::string& title)
{
    try {
        return std::make_unique<DesktopWindow>(title);
    } catch (const NoDisplayError& error) {
        Log::Info(std::string("No window: ") + error.what());
        return nullptr;
    }
}

} // namespace engine

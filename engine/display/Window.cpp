#include "engine/display/Window.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/device/Application.h"
#include "engine/device/Quality.h"
#include "engine/device/Screen.h"
#include "engine/display/FrameDrawing.h"
#include "engine/display/WindowEvents.h"

#include <chrono>
#include <thread>

namespace engine {

namespace {

// Leaves room for the window's frame.
constexpr int kPercentOfDesktop = 90;

// Keeps SDL's video up while it lives.
class Video {
public:
    Video()
    {
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
            throw Error(SDL_GetError());
    }

    Video(const Video&) = delete;
    ~Video() { SDL_Quit(); }
};

// Without a desktop SDL falls back to drivers that show nothing. They count only when the user has asked for one.
bool IsDisplayReal()
{
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return SDL_GetHint(SDL_HINT_VIDEODRIVER) || (driver != "offscreen" && driver != "dummy" && driver != "evdev");
}

sdl::Owned<SDL_Window> CreateWindow(const std::string& title)
{
    if (!IsDisplayReal())
        throw Error("there is no display");
    SDL_Rect desktop{0, 0, Screen::Width(), Screen::Height()};
    SDL_GetDisplayUsableBounds(0, &desktop);
    const SDL_Rect size = FitScreenInto(std::min(desktop.w * kPercentOfDesktop / 100, Screen::Width()),
                                        desktop.h * kPercentOfDesktop / 100);
    return sdl::Own(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.w, size.h,
                                     SDL_WINDOW_RESIZABLE));
}

int FrameRate()
{
    const Quality& quality = Quality::Current();
    const int rate =
        quality.syncCount > 0 ? Screen::RefreshRate() / quality.syncCount : quality.targetFrameRate.value_or(0);
    return rate > 0 ? rate : Screen::RefreshRate();
}

class DesktopHost : public Host {
public:
    explicit DesktopHost(SDL_Window& window)
        : m_window(window)
    {}

    void OpenAddress(const std::string& address) override
    {
        if (SDL_OpenURL(address.c_str()) != 0)
            Log::Warning("The desktop cannot open " + address + ": " + SDL_GetError());
    }

    void ShowMessage(const std::string& text) override
    {
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_WARNING, SDL_GetWindowTitle(&m_window), text.c_str(), &m_window);
    }

    std::string ClipboardText() const override { return sdl::Own(SDL_GetClipboardText()).get(); }
    void SetClipboardText(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
    void Minimise() override { SDL_MinimizeWindow(&m_window); }
    void SetScreenNeverSleeps(bool never) override { never ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

private:
    SDL_Window& m_window;
};

class DesktopWindow : public Window, public Tracked {
public:
    explicit DesktopWindow(const std::string& title)
        : m_window(CreateWindow(title))
        , m_renderer(sdl::Own(SDL_CreateRenderer(m_window.get(), -1, SDL_RENDERER_TARGETTEXTURE)))
        , m_easel(*m_renderer)
    {
        SDL_RenderSetVSync(m_renderer.get(), 1);
        if (SDL_DisplayMode mode; SDL_GetDesktopDisplayMode(0, &mode) == 0)
            Screen::SetRefreshRate(mode.refresh_rate);
        Application::SetHost(std::make_unique<DesktopHost>(*m_window));
        Engine::Current().Join(FrameStep::Platform, Callback<>(this, &DesktopWindow::TakeEvents));
    }

    ~DesktopWindow() override
    {
        if (Engine::IsRunning())
            Application::SetHost(nullptr);
    }

    void Show() override
    {
        if (!(SDL_GetWindowFlags(m_window.get()) & SDL_WINDOW_MINIMIZED))
            Guard([&] { Draw(); });
        WaitForNextFrame();
    }

private:
    using SteadyClock = std::chrono::steady_clock;

    void TakeEvents()
    {
        for (SDL_Event event; SDL_PollEvent(&event);) {
            if (event.type == SDL_RENDER_DEVICE_RESET)
                m_easel.ForgetTextures();
            FeedEvent(event, *m_window);
        }
    }

    void Draw()
    {
        SDL_Renderer* renderer = m_renderer.get();
        int width = 0;
        int height = 0;
        SDL_GetWindowSizeInPixels(m_window.get(), &width, &height);
        const SDL_Rect area = FitScreenInto(width, height);
        m_drawing.DrawShownScreen(m_easel, area.w, area.h);

        SDL_SetRenderTarget(renderer, nullptr);
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, SDL_ALPHA_OPAQUE);
        SDL_RenderClear(renderer);
        SDL_SetTextureBlendMode(&m_easel.Picture(), SDL_BLENDMODE_NONE);
        SDL_RenderCopy(renderer, &m_easel.Picture(), nullptr, &area);
        SDL_RenderPresent(renderer);
    }

    // Not every desktop makes the presenting wait for the screen, and none does for a hidden window.
    void WaitForNextFrame()
    {
        const auto period = std::chrono::nanoseconds(std::chrono::seconds(1)) / FrameRate();
        m_due = std::max(m_due + period, SteadyClock::now());
        std::this_thread::sleep_until(m_due);
    }

    Video m_video;
    sdl::Owned<SDL_Window> m_window;
    sdl::Owned<SDL_Renderer> m_renderer;
    Easel m_easel;
    FrameDrawing m_drawing;
    SteadyClock::time_point m_due;
};

} // namespace

std::unique_ptr<Window> Window::Open(const std::string& title)
{
    try {
        return std::make_unique<DesktopWindow>(title);
    } catch (const Error& error) {
        Log::Info(std::string("No window: ") + error.what());
        return nullptr;
    }
}

} // namespace engine

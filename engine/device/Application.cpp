#include "engine/device/Application.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/MachineSleep.h"
#include "engine/device/Input.h"
#include "engine/device/WebRequest.h"

namespace engine {

namespace {

constexpr double kShortestSleep = 1;

// Whoever closes a laptop has left the game, too, though no window tells of it.
void TakeSleepForAbsence()
{
    if (Clock::UncountedSleep() < kShortestSleep)
        return;
    const bool wasAway = Engine::Current().IsPaused();
    Application::Leave();
    Clock::CountSleep();
    if (!wasAway)
        Application::Return();
}

struct ApplicationState {
    // Before the window's events, which may tell of the return.
    ApplicationState() { Engine::Current().Join(FrameStep::Platform, TakeSleepForAbsence); }

    std::string launchLink;
    std::unique_ptr<Host> host = std::make_unique<Host>();
    bool screenNeverSleeps = false;
    Event<> onLowMemory;
    Event<const std::string&> onAppLink;
};

ApplicationState& ThisApplication()
{
    return Service<ApplicationState>();
}

} // namespace

void Host::OpenAddress(const std::string& address)
{
    Log::Info("Without a window, " + address + " is not opened");
}

void Host::Minimise()
{
    Log::Info("There is no window to minimise");
}

bool Application::IsDevelopment()
{
    return Engine::Current().Settings().development;
}

void Application::Leave()
{
    Input::CancelPointers();
    Engine::Current().SetFocused(false);
    Engine::Current().SetPaused(true);
}

void Application::Return()
{
    Engine::Current().SetPaused(false);
    Engine::Current().SetFocused(true);
}

void Application::Quit()
{
    Engine::Current().RequestQuit();
}

Event<>& Application::OnLowMemory()
{
    return ThisApplication().onLowMemory;
}

void Application::ReportLowMemory()
{
    Engine::Post([] { OnLowMemory().CallGuarded(); });
}

Event<const std::string&>& Application::OnAppLink()
{
    return ThisApplication().onAppLink;
}

void Application::ReportAppLink(std::string address)
{
    Engine::Post([address = std::move(address)] { OnAppLink().CallGuarded(address); });
}

const std::string& Application::LaunchLink()
{
    return ThisApplication().launchLink;
}

void Application::SetLaunchLink(std::string address)
{
    ThisApplication().launchLink = std::move(address);
}

void Application::SetHost(std::unique_ptr<Host> host)
{
    ThisApplication().host = host ? std::move(host) : std::make_unique<Host>();
    ThisApplication().host->SetScreenNeverSleeps(ScreenNeverSleeps());
}

bool Application::OpenAddress(const std::string& address)
{
    if (!IsWebAddress(address)) {
        Log::Warning("Will not open '" + address + "': it is no http or https address");
        return false;
    }
    ThisApplication().host->OpenAddress(address);
    return true;
}

void Application::ShowMessage(const std::string& text)
{
    ThisApplication().host->ShowMessage(text);
}

std::string Application::ClipboardText()
{
    return ThisApplication().host->ClipboardText();
}

void Application::SetClipboardText(const std::string& text)
{
    ThisApplication().host->SetClipboardText(text);
}

void Application::Minimise()
{
    ThisApplication().host->Minimise();
}

bool Application::ScreenNeverSleeps()
{
    return ThisApplication().screenNeverSleeps;
}

void Application::SetScreenNeverSleeps(bool never)
{
    ThisApplication().screenNeverSleeps = never;
    ThisApplication().host->SetScreenNeverSleeps(never);
}

} // namespace engine

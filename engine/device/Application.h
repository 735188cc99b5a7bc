#pragma once

#include "engine/base/Event.h"

#include <memory>
#include <string>

namespace engine {

// What the game hands to the system. This one is for runs without a window: it keeps the clipboard to itself and only
// logs the rest. The window brings its own, and so may a test.
class Host {
public:
    virtual ~Host() = default;

    // Gets only http and https addresses, and must not pass them through a shell.
    virtual void OpenAddress(const std::string& address);
    virtual std::string ClipboardText() const { return m_clipboard; }
    virtual void SetClipboardText(const std::string& text) { m_clipboard = text; }
    virtual void Minimise();
    virtual void ShowMessage(const std::string& /*text*/) {}
    virtual void SetScreenNeverSleeps(bool) {}

private:
    std::string m_clipboard;
};

namespace Application {

constexpr const char* kPlatformName = "Linux";

// The engine's flag; the client has one of its own.
bool IsDevelopment();

// The player goes away: pointers are cancelled, focus is lost, then the game pauses.
void Leave();
// The game resumes, then gets the focus.
void Return();
// After the current frame.
void Quit();

// Both reports reach their listeners in the next frame's arrivals. Any thread may make them.
Event<>& OnLowMemory();
void ReportLowMemory();
Event<const std::string&>& OnAppLink();
void ReportAppLink(std::string address);
// The link from the command line, or empty.
const std::string& LaunchLink();
void SetLaunchLink(std::string address);

// Null brings back the host without a window.
void SetHost(std::unique_ptr<Host>);
// Anything but an http or https address is refused with a warning.
bool OpenAddress(const std::string& address);
// Over the whole screen until the next click, while the frames go on: for what the player must learn before the game
// has screens of its own. Without a window nothing shows, so the caller also writes it to the log.
void ShowMessage(const std::string& text);
std::string ClipboardText();
void SetClipboardText(const std::string&);
void Minimise();
bool ScreenNeverSleeps();
void SetScreenNeverSleeps(bool);

} // namespace Application

} // namespace engine

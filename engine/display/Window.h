#pragma once

#include <memory>
#include <string>

namespace engine {

// Shows the screen on a desktop, scaled to fit, and hands the desktop's events to the running engine. The mouse is the
// finger, F1 stands for four fingers, and minimising pauses the game.
//
//     while (!engine.IsQuitRequested()) {
//         engine.Frame();
//         window->Show();
//     }
class Window {
public:
    // Null, with the reason in the log, when there is no display. Where there is one but no driver to draw with, it
    // throws an error that names the missing packages.
    static std::unique_ptr<Window> Open(const std::string& title);

    // Draws the frame that was run last, then waits until the next one is due.
    virtual void Show() = 0;

    virtual ~Window() = default;
};

} // namespace engine

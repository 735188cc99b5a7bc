#pragma once

#include "engine/base/Log.h"
#include "engine/base/TemporaryFolder.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"

#include <functional>
#include <optional>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class InputScript;

// An engine for one test: on the simulated clock, with a fixed seed and with folders of its own.
// An error in the log that the test does not take fails the test.
class Stage {
public:
    enum class Content { Empty, Shipped };

    explicit Stage(Content = Content::Empty);
    ~Stage();

    void Frame(int count = 1);
    void Run(double seconds);
    // False when the time ran out first.
    [[nodiscard]] bool RunUntil(const std::function<bool()>& done, double atMostSeconds = 60);
    // Ends the run and begins another on the same folders.
    void Restart();

    // The verbs of a player's story. Each waits as a person does; when it waits in vain, it ends the test with its line
    // and with what the screen shows. Onlooker.h says what a text or a label matches: "Play", or "#closeButton".
    using Where = std::source_location;
    void Tap(std::string_view label, Where = Where::current());
    void See(std::string_view text, double atMostSeconds = 20, Where = Where::current());
    void SeeNo(std::string_view text, double atMostSeconds = 20, Where = Where::current());
    // Swipes up from the middle of the screen until the text has come into view.
    void ScrollTo(std::string_view text, Where = Where::current());
    void Type(std::string_view text, Where = Where::current());
    void PressBack(Where = Where::current());
    void Play(const InputScript&, Where = Where::current());
    // At this moment, without waiting.
    bool Sees(std::string_view text) const;
    bool CanTap(std::string_view label) const;

    // A new root object with that component.
    template<class T, class... Args>
    Ref<T> Add(Args&&... args)
    {
        return SceneObject::Create("Object")->AddComponent<T>(std::forward<Args>(args)...);
    }

    // Puts a file into the empty content folder.
    void WriteContent(std::string_view path, std::string_view bytes);

    // The texts of the errors and exceptions logged since the last call.
    std::vector<std::string> TakeErrors();
    const std::vector<LogEntry>& LogEntries() const { return m_log; }
    // For a game of many hours, whose own memory would be lost among that of the log.
    void ForgetOldLogEntries();

private:
    TemporaryFolder m_folder;
    EngineSettings m_settings;
    std::vector<LogEntry> m_log;
    std::vector<std::string> m_errors;
    CallbackId m_logHandler;
    std::optional<Engine> m_engine;
};

} // namespace engine

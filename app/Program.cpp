#include "app/Program.h"

#include "app/DataFolderLock.h"
#include "app/Service.h"
#include "app/Showcase.h"
#include "app/SmokeRun.h"
#include "client/backend_kit/Plugin.h"
#include "client/common/BuildConfig.h"
#include "engine/assets/DefaultTemplate.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/TemporaryFolder.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/device/Application.h"
#include "engine/device/Folders.h"
#include "engine/device/InputScript.h"
#include "engine/display/Display.h"
#include "engine/display/Window.h"
#include "platform/audio/SoundCard.h"

#include <cstdlib>
#include <ctime>
#include <iostream>

namespace app {

using namespace engine;

namespace {

constexpr double kHeadlessSeconds = 10;

// Keeps the log's file open and counts its errors, from before the engine starts until after it has ended.
class LogWatch : public Tracked {
public:
    LogWatch() { Log::OnEntry().Add(this, &LogWatch::Count); }
    ~LogWatch() override { Log::SetFile(""); }

    int ErrorCount() const { return m_errorCount; }

private:
    void Count(const LogEntry& entry) { m_errorCount += entry.IsError(); }

    int m_errorCount = 0;
};

Files::Path PlayersDataFolder()
{
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder)
        return Files::Path(folder) / "diamond-rally";
    if (const char* home = std::getenv("HOME"); home && *home)
        return Files::Path(home) / ".local/share/diamond-rally";
    throw Error("There is no home folder for the saves. Name a folder with --data.");
}

EngineSettings SettingsFor(const Options& options)
{
    return {
        .contentFolder = Files::ProgramFolder() / "content",
        .dataFolder = options.dataFolder.empty() ? PlayersDataFolder() : std::filesystem::absolute(options.dataFolder),
        .simulatedStart =
            options.headless ? std::optional(DateTime::FromUnixSeconds(std::time(nullptr))) : std::nullopt,
        .seed = options.seed,
        .development = options.development,
    };
}

void Start(const Options& options)
{
    Log::SetFile(Folders::EngineFile("game.log"));
    Application::SetLaunchLink(options.link);
    if (!options.script.empty())
        InputScript::FromJson(Files::ReadText(options.script)).Play();

    Engine::Current().Boot();
    if (options.development)
        BuildConfig::Init("Development");
    if (!options.show.empty())
        ShowTemplate(options.show);
    else if (options.scene.empty())
        SceneLoader::Load(0);
    else
        SceneLoader::Load(options.scene);
}

// It reads the device's clock by itself, and the simulated one runs ahead of that.
void TellKitTheTime()
{
    if (QSDK::Plugin::IsInitialized())
        QSDK::Plugin::CallQSDKFunction("FollowDeviceTime", Clock::UtcNow().WholeUnixSeconds());
}

bool IsSmokeRun(const Options& options)
{
    return options.headless && options.script.empty() && options.show.empty() && options.scene.empty();
}

bool IsTimeUp(const Options& options, const std::optional<SmokeRun>& smoke)
{
    if (options.headless && InputScript::HasFailed())
        return true;
    if (options.seconds)
        return Stopwatch::Reaches(Clock::RealTime(), *options.seconds);
    if (!options.headless)
        return false;
    if (smoke)
        return smoke->IsOver();
    return options.script.empty() ? Stopwatch::Reaches(Clock::RealTime(), kHeadlessSeconds) : !InputScript::IsPlaying();
}

// False when a window is wanted and there is no display.
bool Play(const Options& options)
{
    NameService(options);
    // It outlasts the engine, whose end still writes.
    std::optional<DataFolderLock> lock;
    Engine engine(SettingsFor(options));
    const std::unique_ptr<Window> window = options.headless ? nullptr : Window::Open("Diamond Rally");
    if (!window && !options.headless)
        return false;
    const auto soundCard = window ? platform::audio::SoundCard::Open() : nullptr;

    lock.emplace(engine.Settings().dataFolder);
    if (options.headless)
        engine.Join(FrameStep::Platform, TellKitTheTime);
    Start(options);
    std::optional<SmokeRun> smoke;
    if (IsSmokeRun(options))
        smoke.emplace();
    do {
        engine.Frame();
        if (smoke)
            smoke->Watch();
        if (window)
            window->Show();
    } while (!engine.IsQuitRequested() && !IsTimeUp(options, smoke));

    if (!options.picture.empty())
        Display::SavePicture(options.picture);
    Log::Info(Format("The run ends after {0} frames", Clock::FrameCount()));
    return true;
}

int PlayHeadless(Options options)
{
    // The simulated clock runs ahead of the real one, so it must stay away from the player's own saves.
    const TemporaryFolder scratch;
    if (options.dataFolder.empty())
        options.dataFolder = scratch.Path();
    options.headless = true;

    const LogWatch log;
    Play(options);
    return log.ErrorCount() == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}

int PrintDefaultTemplate(const std::string& className)
{
    const TemporaryFolder scratch;
    const Engine engine(SettingsFor({.dataFolder = scratch.Path()}));
    std::cout << DefaultTemplateText(Class::Named(className)) << '\n';
    return EXIT_SUCCESS;
}

} // namespace

int Run(const Options& options)
{
    if (options.help) {
        std::cout << Options::Usage();
        return EXIT_SUCCESS;
    }
    if (options.serve) {
        Serve(options);
        return EXIT_SUCCESS;
    }
    if (!options.defaultTemplate.empty())
        return PrintDefaultTemplate(options.defaultTemplate);
    if (const LogWatch log; !options.headless && Play(options))
        return EXIT_SUCCESS;
    return PlayHeadless(options);
}

} // namespace app

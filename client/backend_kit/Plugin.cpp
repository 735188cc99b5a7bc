/*
 * Keeps the one kit component and the state of its session, and passes the engine's frame and
 * lifecycle events on to the kit. Initialize has to come first: it finds or makes the component,
 * gives the kit its callback table and sets the flag that lets OnStart and OnUpdate reach the kit.
 * What the kit's calls raised waits in EngineCallbacks until the end of OnUpdate. Quitting marks
 * the shared state, so that neither a component nor a session is made until that state is reset.
 */
#include "client/backend_kit/Plugin.h"

#include "client/backend_kit/EngineCallbacks.h"
#include "client/backend_kit/Native.h"
#include "client/backend_kit/QSDKException.h"
#include "client/common/VantorSingleton.h"
#include "engine/base/Strings.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Folders.h"

#include <cstdlib>
#include <fstream>

namespace QSDK {

namespace {

struct State {
    Ref<Plugin> instance;
    Plugin::ExceptionHandler exceptionHandler;
    bool initialized = false;
    bool shuttingDown = false;
} s_state;

// A fresh State also clears shuttingDown; otherwise Instance() could not make a component again
// after a quit.
const StartupHook kReload{StartupHook::Reset, [] { s_state = {}; }};

// A kit that runs no scripts ships without the archive, but one that is there has to be readable.
std::string FindCodeArchive()
{
    const std::filesystem::path archive = Folders::Packaged() / "code.vta";
    // symlink_status does not follow links, so a link whose target is gone counts as there and
    // fails the read. An empty file throws too, because peek finds no byte.
    if (exists(symlink_status(archive)) && std::ifstream(archive).peek() == EOF)
        throw QSDKException("The code archive " + archive.string() + " cannot be read");
    return archive;
}

// The kit's start has no argument for it, and all that a run writes belongs below the engine's data folder.
void TellSaveFolder()
{
    // The last argument replaces a value that the environment already holds.
    setenv("DIAMOND_RALLY_SAVES", Folders::EngineFile("saves").c_str(), true);
}

} // namespace

REGISTER_CLASS(Plugin);

Ref<Plugin> Plugin::Instance()
{
    Ref<Plugin>& instance = s_state.instance;
    // During a quit the held reference is returned as it is, perhaps null, so callers have to test
    // it.
    if (s_state.shuttingDown)
        return instance;
    if (!instance)
        instance = Scenes::FindComponent<Plugin>();
    if (!instance)
        instance = Vantor::CreateSingletonObject(typeid(Plugin))->AddComponent<Plugin>();
    return instance;
}

void Plugin::Initialize(const std::string& appName, uint32_t appVersion, const Class& callbacks, bool verbose,
                        uint32_t vireoVersion)
{
    if (!Instance() || s_state.shuttingDown)
        throw QSDKException("The kit cannot start while the game quits");

    const RuntimeConfig defaults;
    const Ref<RuntimeConfig> asset = ConfigSystem::GetConfig<RuntimeConfig>();
    const RuntimeConfig& config = asset ? *asset : defaults;
    // First, because the kit may call back while it starts.
    EngineCallbacks::Configure(callbacks, verbose, config.AssertBehaviour);
    EngineCallbacks::AdoptCallingThread();
    if (IsInitialized())
        return;

    // This can throw, so it comes before Term and Init touch the native session.
    const std::string archive = FindCodeArchive();
    TellSaveFolder();
    // The kit drops a session that still runs, so its nodes and requests must not pass for those of the new one.
    Native::Term();
    Native::Init();
    _QSDK_Init(appName.c_str(), appVersion, archive.c_str(), verbose, &EngineCallbacks::Table(), vireoVersion,
               config.WaitForDebugger);
    _QSDK_AppCreated();
    s_state.initialized = true;
}

bool Plugin::IsInitialized()
{
    // Both must hold, since SetInitialized and OnQuit clear the flag without ending the native
    // session.
    return s_state.initialized && Native::Initialized();
}

void Plugin::SetInitialized(bool initialized)
{
    s_state.initialized = initialized;
}

void Plugin::Reinit()
{
    Native::Call(_QSDK_Reinit, &EngineCallbacks::Table());
    EngineCallbacks::AdoptCallingThread();
}

void Plugin::SetExternalExceptionHandler(ExceptionHandler handler)
{
    if (Instance())
        s_state.exceptionHandler = std::move(handler);
}

uint32_t Plugin::BuildVersionNumber(uint32_t major, uint32_t minor, uint32_t patch)
{
    // 1.2.3 gives 0x01020003. Minor keeps 8 bits and patch 16, so a minor of 256 counts as 0, and
    // major bits above the lowest 8 are shifted out.
    return major << 24 | (minor & 0xFF) << 16 | (patch & 0xFFFF);
}

uint32_t Plugin::BuildVersionNumber(std::string_view version)
{
    std::vector<std::string> parts = Split(version, ".");
    // "1.2" becomes 1, 2, 0, and a fourth part is dropped.
    parts.resize(3, "0");
    const auto part = [&](int index) { return ParseNumber<uint32_t>(parts[index]); };
    return BuildVersionNumber(part(0), part(1), part(2));
}

uint64_t Plugin::HashString(std::string_view text, uint64_t key)
{
    // Runs over UTF-16 units and wraps at 64 bits. "ab" with key 0 gives 97, then 97 * 31 + 98 =
    // 3105.
    for (const char16_t unit : ToUtf16(text))
        key = key * 31 + unit;
    return key;
}

void Plugin::OnStart()
{
    if (IsInitialized())
        _QSDK_AppStarted();
}

void Plugin::OnUpdate()
{
    if (IsInitialized())
        _QSDK_AppUpdate(static_cast<float>(Clock::GameTime()), Clock::FrameTime());
    Param::PruneObjectIndex();
    JSONNode::ReleaseUnusedReferences();

    while (const std::exception_ptr exception = EngineCallbacks::TakePendingException()) {
        // The rethrow leaves the loop, so further exceptions stay pending for a later update.
        if (!s_state.exceptionHandler)
            std::rethrow_exception(exception);
        s_state.exceptionHandler(exception);
    }
}

void Plugin::OnFocus(bool focused)
{
    // Asks for the native session alone, so focus and pause still arrive after
    // SetInitialized(false).
    if (Native::Initialized())
        _QSDK_AppFocus(focused);
}

void Plugin::OnPause(bool paused)
{
    if (Native::Initialized())
        _QSDK_AppPause(paused);
}

void Plugin::OnQuit()
{
    s_state.initialized = false;
    s_state.shuttingDown = true;
}

void Plugin::OnDestroy()
{
    Param::ClearObjectIndex();
}

} // namespace QSDK

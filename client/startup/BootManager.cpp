#include "client/startup/BootManager.h"

#include "client/cheats/NimbusCheats.h"
#include "client/cheats/window/CheatUi.h"
#include "client/common/BuildConfig.h"
#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/session/AutocheckRefresher.h"
#include "client/startup/Boot.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GenericPopupDialog.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/Resources.h"
#include "engine/assets/SceneLoader.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "engine/device/Application.h"
#include "engine/device/Input.h"

using namespace GameEvents;

REGISTER_CLASS(BootManager);

namespace {

const StartupHook kReloadWait{StartupHook::Reset, [] { BootManager::WaitForNimbus = true; }};

// A match would be lost, and a video would not pay.
bool IsBusy()
{
    return AutocheckRefresher::Instance()->IsSet(GameStatus::PLAYING_MATCH | GameStatus::WATCHING_AD) ||
           std::ranges::any_of(MenuManager::Stack(), [](const Ref<Menu>& menu) {
               return MenuManager::IsActive(menu) && menu.As<IOutlastAbsence>();
           });
}

} // namespace

void BootManager::OnAwake()
{
    BuildConfig::Init();
    EventManager::AddListener<BootCompleteQuery>(
        this, [](const BootCompleteQuery& query) { query.callback(BootFlow::BootComplete); });
    EventManager::AddListener<BootCompleteEvent>(this, &BootManager::OnBootComplete);
    Application::OnLowMemory().Add(this, [] { Resources::UnloadUnused(); });
}

void BootManager::OnStart()
{
    if (!IsInstance())
        return;
    Input::SetMultiTouchEnabled(Application::IsDevelopment());
    EventManager::AddListener<ApplicationPaused>(this, [](const ApplicationPaused& event) {
        HandleApplicationPaused(event.paused, event.timeSinceStateChange);
    });
    EventManager::AddListener<ApplicationFocused>(this, [](const ApplicationFocused& event) {
        HandleApplicationPaused(!event.focused, event.timeSinceStateChange);
    });
    NimbusCheats::ForceRebootHandler.Add(this, [] { BootFlow::StartReboot(); });
    CheatUi::Install();
    StartBootFlow(BootFlow::BOOTFLOW_TYPE_COLD, "MainStart", true);
}

void BootManager::StartBootFlow(std::string bootType, std::string reasonDescription, bool restart_ui)
{
    StopBoot();
    m_boot = std::make_shared<Boot>(std::move(bootType), std::move(reasonDescription), restart_ui);
    Boot::Start(m_boot);
}

void BootManager::ShowErrorScene(const ErrorDialog& dialog)
{
    StopBoot();
    BootFlow::BootComplete = false;
    m_sceneChange = StartRoutine(LoadErrorScene(dialog));
}

void BootManager::StopBoot()
{
    m_sceneChange.Stop();
    if (const std::shared_ptr<Boot> boot = std::exchange(m_boot, nullptr))
        boot->Stop();
}

void BootManager::OnBootComplete()
{
    // Also under a preview, whose scene lies over theirs.
    if (MenuManager::Instance())
        return;
    // Among the next frame's arrivals, so that the first screen opens before that frame is drawn.
    Engine::Post([self = Ref(this)] {
        if (self && BootFlow::BootComplete)
            self->LoadMasterScene();
    });
}

// These two load at once, which calls off what the match or the menus have begun to load.
void BootManager::LoadMasterScene()
{
    // Also after a silent reboot in a match the menus start as after a boot: nobody else would open a screen.
    MenuManager::GameReboot();
    SceneLoader::Load(masterSceneName);
    Resources::UnloadUnused();
}

Routine BootManager::LoadErrorScene(ErrorDialog error)
{
    co_await NextFrame{};
    SceneLoader::Load("PopupDialog");
    const auto dialog = Scenes::FindObject("GenericPopupScreen")->GetComponentInChildren<GenericPopupDialog>();
    dialog->Show(error.title, error.message, false, false);
    dialog->SetOnConfirmAction(error.onConfirmAction);
    dialog->SetOnConfirmButtonText(error.confirmText);
}

void BootManager::HandleApplicationPaused(bool paused, float timeDelta)
{
    if (timeDelta > REBOOT_AFTER_INACTIVE_SECONDS && BootFlow::BootComplete && !paused && !IsBusy())
        BootFlow::StartReboot();
}

void BootManager::ForceShutdown()
{
    // Its team may be gone, so nothing is refreshed any more.
    EventManager::Raise(GameEvents::RestartUIEvent());
    Instance()->StartRoutine(Instance()->ShutDown());
}

Routine BootManager::ShutDown()
{
    const SceneChange load = SceneLoader::LoadAsync("ForceShutdown");
    co_await load;
    Application::Quit();
}

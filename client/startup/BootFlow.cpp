#include "client/startup/BootFlow.h"

#include "client/common/AppInfo.h"
#include "client/common/events/BootEvents.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/session/GameNimbusRequests.h"
#include "client/startup/BootManager.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/device/Application.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Markup.h"

#include <algorithm>

namespace BootFlow {

namespace {

const StartupHook kReload{StartupHook::Reset, [] { BootComplete = false; }};

void ReturnToSplash()
{
    EventManager::Raise(GameEvents::RestartUIEvent());
    MenuManager::GameReboot();
    // A screen that fails to close must not keep the game from starting again.
    Guard([] { MenuManager::Shutdown(); });
    MenuManager::Hide();
    SceneLoader::Load(0);
}

void Reboot(bool restart_ui)
{
    const Ref<BootManager> manager = BootManager::Instance();
    if (!manager)
        return;
    if (std::exchange(BootComplete, false))
        VireoManager::Disconnect();
    if (restart_ui)
        ReturnToSplash();
    else
        MenuManager::ShowRebootLoadingScreen(true);
    manager->StartBootFlow("Reboot", "Reboot", restart_ui);
}

void OpenStoreAndReboot()
{
    Application::OpenAddress(AppInfoBase::Instance().GetAppRatingURL());
    StartReboot();
}

void ClaimInstallAndReboot()
{
    GameNimbusRequests::SetActiveInstall([](bool /*success*/) { StartReboot(); });
}

struct ErrorKind {
    std::string_view name;
    std::string_view title;
    std::string_view message;
    void (*confirm)() = StartReboot;
    std::string_view button;
};

constexpr ErrorKind kErrorKinds[] = {
    {"Upgrade", "NIMBUS_ERROR_TITLE_UPGRADE", "NIMBUS_ERROR_MESSAGE_UPGRADE", OpenStoreAndReboot,
     "NIMBUS_ERROR_BUTTON_UPGRADE"},
    {"BadInstall", "NIMBUS_ERROR_TITLE_BADINSTALL", "NIMBUS_ERROR_MESSAGE_BADINSTALL"},
    {"BadConnection", "NIMBUS_ERROR_TITLE_BADCONNECTION", "NIMBUS_ERROR_MESSAGE_BADCONNECTION"},
    {"Maintenance", "NIMBUS_ERROR_TITLE_MAINTENANCE", "NIMBUS_ERROR_MESSAGE_MAINTENANCE"},
    {"NotActiveInstall", "NIMBUS_ERROR_TITLE_NONACTIVEINSTALL", "NIMBUS_ERROR_MESSAGE_NONACTIVEINSTALL",
     ClaimInstallAndReboot},
};

constexpr ErrorKind kOtherKind{"", "NIMBUS_ERROR_TITLE_ERROR", "NIMBUS_ERROR_MESSAGE_ERROR"};

ErrorDialogParams DialogOf(const ErrorKind& kind, const std::string& detail = {})
{
    const std::string message =
        Replace(Translations::Text(kind.message), "{link}", AppInfoBase::Instance().GetAppRatingURL());
    return {.dialog = {Translations::Text(kind.title), message, kind.confirm, Translations::Text(kind.button)},
            .errorMessage = detail.empty() ? message : detail};
}

// The kit begins with the name of its function, which tells a player nothing.
std::string ReasonIn(const std::string& message)
{
    const size_t colon = message.find(": ");
    return colon == std::string::npos ? message : message.substr(colon + 2);
}

} // namespace

ErrorDialogParams SetErrorDialogParams(const NimbusError& error)
{
    if (const auto kind = std::ranges::find(kErrorKinds, error.error, &ErrorKind::name); kind != std::end(kErrorKinds))
        return DialogOf(*kind);
    if (error.error != "Backtrace")
        return DialogOf(kOtherKind, error.error);
    if (!BootComplete && !error.message.empty())
        return {CannotStartDialog(ReasonIn(error.message)), error.backTrace};

    ErrorDialogParams params = DialogOf(kOtherKind, error.backTrace);
    params.dialog.title = "500";
    return params;
}

ErrorDialog CannotStartDialog(std::string_view reason)
{
    return {Translations::Text(kOtherKind.title),
            Format(Translations::Text("BOOT_ERROR_MESSAGE_WITH_REASON"), EscapeMarkup(reason)), &StartReboot};
}

void ShowErrorScene(const ErrorDialog& dialog)
{
    Log("ShowErrorScene");
    if (const Ref<BootManager> manager = BootManager::Instance())
        manager->ShowErrorScene(dialog);
}

void StartReboot()
{
    Log("StartReboot");
    Reboot(true);
}

void RefreshingAttempt()
{
    Log("RefreshingAttempt");
    if (BootComplete)
        Reboot(false);
}

void RestartMenuSystem()
{
    MenuManager::Shutdown();
    MenuManager::StartupOnRestart();
}

void Log(std::string_view text)
{
    engine::Log::Info("BootFlow: " + std::string(text));
}

} // namespace BootFlow

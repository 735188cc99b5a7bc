/*
 * Turns a backend error into the texts, button and action of the dialog that reports it. The
 * error's name is looked up in a table, and a name that is not there gets a general dialog. The
 * texts are translated only when the dialog is made.
 */
#include "client/session/BootFlow.h"

#include "client/common/AppInfo.h"
#include "client/common/NotYetBuilt.h"
#include "client/session/GameNimbusRequests.h"
#include "engine/base/Strings.h"
#include "engine/device/Application.h"
#include "engine/localisation/Translations.h"

#include <algorithm>

namespace BootFlow {

namespace {

void OpenStoreAndReboot()
{
    Application::OpenAddress(AppInfoBase::Instance().GetAppRatingURL());
    StartReboot();
}

void ClaimInstallAndReboot()
{
    // The answer is awaited, but a refused claim goes on to StartReboot just like a granted one.
    GameNimbusRequests::SetActiveInstall([](bool /*success*/) { StartReboot(); });
}

// Title, message and button are translation keys, not texts. A kind that names no action confirms
// with StartReboot.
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
    // The address goes in after the translation, so each language can place "{link}" where its
    // sentence needs it.
    const std::string message =
        Replace(Translations::Text(kind.message), "{link}", AppInfoBase::Instance().GetAppRatingURL());
    return {.dialog = {Translations::Text(kind.title), message, kind.confirm, Translations::Text(kind.button)},
            .errorMessage = detail.empty() ? message : detail};
}

} // namespace

ErrorDialogParams SetErrorDialogParams(const NimbusError& error)
{
    if (const auto kind = std::ranges::find(kErrorKinds, error.error, &ErrorKind::name); kind != std::end(kErrorKinds))
        return DialogOf(*kind);
    // An unlisted name, say "Timeout", becomes the errorMessage, while the player reads the
    // general text.
    if (error.error != "Backtrace")
        return DialogOf(kOtherKind, error.error);

    // An empty backtrace leaves the general message in errorMessage too.
    ErrorDialogParams params = DialogOf(kOtherKind, error.backTrace);
    params.dialog.title = "500";
    return params;
}

void ShowErrorScene(const ErrorDialog& dialog)
{
    NotYetBuilt("BootFlow.ShowErrorScene");
    Application::ShowMessage(dialog.message);
}

void StartReboot()
{
    NotYetBuilt("BootFlow.StartReboot");
}

void RefreshingAttempt()
{
    NotYetBuilt("BootFlow.RefreshingAttempt");
}

} // namespace BootFlow

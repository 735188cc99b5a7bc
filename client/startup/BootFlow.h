#pragma once

#include "client/Prelude.h"
#include "client/session/NimbusError.h"
#include "client/startup/ErrorDialog.h"

// The way from the first frame to a playable game. Its steps are in client/startup/Boot.h.
// A game that was begun in another scene than the first has no BootManager, and there these calls are only logged.
namespace BootFlow {

inline constexpr const char* BOOTFLOW_TYPE_COLD = "Cold";

// From the end of a successful boot until the next one begins, or the account is deleted.
inline bool BootComplete = false;

struct ErrorDialogParams {
    // Every one ends in a reboot, since only a boot lets the command queue post again.
    ErrorDialog dialog;
    // For the developers' overlay.
    std::string errorMessage;
};

ErrorDialogParams SetErrorDialogParams(const NimbusError&);
// Trying again does not mend a full disk or a broken file, so the player is told the reason.
ErrorDialog CannotStartDialog(std::string_view reason);
// Stops a running boot, and puts the scene "PopupDialog" in the place of all others. It needs no screen stack.
void ShowErrorScene(const ErrorDialog&);

// From the splash on.
void StartReboot();
// A silent reboot behind the open screens, unless a boot is still running.
void RefreshingAttempt();
// Closes every screen and opens the start menu, without a boot.
void RestartMenuSystem();

void Log(std::string_view text);

} // namespace BootFlow

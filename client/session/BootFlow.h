#pragma once

#include "client/Prelude.h"
#include "client/session/ErrorDialog.h"
#include "client/session/NimbusError.h"

// The way from the first frame to a playable game. So far only what the session needs of it.
namespace BootFlow {

struct ErrorDialogParams {
    // Every one ends in a reboot, since only a boot lets the command queue post again.
    ErrorDialog dialog;
    // For the developers' overlay.
    std::string errorMessage;
};

ErrorDialogParams SetErrorDialogParams(const NimbusError&);
// Stops a running boot, and puts the scene "PopupDialog" in the place of all others. It needs no screen stack.
void ShowErrorScene(const ErrorDialog&);

// From the splash on.
void StartReboot();
// A silent reboot behind the open screens, unless a boot is still running.
void RefreshingAttempt();

} // namespace BootFlow

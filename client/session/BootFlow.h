#pragma once

#include "client/Prelude.h"
#include "client/session/NimbusError.h"
#include "engine/base/Event.h"

// The way from the first frame to a playable game. So far only what the session needs of it.
namespace BootFlow {

// The texts are translated.
struct ErrorDialogParams {
    std::string title;
    std::string message;
    // For the developers' overlay.
    std::string errorMessage;
    // Every one ends in a reboot, since only a boot lets the command queue post again.
    Callback<> onConfirmAction;
    // Empty leaves the dialog's own label.
    std::string confirmText;
};

ErrorDialogParams SetErrorDialogParams(const NimbusError&);

// From the splash on.
void StartReboot();
// A silent reboot behind the open screens, unless a boot is still running.
void RefreshingAttempt();

} // namespace BootFlow

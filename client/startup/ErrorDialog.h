#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

#include <string>

// A dialog with one button, so that there is no way past its action. The texts are translated.
struct ErrorDialog {
    std::string title;
    std::string message;
    Callback<> onConfirmAction;
    // Empty leaves the dialog's own label.
    std::string confirmText;

    // Over the open screens, or in a scene of its own while there are none. The action has to reboot.
    void Show() const;
    // Only over the open screens. False, with an error in the log, when the popup does not open.
    bool ShowPopup() const;
};

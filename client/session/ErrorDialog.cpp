/*
 * Shows an error as a popup, or through the error scene of BootFlow when no popup opens.
 */
#include "client/session/ErrorDialog.h"

#include "client/session/BootFlow.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "engine/base/Log.h"

void ErrorDialog::Show() const
{
    if (!ShowPopup())
        BootFlow::ShowErrorScene(*this);
}

bool ErrorDialog::ShowPopup() const
{
    Guard([&] { GenericPopupScreen::Show(title, message, false, false); });
    if (!GenericPopupScreen::IsOpen()) {
        Log::Error("GenericPopupScreen is null: " + message);
        return false;
    }
    // These act on the open popup, so they must follow the check above.
    GenericPopupScreen::SetOnConfirmAction(onConfirmAction);
    GenericPopupScreen::SetOnConfirmButtonText(confirmText);
    return true;
}

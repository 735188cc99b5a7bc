#include "client/startup/ErrorDialog.h"

#include "client/common/CoroutineManager.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/base/Log.h"

namespace {

// The back key, another message or a change of scene may take the popup away, and the game would go on with a command
// queue that posts nothing.
Routine ShowAgainUnlessConfirmed(ErrorDialog dialog, std::shared_ptr<bool> isConfirmed)
{
    const auto isSettled = [&] { return *isConfirmed || !BootFlow::BootComplete; };
    co_await NextFrame{};
    co_await Until([&] { return isSettled() || !MenuManager::IsActive(GenericPopupScreen::Instance()); });
    if (!isSettled())
        dialog.Show();
}

} // namespace

void ErrorDialog::Show() const
{
    if (!ShowPopup())
        return BootFlow::ShowErrorScene(*this);

    const auto isConfirmed = std::make_shared<bool>(false);
    GenericPopupScreen::SetOnConfirmAction([isConfirmed, action = onConfirmAction] {
        *isConfirmed = true;
        action();
    });
    CoroutineManager::StartCoroutine(ShowAgainUnlessConfirmed(*this, isConfirmed));
}

bool ErrorDialog::ShowPopup() const
{
    Guard([&] { GenericPopupScreen::Show(title, message, false, false); });
    if (!GenericPopupScreen::IsOpen()) {
        Log::Error("GenericPopupScreen is null: " + message);
        return false;
    }
    GenericPopupScreen::SetOnConfirmAction(onConfirmAction);
    GenericPopupScreen::SetOnConfirmButtonText(confirmText);
    return true;
}

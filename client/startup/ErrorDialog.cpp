#include "client/startup/ErrorDialog.h"

#include "client/common/CoroutineManager.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/base/Log.h"

namespace {

RoutineHandle s_question;

const StartupHook kReload{StartupHook::Reset, [] { s_question = {}; }};

// The back key, another message or a change of scene may take the popup away, and the game would go on with a command
// queue that posts nothing.
Routine ShowAgainUnlessConfirmed(ErrorDialog dialog, std::shared_ptr<bool> isConfirmed)
{
    const auto isSettled = [&] { return *isConfirmed || !BootFlow::BootComplete; };
    co_await NextFrame{};
    co_await Until([&] { return isSettled() || !MenuManager::IsActive(GenericPopupScreen::Instance()); });
    if (isSettled())
        co_return;
    s_question = {};
    dialog.Show();
}

} // namespace

void ErrorDialog::Show() const
{
    // What fails after the first error fails because of it, and must not take its place.
    if (s_question.IsRunning())
        return;
    if (!ShowPopup())
        return BootFlow::ShowErrorScene(*this);

    const auto isConfirmed = std::make_shared<bool>(false);
    GenericPopupScreen::SetOnConfirmAction([isConfirmed, action = onConfirmAction] {
        *isConfirmed = true;
        action();
    });
    s_question = CoroutineManager::StartCoroutine(ShowAgainUnlessConfirmed(*this, isConfirmed));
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

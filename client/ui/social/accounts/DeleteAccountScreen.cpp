#include "client/ui/social/accounts/DeleteAccountScreen.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/FileUtil.h"
#include "client/common/Localization.h"
#include "client/session/GameNimbusRequests.h"
#include "client/startup/BootFlow.h"
#include "client/startup/BootManager.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Folders.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(DeleteAccountScreen);

void DeleteAccountScreen::DeleteDir(const std::filesystem::path& path)
{
    Log::Info("Deleting: " + path.string());
    Folders::Delete(path);
}

void DeleteAccountScreen::OnOpen()
{
    GameMenu::OnOpen();
    ShowPrompt(m_firstPrompt);
}

void DeleteAccountScreen::OnFirstPromptConfirmPressed()
{
    ShowPrompt(m_secondPrompt);
}

void DeleteAccountScreen::ShowPrompt(Ref<SceneObject> prompt)
{
    m_firstPrompt->SetActive(prompt == m_firstPrompt);
    m_secondPrompt->SetActive(prompt == m_secondPrompt);
    const Ref<Transform> transform = prompt->GetComponent<Transform>();
    Tweens::KillAll(transform);
    transform->SetLocalScale({1, 1, 1});
    Tweens::Scale(transform, 0.1f, 0.2f).From().With(Ease::OutBack);
}

void DeleteAccountScreen::OnSecondPromptConfirmPressed()
{
    GameNimbusRequests::DeleteUser({this, &DeleteAccountScreen::AccountDeletionFinished});
    LoadingScreen::Show(Localization::Get("ACCOUNT_DELETE_IN_PROGRESS"), false);
}

void DeleteAccountScreen::AccountDeletionFinished(bool success)
{
    LoadingScreen::Hide();
    if (!success) {
        Close();
        return GenericPopupScreen::Show("ERROR_TITLE_GENERIC", "ERROR_MESSAGE_GENERIC", false, false);
    }
    // Or the game would begin anew after an absence: with a new team behind this message, or without the wipe.
    BootFlow::BootComplete = false;
    GenericPopupScreen::Show("ACCOUNT_DELETED_LABEL", "ACCOUNT_DELETED_BODY", false, false);
    GenericPopupScreen::SetOnConfirmButtonText("QUIT_LABEL");
    m_isWipeDue = true;
}

// It is back on top however the message was closed: by its button, or by the back key, which runs no action.
void DeleteAccountScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    if (std::exchange(m_isWipeDue, false))
        WipeAndQuit();
}

void DeleteAccountScreen::WipeAndQuit()
{
    // The account is gone, so a file that will not go must not keep its session alive.
    Guard([] { DeleteDir(FileUtil::GetPrefsDir()); });
    Guard([] { DeleteDir(Folders::Persistent() / "server"); });
    Guard([] { Plugin::DeleteTeam(); });
    BootManager::ForceShutdown();
}

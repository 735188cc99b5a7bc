#include "client/startup/StartupQuestions.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/session/GameManager.h"
#include "client/ui/framework/GenericPopupDialog.h"
#include "client/ui/social/accounts/AccountRecoveryDialog.h"
#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"

using namespace GameEvents;

REGISTER_CLASS(StartupGDPRUI);
REGISTER_CLASS(StartupAccountUI);

namespace {

const StartupHook kReload{StartupHook::Reset, &StartupGDPRUI::Reload};

bool HasAccepted()
{
    return !Plugin::GetTeamId().empty() && Plugin::CallQSDKFunction("IsPrivacyPolicyAccepted").GetLong() == 1;
}

} // namespace

void StartupGDPRUI::OnWake()
{
    bg->SetActive(false);
    GDPRStateRenewed = false;
    EventManager::AddListener(this, &StartupGDPRUI::OnGDPRPresent);
}

void StartupGDPRUI::OnGDPRPresent(const GDPRPresentEvent& event)
{
    m_presentEvent = event;
    if (HasAccepted())
        return OnGDPRAccept();

    const Ref<GameManager> game = GameManager::Instance();
    bg->SetActive(true);
    dialog->Show(Localization::Get("GDPR_TITLE"),
                 Format(Localization::Get("GDPR_DESC"), game->PrivacyURL, game->TermsOfUseURL), false, false);
    dialog->SetOnConfirmButtonText(Localization::Get("GDPR_ACCEPT"));
    dialog->SetOnConfirmAction({this, &StartupGDPRUI::OnGDPRAccept});
    GDPRStateRenewed = true;
}

void StartupGDPRUI::OnGDPRAccept()
{
    bg->SetActive(false);
    m_presentEvent.OnConfirm();
}

void StartupAccountUI::OnWake()
{
    loading->SetActive(false);
    ShowButtons(false);
    dialog->Init({this, &StartupAccountUI::OnDialogClose});
    dialog->Owner()->SetActive(false);
    failure->Owner()->SetActive(false);
    EventManager::AddListener(this, &StartupAccountUI::OnStartupAccountConnect);
    EventManager::AddListener(this, &StartupAccountUI::OnStartupAcccountUIPopup);
}

void StartupAccountUI::OnStartupAcccountUIPopup(const StartupAccountUIPopupEvent& event)
{
    m_onNewTeamClicked = event.OnNewTeam;
    m_onRecoveryClicked = event.OnRecoverTeam;
    ShowButtons(true);
}

void StartupAccountUI::OnNewUser()
{
    ShowButtons(false);
    m_onNewTeamClicked();
    m_onAccountRecovery(false);
}

void StartupAccountUI::OnRecovery()
{
    ShowButtons(false);
    dialog->Owner()->SetActive(true);
    m_onRecoveryClicked();
}

void StartupAccountUI::OnStartupAccountConnect(const StartupAccountConnectEvent& event)
{
    m_onAccountRecovery = event.OnAccountRecovery;
    dialog->UpdateScreenDisplay(event.OnConnect, {this, &StartupAccountUI::OnRecoveryEnded}, false, loading);
}

void StartupAccountUI::OnRecoveryEnded(bool success)
{
    if (success)
        return m_onAccountRecovery(true);
    // The player may try another team.
    failure->Owner()->SetActive(true);
    failure->Show("Recovery Error", "Failed to recover team doc.", false, false);
    failure->SetOnConfirmAction({this, [this] { failure->Owner()->SetActive(false); }});
}

void StartupAccountUI::OnDialogClose()
{
    dialog->Owner()->SetActive(false);
    ShowButtons(true);
}

void StartupAccountUI::ShowButtons(bool show)
{
    loginButton->Owner()->SetActive(show);
    guestButton->Owner()->SetActive(show);
}

#include "client/ui/social/accounts/AccountRecoveryDialog.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/services/logins/FacebookManager.h"
#include "client/services/logins/GameCenterManager.h"
#include "client/services/logins/GooglePlayManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/social/accounts/DeleteAccountScreen.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "engine/base/Finally.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/text/Text.h"

using GameNimbusRequests::LinkedTeam;

REGISTER_CLASS(RecoverTeamListItemWidget);
REGISTER_CLASS(AccountRecoveryDialog);

namespace {

constexpr float kSecondsAfterSignIn = 0.5f;
constexpr float kSecondsAfterSignOut = 1.5f;

std::string DateText(std::string_view term, double unixTime)
{
    return Format(Localization::Get(term), GameServer::ServerTime::DateTimeFromUnixTime(unixTime).ToString());
}

bool IsAnySignedIn()
{
    return FacebookManager::IsLoggedIn() || GooglePlayManager::IsUserLoggedIn() || GameCenterManager::IsUserLoggedIn();
}

std::string ProofOf(bool isSignedIn, std::string (*getProof)(), const char* errorWithout)
{
    if (!isSignedIn)
        return {};
    const std::string proof = getProof();
    if (proof.empty())
        Log::Error(errorWithout);
    return proof;
}

// A game service has no sign-out.
void ShowGameService(Button& button, Text& label, bool isSignedIn, const std::string& userName,
                     std::string_view connectTerm, std::string_view connectedTerm)
{
    button.SetInteractable(!isSignedIn);
    label.SetText(Format(Localization::Get(isSignedIn ? connectedTerm : connectTerm), ClubDisplay::Name(userName)));
}

} // namespace

void AccountProgress::Show(std::string_view term) const
{
    if (showLoadingScreen)
        LoadingScreen::Show(Localization::Get(term), false);
    else if (loadingPanel)
        loadingPanel->SetActive(true);
}

void AccountProgress::Hide() const
{
    if (showLoadingScreen)
        LoadingScreen::Hide();
    else if (loadingPanel)
        loadingPanel->SetActive(false);
}

void RecoverTeamListItemWidget::RecoverTeamByPrivateCode(const std::string& privateCode,
                                                         const Callback<bool>& onRecovery,
                                                         const AccountProgress& progress)
{
    progress.Show("ACCOUNT_RETRIEVING");
    GameNimbusRequests::RecoverTeamByPrivateCode(privateCode, [=](bool success) {
        progress.Hide();
        if (success) {
            if (const Ref<MenuAudioEvents> audio = Tuning::menuAudio())
                audio->CheckAndStopMenuMusic();
            BootFlow::StartReboot();
        } else {
            GenericPopupScreen::Show("Recovery Error", "Failed to recover team doc.", false, false);
        }
        onRecovery(success);
    });
}

void RecoverTeamListItemWidget::Populate(const LinkedTeam& team, bool isActive, const Callback<bool>& onRecoveryButton,
                                         const AccountProgress& progress)
{
    m_teamData = team;
    m_onRecoveryButtonClicked = onRecoveryButton;
    m_progress = progress;
    m_accountNameText->SetText(ClubDisplay::Name(team.name));
    m_activeDisplay->SetActive(isActive);
    m_inactiveDisplay->SetActive(!isActive);
    m_updatedDateText->SetText(DateText("ACCOUNT_LAST_UPDATED", team.lastUsed));
    m_createdDateText->SetText(DateText("ACCOUNT_CREATED", team.created));
}

void RecoverTeamListItemWidget::OnClickRecoveryButton()
{
    // Without a team there is nothing to post.
    if (QSDKManager::GetTeamId().empty())
        return RecoverTeamByPrivateCode(m_teamData.code, m_onRecoveryButtonClicked, m_progress);

    m_progress.Show("ACCOUNT_RETRIEVING");
    GameNimbusRequests::PostBulkCommands("RecoverTeam",
                                         [code = m_teamData.code, onRecovery = m_onRecoveryButtonClicked,
                                          progress = m_progress](bool success, const JSONNode&, const std::string&) {
                                             if (success)
                                                 return RecoverTeamByPrivateCode(code, onRecovery, progress);
                                             // Switching now would lose what the present team has not posted.
                                             progress.Hide();
                                             RewardClaims::ShowNetworkError();
                                             onRecovery(false);
                                         });
}

void AccountRecoveryDialog::UpdateScreenDisplay(Callback<> onLikedTeamListPopulated,
                                                Callback<bool> onRecoveryTeamPressed, bool showLoadingScreen,
                                                Ref<SceneObject> loadingPanel)
{
    m_isForStartup = true;
    m_onRecoveryButton = std::move(onRecoveryTeamPressed);
    m_progress = {showLoadingScreen, loadingPanel};
    Update(onLikedTeamListPopulated);
}

void AccountRecoveryDialog::OnClickFacebookButton()
{
    if (FacebookManager::IsLoggedIn())
        return FacebookManager::AttemptLogout(AwaitSignIn("FACEBOOK_DISCONNECTING_LOADING_TEXT", kSecondsAfterSignOut));
    const Callback<> onEnd = AwaitSignIn("FACEBOOK_CONNECTING_LOADING_TEXT", kSecondsAfterSignIn);
    FacebookManager::AttemptLogin([onEnd, hasTeam = !m_isForStartup] {
        onEnd();
        // The hub would link it at its next opening, too late for the list.
        if (hasTeam && FacebookManager::IsLoggedIn())
            FacebookManager::AuthCallback();
    });
}

void AccountRecoveryDialog::OnClickGooglePlayButton()
{
    if (GooglePlayManager::IsUserLoggedIn())
        return;
    const Callback<> onEnd = AwaitSignIn("GOOGLEPLAYGAME_CONNECTING_LOADING_TEXT", kSecondsAfterSignIn);
    GooglePlayManager::Instance()->SignIn([onEnd](bool, bool) { onEnd(); });
}

void AccountRecoveryDialog::OnClickGameCenterButton()
{
    if (!GameCenterManager::IsUserLoggedIn())
        GameCenterManager::Instance()->SignIn(
            {this, [this](bool, bool) { StartRoutine(UpdateAfter(kSecondsAfterSignIn)); }});
}

void AccountRecoveryDialog::OnClickDeleteAccount()
{
    DeleteAccountScreen::Show();
}

void AccountRecoveryDialog::OnCloseButtonClicked()
{
    // A wait that lies under the dialog can only end when this has closed.
    const Ref<Menu> wait = LoadingScreen::Instance();
    if (!wait || MenuManager::PeekMenuStack() != wait)
        m_onCloseCallback();
}

void AccountRecoveryDialog::OnUpdate()
{
    // In a stack the key goes to the top screen, and one press must not close two.
    if (Input::WentDown(Key::Escape) && !Owner()->GetComponentInParents<Menu>())
        OnCloseButtonClicked();
}

void AccountRecoveryDialog::Update(const Callback<>& onLinkedTeamsPopulated)
{
    ShowSignIns();
    if (m_progress.loadingPanel)
        m_progress.loadingPanel->SetActive(false);
    m_deleteAccountContainer->SetActive(!m_isForStartup && GameServerManager::IsReady() &&
                                        gamestate()->Game().ShowAccountDeleteButton());
    if (IsAnySignedIn())
        PopulateLinkedTeamsList(onLinkedTeamsPopulated);
    else
        onLinkedTeamsPopulated();
}

void AccountRecoveryDialog::ShowSignIns()
{
    const bool isSignedIn = IsAnySignedIn();
    m_accountsDescription->Owner()->SetActive(!isSignedIn);
    m_connectedSpacer->SetActive(isSignedIn);
    m_connectedListContainer->SetActive(isSignedIn);

    m_facebookButtonText->SetText(
        Localization::Get(FacebookManager::IsLoggedIn() ? "ACCOUNT_FB_DISCONNECT" : "ACCOUNT_FB_CONNECT"));
    m_googlePlayButton->Owner()->SetActive(isAndroid);
    ShowGameService(*m_googlePlayButton, *m_googlePlayButtonText, GooglePlayManager::IsUserLoggedIn(),
                    GooglePlayManager::GetUserDisplayName(), "ACCOUNT_GP_CONNECT", "ACCOUNT_GP_CONNECTED");
    m_gameCenterButton->Owner()->SetActive(isIOS);
    ShowGameService(*m_gameCenterButton, *m_gameCenterButtonText, GameCenterManager::IsUserLoggedIn(),
                    GameCenterManager::GetUserName(), "ACCOUNT_GC_CONNECT", "ACCOUNT_GC_CONNECTED");
}

void AccountRecoveryDialog::PopulateLinkedTeamsList(const Callback<>& onLinkedTeamsPopulated)
{
    const std::string facebook =
        ProofOf(FacebookManager::IsLoggedIn(), FacebookManager::GetCurrentAccessToken, "Facebook token is missing!");
    const std::string gameCenter =
        ProofOf(GameCenterManager::IsUserLoggedIn(), GameCenterManager::GetAuthToken, "Game Center token is missing!");
    const std::string google = ProofOf(GooglePlayManager::IsUserLoggedIn(), GooglePlayManager::GetServerAuthCode,
                                       "Game Play code is missing!");
    const auto onAnswer = [=, this](bool success, const std::vector<LinkedTeam>& teams) {
        if (success)
            Guard([&] { ShowTeams(teams); });
        onLinkedTeamsPopulated();
    };
    GameNimbusRequests::GetLinkedTeams(google, facebook, gameCenter, {this, onAnswer});
}

void AccountRecoveryDialog::ShowTeams(const std::vector<LinkedTeam>& teams)
{
    m_noTeamText->SetActive(teams.empty());
    m_connectedAccountsList->Populate(teams, [&](const LinkedTeam& team, Ref<SceneObject> row) {
        row->GetComponent<RecoverTeamListItemWidget>()->Populate(team, team.id == QSDKManager::GetTeamId(),
                                                                 m_onRecoveryButton, m_progress);
    });
}

Callback<> AccountRecoveryDialog::AwaitSignIn(std::string_view term, float lingerSeconds)
{
    m_progress.Show(term);
    const auto linger = [this, text = Localization::Get(term), lingerSeconds] {
        if (m_progress.showLoadingScreen)
            LoadingScreen::Show(text, lingerSeconds, {this, [this] { UpdateScreenDisplay(); }}, false);
        else if (Owner()->IsActiveInHierarchy())
            StartRoutine(UpdateAfter(lingerSeconds));
        else
            m_progress.Hide();
    };
    return {this, linger};
}

Routine AccountRecoveryDialog::UpdateAfter(float seconds)
{
    // The back key may close the dialog meanwhile, and the panel would cover the start-up for good.
    const Finally uncover([panel = m_progress.loadingPanel] {
        if (panel)
            panel->SetActive(false);
    });
    co_await Seconds{seconds};
    UpdateScreenDisplay();
}

#pragma once

#include "client/session/GameNimbusRequests.h"
#include "engine/core/Component.h"

class ItemPanel;

namespace engine {
class Button;
class Text;
} // namespace engine

// Where a wait shows. The start-up has no screen stack, and brings a panel in place of the loading screen.
struct AccountProgress {
    void Show(std::string_view term) const;
    void Hide() const;

    bool showLoadingScreen = true;
    Ref<SceneObject> loadingPanel;
};

// One team that is linked to a sign-in.
class RecoverTeamListItemWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // A success reboots into that team.
    static void RecoverTeamByPrivateCode(const std::string& privateCode, const Callback<bool>& onRecovery,
                                         const AccountProgress&);

    void Populate(const GameNimbusRequests::LinkedTeam&, bool isActive, const Callback<bool>& onRecoveryButton,
                  const AccountProgress&);
    void OnClickRecoveryButton();

private:
    Ref<SceneObject> m_activeDisplay;
    Ref<SceneObject> m_inactiveDisplay;
    Ref<Text> m_accountNameText;
    Ref<Text> m_createdDateText;
    Ref<Text> m_updatedDateText;

    GameNimbusRequests::LinkedTeam m_teamData;
    Callback<bool> m_onRecoveryButtonClicked;
    AccountProgress m_progress;

    BOOST_DESCRIBE_CLASS(RecoverTeamListItemWidget, (Component), (OnClickRecoveryButton), (),
                         (m_activeDisplay, m_inactiveDisplay, m_accountNameText, m_createdDateText, m_updatedDateText))
};

// Connects the platforms' sign-ins and recovers a team that is linked to one, for the settings and for the start-up.
class AccountRecoveryDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Init(Callback<> onClose) { m_onCloseCallback = std::move(onClose); }
    void UpdateScreenDisplay() { Update({}); }
    // For the start-up. The first callback comes when the list is there, or when it is clear that none will come.
    void UpdateScreenDisplay(Callback<> onLikedTeamListPopulated, Callback<bool> onRecoveryTeamPressed,
                             bool showLoadingScreen, Ref<SceneObject> loadingPanel);

    void OnClickFacebookButton();
    void OnClickGooglePlayButton();
    void OnClickGameCenterButton();
    void OnClickDeleteAccount();
    void OnCloseButtonClicked();

    // Which platforms' game services it offers.
    bool isIOS = false;
    bool isAndroid = true;

private:
    void OnUpdate() override;

    void Update(const Callback<>& onLinkedTeamsPopulated);
    void ShowSignIns();
    void PopulateLinkedTeamsList(const Callback<>& onLinkedTeamsPopulated);
    void ShowTeams(const std::vector<GameNimbusRequests::LinkedTeam>&);
    // Shows the wait, and answers what ends it.
    Callback<> AwaitSignIn(std::string_view term, float lingerSeconds);
    Routine UpdateAfter(float seconds);

    Ref<Text> m_accountsDescription;
    Ref<SceneObject> m_connectedSpacer;
    Ref<SceneObject> m_connectedListContainer;
    Ref<ItemPanel> m_connectedAccountsList;
    Ref<SceneObject> m_noTeamText;
    Ref<Button> m_googlePlayButton;
    Ref<Text> m_googlePlayButtonText;
    Ref<Button> m_gameCenterButton;
    Ref<Text> m_gameCenterButtonText;
    Ref<Text> m_facebookButtonText;
    Ref<SceneObject> m_deleteAccountContainer;

    Callback<> m_onCloseCallback;
    Callback<bool> m_onRecoveryButton;
    AccountProgress m_progress;
    bool m_isForStartup = false;

    BOOST_DESCRIBE_CLASS(AccountRecoveryDialog, (Component),
                         (isIOS, isAndroid, OnClickFacebookButton, OnClickGooglePlayButton, OnClickGameCenterButton,
                          OnClickDeleteAccount, OnCloseButtonClicked),
                         (),
                         (m_accountsDescription, m_connectedSpacer, m_connectedListContainer, m_connectedAccountsList,
                          m_noTeamText, m_googlePlayButton, m_googlePlayButtonText, m_gameCenterButton,
                          m_gameCenterButtonText, m_facebookButtonText, m_deleteAccountContainer))
};

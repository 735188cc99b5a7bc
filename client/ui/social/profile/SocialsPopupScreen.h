/*
 * Declares the popup that gathers news, friends and community links in three tabs. Callers enter
 * through the static Show, with or without a tab, and the buttons reach the public handlers by way
 * of the description at the end of the class. The tab is kept for the class and not for an
 * instance, so it can be chosen before the popup exists and is remembered after it closes.
 */
#pragma once

#include "client/ui/framework/GameMenu.h"

class DynamicScrollView;
class NewsPanel;
class PipWidget;
class TabSystem;

namespace GameServer {
struct InboxStateData;
}

// News, friends and the community.
class SocialsPopupScreen : public GamePopup<SocialsPopupScreen> {
public:
    // The order is the index in the tab system, through plain casts: News is 0, Friends 1,
    // Community 2. A new or moved value needs the same change in the tabs of m_tabSystem.
    enum class TabScreen { News, Friends, Community };

    // At the tab that was chosen last.
    static void Show() { Open(); }
    static void Show(TabScreen);
    static void Reload() { s_currentTab = TabScreen::News; }

    // Passes a term and not an address, so the link can change with the translations without a
    // change here.
    void OnFacebookButtonClicked() { OnURLClicked("URL_FACEBOOK"); }
    void OnDiscordButtonClicked() { OnURLClicked("URL_DISCORD"); }
    void OnTwitterButtonClicked() { OnURLClicked("URL_TWITTER"); }
    // The address is the text of that term.
    void OnURLClicked(std::string_view urlKey);
    void OnInviteFBFriends();
    void OnInviteWAFriends() {}
    void OnClickConnectToFacebookButton();
    void OnOkButtonClicked() override {}

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void OnInboxUpdate(const std::shared_ptr<GameServer::InboxStateData>&);
    void SelectTab(TabScreen);
    // The previous tab is not used, but the signature has to fit the tab system's onTabSwitched.
    void OnTabPressed(int tab, int previousTab);
    void CheckCallout();
    void SetupCommunityPanel();

    void SetupFriendsPanel();
    void UpdateFriendsList();
    void PopulateFriendsList();
    void SignIn();
    void OnSignInEnded();

    // Written by Show, OnTabPressed and Reload. OnOpen may pass it over in favour of News.
    static inline TabScreen s_currentTab = TabScreen::News;

    Ref<TabSystem> m_tabSystem;
    Ref<NewsPanel> m_newsPanel;
    Ref<DynamicScrollView> m_dynamicFriendsList;
    Ref<Text> m_connectAndGetGemsText;
    Ref<SceneObject> m_getFacebookSignInRewardBackground;
    Ref<Text> m_friendsRewardsText;
    Ref<SceneObject> m_fbLeaderboardLoadingAnimation;
    Ref<SceneObject> m_connectToFacebookDialog;
    Ref<SceneObject> m_inviteFriendsFromFB;
    Ref<SceneObject> m_friendsPicture;
    Ref<SceneObject> m_noFriendsText;
    Ref<PipWidget> m_newFriendsPip;
    Ref<Text> m_joinCommunityOfferText;

    BOOST_DESCRIBE_CLASS(SocialsPopupScreen, (GamePopup),
                         (OnFacebookButtonClicked, OnDiscordButtonClicked, OnTwitterButtonClicked, OnInviteFBFriends,
                          OnInviteWAFriends, OnClickConnectToFacebookButton),
                         (),
                         (m_tabSystem, m_newsPanel, m_dynamicFriendsList, m_connectAndGetGemsText,
                          m_getFacebookSignInRewardBackground, m_friendsRewardsText, m_fbLeaderboardLoadingAnimation,
                          m_connectToFacebookDialog, m_inviteFriendsFromFB, m_friendsPicture, m_noFriendsText,
                          m_newFriendsPip, m_joinCommunityOfferText))
};

#pragma once

#include "client/ui/framework/GameMenu.h"
#include "engine/data/Marks.h"

class ItemPanel;
class LeaderboardClubInfoWidget;
class PipWidget;
class PlayerNameWidget;
class ProfilePicture;

namespace engine {
class DropDown;
class Json;
class ScrollView;
} // namespace engine

namespace GameServer {
struct ClubStateData;
}

// One row of a profile's statistics.
class UserStatItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetStatItem(const std::string& key, const std::string& value);
    void SetShowRow(bool);

private:
    Ref<Text> m_nameText;
    Ref<Text> m_valueText;
    Ref<SceneObject> m_rowBg;

    BOOST_DESCRIBE_CLASS(UserStatItem, (Component), (), (), (m_nameText, m_valueText, m_rowBg))
};

// A team's profile. The player's own leads to its settings, and another's to what the player's club can do with it.
class UserStatsScreen : public GamePopup<UserStatsScreen> {
public:
    // The player's own.
    static void Show();
    static void Show(const std::string& userId, std::shared_ptr<GameServer::ClubStateData> = nullptr);
    // It asks for that club itself, and shows the team without waiting for it.
    static void Show(const std::string& userId, const std::string& userClubId);
    // For the tap on a row of a board, where a team that was made up has no profile to find.
    static void ShowForRow(bool isUser, const std::string& userId, const std::string& userClubId = {});

    void OnClickPlayerName();
    void OnClickCustomizeScreen();
    void OnAchievementButtonClicked();
    void OnClickSettingsScreen();
    void OnSendClubInviteButtonClicked();

    static void MarkFields(Marks<UserStatsScreen>&);

private:
    void OnRefresh() override;
    void OnClose() override;

    void SetupScreen();
    Routine GrowIn();
    void DownloadProfile();
    void OnProfile(bool success, const Json&);
    void ShowTeam();
    void ShowIdentity();
    void ShowClub();
    void ShowBadges();
    void UpdateButtons();
    void OfferManagement(const GameServer::ClubStateData&);
    void CheckForCallouts();

    Ref<Transform> m_controlRoot;
    Ref<SceneObject> m_loadingTeamDisplay;
    // All that belongs to one team.
    Ref<SceneObject> m_teamDisplay;
    Ref<ScrollView> m_scrollRect;
    Ref<PlayerNameWidget> m_playerNameText;
    Ref<Text> m_trophyCountText;
    Ref<Text> m_totalWinningsText;
    Ref<ItemPanel> m_statsPanel;
    Ref<ProfilePicture> m_playerAvatar;
    Ref<Button> m_openToFacebookButton;
    Ref<Button> m_changeNameButton;
    Ref<Button> m_achievementButton;
    // Holds the achievements' button and its two neighbours.
    Ref<SceneObject> m_ownButtons;
    Ref<Button> m_clubInviteButton;
    Ref<Text> m_clubInviteButtonText;
    Ref<DropDown> m_clubManageOptions;
    Ref<Sprite> m_defaultDropdownOptionSprite;
    Ref<PipWidget> m_changeNamePip;
    Ref<PipWidget> m_achievementPip;
    Ref<PipWidget> m_customizePip;
    Ref<LeaderboardClubInfoWidget> m_clubLogoInfo;
    Ref<Text> m_clubPositionText;

    bool m_isLocalPlayer = true;
    std::string m_userTeamId;
    // Null while the profile is on its way.
    std::shared_ptr<GameServerManager::I_GameStateApi> m_gameState;
    std::shared_ptr<GameServer::ClubStateData> m_currentClubData;

    BOOST_DESCRIBE_CLASS(UserStatsScreen, (GamePopup),
                         (OnClickPlayerName, OnClickCustomizeScreen, OnAchievementButtonClicked, OnClickSettingsScreen,
                          OnSendClubInviteButtonClicked),
                         (),
                         (m_controlRoot, m_loadingTeamDisplay, m_teamDisplay, m_scrollRect, m_playerNameText,
                          m_trophyCountText, m_totalWinningsText, m_statsPanel, m_playerAvatar, m_openToFacebookButton,
                          m_changeNameButton, m_achievementButton, m_ownButtons, m_clubInviteButton,
                          m_clubInviteButtonText, m_clubManageOptions, m_defaultDropdownOptionSprite, m_changeNamePip,
                          m_achievementPip, m_customizePip, m_clubLogoInfo, m_clubPositionText))
};

#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "client/ui/framework/GameMenu.h"

class ClubLogoWidget;
class DynamicImage;
class DynamicScrollView;
class PennantClubBadge;

// All about one club, and the ways into and out of it.
class ClubJoinRequestPopupScreen : public GamePopup<ClubJoinRequestPopupScreen> {
public:
    // The player's own.
    static void Show() { Show(GameServer::ClubStateData::Instance); }
    // What the record lacks is fetched: its members, or everything but its id.
    static void Show(std::shared_ptr<GameServer::ClubStateData>);
    static void Show(const std::string& clubId);

    void OnClickJoin();
    void OnClickLeave();
    void OnClickEdit();
    void OnOkButtonClicked() override {}

private:
    void OnRefresh() override;

    void Populate();
    void ShowButtons();
    void ShowDetails();
    void RequestClubState();
    void ScreenRenew(const std::shared_ptr<GameServer::ClubStateData>&);

    Ref<SceneObject> m_details;
    Ref<SceneObject> m_loadingPanel;
    Ref<Text> m_clubNameText;
    Ref<Text> m_clubDescriptionText;
    Ref<Text> m_clubMedalText;
    Ref<Text> m_memberCount;
    Ref<Text> m_clubPrivacyText;
    Ref<Text> m_minLeagueTitle;
    Ref<Text> m_leagueTitle;
    Ref<DynamicImage> m_leagueIcon;
    Ref<DynamicImage> m_flagIcon;
    Ref<ClubLogoWidget> m_clubIcon;
    Ref<PennantClubBadge> m_pennant;
    Ref<Button> m_joinButton;
    Ref<Text> m_joinButtonText;
    Ref<Button> m_leaveButton;
    Ref<Text> m_leaveButtonText;
    Ref<Button> m_editButton;
    Ref<DynamicScrollView> m_dynamicMembersList;
    Ref<SceneObject> m_roomForMore;

    // Never null.
    std::shared_ptr<GameServer::ClubStateData> m_clubData = std::make_shared<GameServer::ClubStateData>();
    // By club id: when its state last came.
    vtDictionary<std::string, int64_t> m_lastServerTime;

    BOOST_DESCRIBE_CLASS(ClubJoinRequestPopupScreen, (GamePopup), (OnClickJoin, OnClickLeave, OnClickEdit), (),
                         (m_details, m_loadingPanel, m_clubNameText, m_clubDescriptionText, m_clubMedalText,
                          m_memberCount, m_clubPrivacyText, m_minLeagueTitle, m_leagueTitle, m_leagueIcon, m_flagIcon,
                          m_clubIcon, m_pennant, m_joinButton, m_joinButtonText, m_leaveButton, m_leaveButtonText,
                          m_editButton, m_dynamicMembersList, m_roomForMore))
};

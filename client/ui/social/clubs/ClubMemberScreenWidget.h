#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/social/clubs/ClubDisplay.h"

class ClubLeaderboardResultsWidget;
class ClubLogoWidget;
class ClubMessageBoardWidget;
class DynamicScrollView;
class PennantClubBadge;

// The clubs page of a member: the club's members, its message board and its league.
class ClubMemberScreenWidget : public GameMenuWidget {
public:
    static void Reload();

    void OnSelectClubMembers() { SetDisplayState(DisplayState::ClubMembers); }
    void OnSelectMessageBoard() { SetDisplayState(DisplayState::MessageBoard); }
    void OnSelectClubsLeaderboard() { SetDisplayState(DisplayState::ClubsLeaderboard); }
    void OnViewDivisionsButton();
    void OnViewTopLeagueButton();
    void OnInfoButton();
    void OnInboxButton();

private:
    enum class DisplayState { ClubMembers, MessageBoard, ClubsLeaderboard };

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnOpen() override;
    void OnRefresh() override { UpdateHeaderInformation(); }
    void OnClose() override;

    void OnClubStateData(const std::shared_ptr<GameServer::ClubStateData>&);
    void OnInboxUpdate(const std::shared_ptr<GameServer::InboxStateData>&);

    void UpdateHeaderInformation();
    void ShowMembers(const std::shared_ptr<GameServer::ClubStateData>&);
    void SetDisplayState(DisplayState);
    void CheckForCallouts();
    Routine CheckContributions();

    // By member id: the medals at the last check, and those gained since the popup last showed.
    static inline vtDictionary<std::string, int64_t> s_clubMemberContribution;
    static inline vtDictionary<std::string, int64_t> s_clubMemberNewContribution;

    Ref<ClubLogoWidget> m_clubIcon;
    Ref<Text> m_clubNameText;
    Ref<Text> m_memberCount;
    Ref<DynamicImage> m_flagIcon;
    Ref<PennantClubBadge> m_pennantClubBadge;
    ClubDisplay::StateData m_clubMembersDisplayData;
    ClubDisplay::StateData m_messageBoardDisplayData;
    ClubDisplay::StateData m_clubsLeaderboardStateData;
    Ref<DynamicScrollView> m_membersList;
    Ref<RectTransform> m_roomForMore;
    Ref<ClubMessageBoardWidget> m_messageBoardWidget;
    Ref<ClubLeaderboardResultsWidget> m_clubLeaderboardResults;
    Ref<PipWidget> m_newMessagesPip;
    Ref<PipWidget> m_newInboxMessagesPip;
    Ref<Transform> m_messagesTabTransform;
    Ref<Transform> m_leaderboardTabTransform;
    Ref<Transform> m_viewDivisionButtonTransform;

    DisplayState m_currentDisplayState = DisplayState::ClubMembers;
    bool m_errorDisplayed = false;
    // In the chat. The clubs' button counts them too.
    int64_t m_waitingPrizes = 0;

    BOOST_DESCRIBE_CLASS(ClubMemberScreenWidget, (GameMenuWidget),
                         (OnSelectClubMembers, OnSelectMessageBoard, OnSelectClubsLeaderboard, OnViewDivisionsButton,
                          OnViewTopLeagueButton, OnInfoButton, OnInboxButton),
                         (),
                         (m_clubIcon, m_clubNameText, m_memberCount, m_flagIcon, m_pennantClubBadge,
                          m_clubMembersDisplayData, m_messageBoardDisplayData, m_clubsLeaderboardStateData,
                          m_membersList, m_roomForMore, m_messageBoardWidget, m_clubLeaderboardResults,
                          m_newMessagesPip, m_newInboxMessagesPip, m_messagesTabTransform, m_leaderboardTabTransform,
                          m_viewDivisionButtonTransform))
};

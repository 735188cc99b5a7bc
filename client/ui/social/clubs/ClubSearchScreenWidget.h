#pragma once

#include "client/rules/core/state/SearchClanStateData.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/social/clubs/ClubDisplay.h"

class ClubCreateClubWidget;
class DynamicScrollView;

// The clubs page of a player without a club: those that the backend has found, and the form for a new one.
class ClubSearchScreenWidget : public GameMenuWidget {
public:
    // By the backend's rank, then by medals.
    static std::vector<std::shared_ptr<GameServer::ClubStateData>> InOrder(const GameServer::SearchClanStateData&);

    void OnSelectJoinClub() { SetDisplayState(DisplayState::JoinClub); }
    void OnSelectCreateClub() { SetDisplayState(DisplayState::CreateClub); }
    void OnAdvanceSearchButton();
    void OnInboxButton();

private:
    enum class DisplayState { JoinClub, CreateClub };

    void OnEnable() override;
    void OnDisable() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void SetDisplayState(DisplayState);
    void OnClanListUpdate(const std::shared_ptr<GameServer::SearchClanStateData>&);
    void OnInboxUpdate(const std::shared_ptr<GameServer::InboxStateData>&);
    void PopulateClubsList();
    void OnDoSearch(const std::string& clubName, const GameServer::SearchClanStateData::SearchParam&);
    Routine RecoverScrollPosition();
    Routine GiveUpInTime();

    ClubDisplay::StateData m_joinClubDisplayData;
    ClubDisplay::StateData m_createClubDisplayData;
    Ref<ClubCreateClubWidget> m_createClubWidget;
    Ref<DynamicScrollView> m_dynamicClubsList;
    Ref<PipWidget> m_newInboxMessagesPip;
    Ref<SceneObject> m_loadingPanel;
    Ref<SceneObject> m_noClubsFoundPanel;

    std::vector<std::shared_ptr<GameServer::ClubStateData>> m_clanList;
    // The search has had its time, so an empty list is its result.
    bool m_hasGivenUp = false;

    BOOST_DESCRIBE_CLASS(ClubSearchScreenWidget, (GameMenuWidget),
                         (OnSelectJoinClub, OnSelectCreateClub, OnAdvanceSearchButton, OnInboxButton), (),
                         (m_joinClubDisplayData, m_createClubDisplayData, m_createClubWidget, m_dynamicClubsList,
                          m_newInboxMessagesPip, m_loadingPanel, m_noClubsFoundPanel))
};

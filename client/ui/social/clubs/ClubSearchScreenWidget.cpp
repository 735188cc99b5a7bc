/*
 * Shows the clubs that a search has found, or the form for founding one. Opening the page or
 * confirming the search popup asks the cache for clubs and starts a timer. The answer arrives
 * through a cache listener, which sorts the clubs into m_clanList and redraws. While that list is
 * empty, m_hasGivenUp decides between the loading panel and the panel for no results, and the
 * timer sets it.
 */
#include "client/ui/social/clubs/ClubSearchScreenWidget.h"

#include "client/backend_kit/Plugin.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/social/clubs/ClubCreateClubWidget.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/clubs/ClubSearchPopupScreen.h"
#include "client/ui/social/inbox/InboxPopupScreen.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(ClubSearchScreenWidget);

std::vector<std::shared_ptr<ClubStateData>> ClubSearchScreenWidget::InOrder(const SearchClanStateData& found)
{
    std::vector<std::shared_ptr<ClubStateData>> clubs;
    for (const auto& [id, club] : found)
        clubs.push_back(std::make_shared<ClubStateData>(club));
    std::ranges::stable_sort(clubs, [](const auto& a, const auto& b) {
        // The medals are swapped between the two sides, so rank rises while medals fall. At equal
        // rank, 80 medals come before 50, as (1, 80) < (1, 50) is false and its reverse true. Full
        // ties keep the order of the container.
        return std::pair(a->SearchRank, b->Attributes.Medals) < std::pair(b->SearchRank, a->Attributes.Medals);
    });
    return clubs;
}

void ClubSearchScreenWidget::OnEnable()
{
    QSDKLocalCache::Listen<SearchClanStateData>({this, &ClubSearchScreenWidget::OnClanListUpdate});
    QSDKLocalCache::Listen<InboxStateData>({this, &ClubSearchScreenWidget::OnInboxUpdate});
}

void ClubSearchScreenWidget::OnDisable()
{
    // Must name the same object and methods as OnEnable for the listeners to match.
    QSDKLocalCache::Release<SearchClanStateData>({this, &ClubSearchScreenWidget::OnClanListUpdate});
    QSDKLocalCache::Release<InboxStateData>({this, &ClubSearchScreenWidget::OnInboxUpdate});
}

void ClubSearchScreenWidget::OnOpen()
{
    // ClubsScreen switches this widget off while the player is in a club, and then no search
    // should start.
    if (!IsActiveAndEnabled())
        return;
    // Ends the timer of an earlier search, which could otherwise declare this one failed too soon.
    StopAllRoutines();
    m_hasGivenUp = false;
    // Comes before the update, so that the request is for the plain list and not for the last
    // advanced search.
    SearchClanStateData::CancelAdvancedSearch();
    QSDKLocalCache::UpdateData<SearchClanStateData>(true);
    SetDisplayState(DisplayState::JoinClub);
    PopulateClubsList();
    StartRoutine(GiveUpInTime());
}

void ClubSearchScreenWidget::OnRefresh()
{
    // A list that already has clubs is left alone, so coming back from a dialog does not fetch it
    // again.
    if (IsActiveAndEnabled() && m_clanList.empty())
        QSDKLocalCache::UpdateData<SearchClanStateData>(true);
}

void ClubSearchScreenWidget::OnClose()
{
    m_dynamicClubsList->PreservePosition();
}

void ClubSearchScreenWidget::SetDisplayState(DisplayState state)
{
    // Read before the containers switch. Choosing the form while it already shows must not reset
    // what the player has typed.
    const bool wasCreating = m_createClubDisplayData.displayContainer->IsActiveSelf();
    m_joinClubDisplayData.Show(state == DisplayState::JoinClub);
    m_createClubDisplayData.Show(state == DisplayState::CreateClub);
    if (state == DisplayState::CreateClub && !wasCreating)
        m_createClubWidget->Show(nullptr, {});
}

void ClubSearchScreenWidget::OnClanListUpdate(const std::shared_ptr<SearchClanStateData>& found)
{
    // Missing data counts as no clubs. The list is stored even while the widget is inactive; just
    // the redraw is skipped.
    m_clanList = InOrder(found ? *found : SearchClanStateData());
    PopulateClubsList();
}

void ClubSearchScreenWidget::OnInboxUpdate(const std::shared_ptr<InboxStateData>& inbox)
{
    ClubDisplay::ShowInboxCount(*m_newInboxMessagesPip, inbox);
}

void ClubSearchScreenWidget::PopulateClubsList()
{
    if (!IsActiveAndEnabled())
        return;
    // One of the three shows at a time: the list if there are clubs, the loading panel if there
    // are none yet, the last panel once the time is up.
    m_dynamicClubsList->Owner()->SetActive(!m_clanList.empty());
    m_loadingPanel->SetActive(m_clanList.empty() && !m_hasGivenUp);
    m_noClubsFoundPanel->SetActive(m_clanList.empty() && m_hasGivenUp);
    if (m_clanList.empty())
        return m_dynamicClubsList->ClearAllChildren();
    m_dynamicClubsList->Populate(m_clanList, [](int, const std::shared_ptr<ClubStateData>& club, Ref<SceneObject> row) {
        row->GetComponent<ClubEntry>()->SetData(club, club->isOwner(Plugin::GetTeamId()));
    });
    StartRoutine(RecoverScrollPosition());
}

Routine ClubSearchScreenWidget::RecoverScrollPosition()
{
    // Waits a tenth of a second after the rows are filled before it restores the position that
    // OnClose kept.
    co_await Seconds{0.1f};
    m_dynamicClubsList->RecoverPosition();
}

void ClubSearchScreenWidget::OnAdvanceSearchButton()
{
    ClubSearchPopupScreen::Show({this, &ClubSearchScreenWidget::OnDoSearch});
}

void ClubSearchScreenWidget::OnDoSearch(const std::string& clubName, const SearchClanStateData::SearchParam& filters)
{
    StopAllRoutines();
    m_hasGivenUp = false;
    SetDisplayState(DisplayState::JoinClub);
    // The criteria have to be in place before UpdateData asks for the result.
    SearchClanStateData::PerformAdvancedSearch(clubName, filters.MinLeague, filters.IncludeFullClubs,
                                               filters.IncludeInviteOnly, filters.IncludeDontQualify, filters.Location);
    Analytics::ClanAdvanceSearch(clubName);
    QSDKLocalCache::UpdateData<SearchClanStateData>(true);
    PopulateClubsList();
    StartRoutine(GiveUpInTime());
}

Routine ClubSearchScreenWidget::GiveUpInTime()
{
    const float seconds = gamestate()->Game().ClubsScreenTimeToSearchUntilFailure();
    co_await Seconds{seconds};
    // Set even if clubs have come, so a later empty answer shows as no result at once instead of
    // as loading.
    m_hasGivenUp = true;
    if (m_clanList.empty())
        PopulateClubsList();
}

void ClubSearchScreenWidget::OnInboxButton()
{
    InboxPopupScreen::Show();
}

#include "client/ui/progression/leagues/LeaderboardWidgets.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/LoadingAnimation.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/progression/leagues/LeaderboardEntries.h"
#include "engine/core/RegisterClass.h"

using GameServer::ClanLeaderboardStateData;
using GameServer::GameModeLeaderboardStateData;
using GameServer::TeamLeaderboardStateData;
using GlobalTeam = GameServer::GlobalTeamLeaderboardEntry;

REGISTER_CLASS(WeeklyLeaderboardResultsWidget);
REGISTER_CLASS(GameModeLeaderboardResultsWidget);
REGISTER_CLASS(GlobalTeamLeaderboardResultsWidget);

namespace {

// The backend needs a moment to close a week.
constexpr float kSecondsBetweenPeriods = 15;

template<class Standings>
Routine CheckForTournamentResults()
{
    co_await Seconds{kSecondsBetweenPeriods};
    QSDKLocalCache::ForceUpdate<Standings>(true);
}

} // namespace

void LeagueStandingsWidget::Populate()
{
    m_shouldScrollToUser = true;
    ShowStandings();
}

void LeagueStandingsWidget::ShowStandings()
{
    Analytics::RecordUIView("WeeklyLeaderboard");
    const League& league = GetLeague();
    const League::Board board = league.Current();
    const bool isListed = board && (ListsFinishedPeriod() || League::TimeLeft(*board) >= TimeSpan());
    m_unavailableWarning->SetActive(!league.IsEnabled());
    m_noscoreWarning->SetActive(league.IsEnabled() && !isListed);
    m_banner->SetActive(isListed);
    m_shouldScrollToUser |= !isListed || m_list->dynamicScroll->IsGliding();
    if (!isListed)
        return m_list->Clear();

    const LeagueVisualTuning::Data& visual = league.Visual(board->MyTeam->division);
    m_leagueNameText->SetText(visual.DisplayName());
    m_leagueIcon->SetSpriteName(visual.spriteAsset);
    league.SetLastViewed(board);
    UpdateList(*board);
}

void LeagueStandingsWidget::UpdateList(const GameServer::TeamLeaderboardData& board)
{
    m_standings = LeagueStandings::Of(board, GetLeague().Count(), Plugin::GetTeamId());
    const auto fill = [this](int index, Ref<SceneObject> row) {
        row->GetComponent<WeeklyLeaderboardEntry>()->SetData(m_standings.sortedTeams.at(index),
                                                             index == m_standings.userLeagueIndex);
    };
    // Standings come again and again, and must not throw the reader back to the top.
    m_list->dynamicScroll->PreservePosition();
    m_list->Populate(m_standings.rows, {this, fill});
    if (std::exchange(m_shouldScrollToUser, false))
        m_list->dynamicScroll->ScrollToIndex(m_standings.userLeagueIndex.value_or(0));
    else
        m_list->dynamicScroll->RecoverPosition();
}

void LeagueStandingsWidget::OnUpdate()
{
    const League::Board board = GetLeague().Current();
    if (!board || MenuManager::GetTopMenu() != Owner()->GetComponentInParents<Menu>())
        return;
    const TimeSpan left = League::TimeLeft(*board);
    if (left < TimeSpan())
        return OnPeriodOver();
    ShowRunning(true);
    m_leaderboardTimerText->SetTime(left);
}

void LeagueStandingsWidget::ShowRunning(bool isRunning)
{
    m_noscoreWarning->SetActive(!isRunning);
    m_leaderboardStatusObj->SetActive(isRunning);
}

void WeeklyLeaderboardResultsWidget::OnEnable()
{
    QSDKLocalCache::Listen<TeamLeaderboardStateData>({this, &WeeklyLeaderboardResultsWidget::OnLeaderboardUpdate});
}

void WeeklyLeaderboardResultsWidget::OnRefresh()
{
    QSDKLocalCache::UpdateData<TeamLeaderboardStateData>(true);
}

void WeeklyLeaderboardResultsWidget::OnDisable()
{
    QSDKLocalCache::Release<TeamLeaderboardStateData>({this, &WeeklyLeaderboardResultsWidget::OnLeaderboardUpdate});
}

// The usual polling would keep the player waiting for two minutes.
void WeeklyLeaderboardResultsWidget::OnPeriodOver()
{
    ShowRunning(false);
    if (!m_resultsCheck.IsRunning())
        m_resultsCheck = StartRoutine(CheckForTournamentResults<TeamLeaderboardStateData>());
}

void GameModeLeaderboardResultsWidget::OnEnable()
{
    QSDKLocalCache::Listen<GameModeLeaderboardStateData>(
        {this, &GameModeLeaderboardResultsWidget::OnLeaderboardUpdate});
}

void GameModeLeaderboardResultsWidget::OnRefresh()
{
    QSDKLocalCache::UpdateData<GameModeLeaderboardStateData>(true);
}

void GameModeLeaderboardResultsWidget::OnDisable()
{
    QSDKLocalCache::Release<GameModeLeaderboardStateData>(
        {this, &GameModeLeaderboardResultsWidget::OnLeaderboardUpdate});
}

void GameModeLeaderboardResultsWidget::OnPeriodOver()
{
    HubScreen::Show();
}

void GlobalTeamLeaderboardResultsWidget::OnEnable()
{
    QSDKLocalCache::Listen<ClanLeaderboardStateData>(
        {this, &GlobalTeamLeaderboardResultsWidget::OnClanLeaderboardUpdate});
}

void GlobalTeamLeaderboardResultsWidget::OnRefresh()
{
    QSDKLocalCache::UpdateData<ClanLeaderboardStateData>(true);
}

void GlobalTeamLeaderboardResultsWidget::OnDisable()
{
    QSDKLocalCache::Release<ClanLeaderboardStateData>(
        {this, &GlobalTeamLeaderboardResultsWidget::OnClanLeaderboardUpdate});
}

void GlobalTeamLeaderboardResultsWidget::Populate()
{
    Analytics::RecordUIView("GlobalLeaderboard");
    m_shouldScrollToUser = true;
    ShowWarning(nullptr);
    ShowLoading(true);
    QSDKLocalCache::ForceUpdate<ClanLeaderboardStateData>(true);
}

void GlobalTeamLeaderboardResultsWidget::OnClanLeaderboardUpdate(const std::shared_ptr<ClanLeaderboardStateData>& data)
{
    m_leaderboardData = data;
    m_refreshingLeaderboard = false;
    if (!data || data->GlobalTeamLeaderboard.empty())
        return ShowWarning(GameServer::ClubStateData::IsCurrentPlayerInClub() ? m_unavailableWarning
                                                                              : m_notInClubWarning);
    if (std::ranges::none_of(data->GlobalTeamLeaderboard,
                             [](const GlobalTeam& team) { return team.club_metadata.has_value(); }))
        return ShowWarning(m_unavailableWarning);
    ShowLoading(false);
    ShowWarning(nullptr);
    UpdateList();
}

void GlobalTeamLeaderboardResultsWidget::UpdateList()
{
    std::vector<GlobalTeam> teams = m_leaderboardData->GlobalTeamLeaderboard;
    std::ranges::stable_sort(teams, {}, &GlobalTeam::rank);
    const std::string teamId = Plugin::GetTeamId();
    const auto own = std::ranges::find(teams, teamId, &GlobalTeam::id);
    const int ownIndex = own == teams.end() ? 0 : static_cast<int>(own - teams.begin());

    // Standings come again and again, and must not throw the reader back to the top.
    m_dynamicScroll->PreservePosition();
    m_dynamicScroll->Populate(std::move(teams), [teamId](int index, const GlobalTeam& team, Ref<SceneObject> row) {
        row->GetComponent<GlobalTeamLeaderboardEntry>()->SetData(team, team.id == teamId, index);
    });
    m_dynamicScroll->RecoverPosition();
    if (std::exchange(m_shouldScrollToUser, false) && IsActiveAndEnabled())
        StartRoutine(ScrollToUser(ownIndex));
}

// After the backend's answer, which follows the kit's own and would end the glide.
Routine GlobalTeamLeaderboardResultsWidget::ScrollToUser(int index)
{
    m_dynamicScroll->SnapToIndex(0);
    co_await Seconds{0.5f};
    m_dynamicScroll->ScrollToIndex(index);
}

void GlobalTeamLeaderboardResultsWidget::ShowLoading(bool isLoading)
{
    m_dynamicScroll->Owner()->SetActive(!isLoading);
    m_loadingAnimation->Enable(isLoading);
    m_loadingAnimation->SetMessage(Localization::Get("NIMBUS_DOWNLOADING_LEADERBOARD_DATA_MESSAGE"));
}

void GlobalTeamLeaderboardResultsWidget::ShowWarning(Ref<SceneObject> warning)
{
    for (const Ref<SceneObject>& each : {m_unavailableWarning, m_notInClubWarning})
        each->SetActive(each == warning);
}

void GlobalTeamLeaderboardResultsWidget::OnUpdate()
{
    m_timer->SetActive(m_leaderboardData != nullptr);
    if (!m_leaderboardData)
        return;
    const TimeSpan left = gamestate()->Clubs().GetClubLeaderboardTimeRemaining(m_leaderboardData->EndTime);
    m_leaderboardTimerText->SetTime(left);
    if (left > TimeSpan() || std::exchange(m_refreshingLeaderboard, true))
        return;
    ShowLoading(true);
    // Each request brings the old week twice, and a check for each would double the requests.
    if (!m_resultsCheck.IsRunning())
        m_resultsCheck = StartRoutine(CheckForTournamentResults<ClanLeaderboardStateData>());
}

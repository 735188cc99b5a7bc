#include "client/ui/social/clubs/ClubLeaderboardWidgets.h"

#include "client/common/Localization.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/LoadingAnimation.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/clubs/ClubLeagueScreens.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(ClubLeaderboardResultsWidget);
REGISTER_CLASS(ClubLeaderboardSnapshotWidget);
REGISTER_CLASS(ClubLeaderboardSwitch);

namespace {

// The backend needs a moment to close a week.
constexpr float kSecondsBetweenPeriods = 15;

template<class Value>
std::optional<int> IndexOf(const std::vector<ClanLeaderboardEntry>& entries, Value ClanLeaderboardEntry::* field,
                           const Value& value)
{
    const auto found = std::ranges::find(entries, value, field);
    return found == entries.end() ? std::nullopt : std::optional(static_cast<int>(found - entries.begin()));
}

} // namespace

ClubStandings ClubStandings::Of(const ClanLeaderboardStateData& data, const ClubStateData& ownClub, int leagueCount,
                                bool isTopTier)
{
    auto clubs = isTopTier ? data.CapstoneLeaderboard : data.Leaderboard;
    std::erase_if(clubs, [](const ClanLeaderboardEntry& entry) { return !entry.club_metadata; });
    std::ranges::stable_sort(clubs, {}, &ClanLeaderboardEntry::rank);
    const std::optional<int> own = IndexOf(clubs, &ClanLeaderboardEntry::user_id, ownClub.ClanId);
    const int top = leagueCount - 1;
    const int league = isTopTier ? top : static_cast<int>(own ? clubs[*own].division : ownClub.Attributes.Division);

    DividedRows rows{.entries = static_cast<int>(clubs.size())};
    if (isTopTier || league >= 1)
        rows.demotionRow = IndexOf(clubs, &ClanLeaderboardEntry::rank, data.BucketDemote);
    const std::optional<int> lastUp = IndexOf(clubs, &ClanLeaderboardEntry::rank, data.BucketPromote);
    if ((isTopTier || league < top) && lastUp && lastUp != rows.demotionRow)
        rows.promotionRow = *lastUp + 1;
    // The backend counts in the lines of the player's own league, and there the top league has no upper one.
    if (isTopTier && ownClub.Attributes.Division == top && rows.demotionRow && rows.promotionRow)
        ++*rows.demotionRow;
    // In one row they would push a club out of the list and show another twice.
    if (rows.demotionRow && rows.demotionRow == rows.promotionRow)
        ++*rows.demotionRow;
    return {std::move(clubs), own, league, rows};
}

void ClubStandingsWidget::OnEnable()
{
    ShowLeague(ClubStateData::GetCurrentDivision());
    QSDKLocalCache::Listen<ClanLeaderboardStateData>({this, &ClubStandingsWidget::OnLeaderboardData});
}

void ClubStandingsWidget::OnDisable()
{
    QSDKLocalCache::Release<ClanLeaderboardStateData>({this, &ClubStandingsWidget::OnLeaderboardData});
}

void ClubStandingsWidget::OnUpdate()
{
    if (m_leaderboardData)
        m_leaderboardTimerText->SetTime(TimeLeft());
}

TimeSpan ClubStandingsWidget::TimeLeft() const
{
    return gamestate()->Clubs().GetClubLeaderboardTimeRemaining(m_leaderboardData->EndTime);
}

void ClubStandingsWidget::OnLeaderboardData(const std::shared_ptr<ClanLeaderboardStateData>& data)
{
    m_leaderboardData = data;
    m_refreshingLeaderboard = false;
    if (!ClubStateData::Instance || !IsActiveAndEnabled())
        return;
    if (!data)
        return ShowLoading();

    m_standings = ClubStandings::Of(*data, *ClubStateData::Instance, gamestate()->Clubs().GetLeagueCount(), isTopTier);
    m_loadingAnimation->Enable(false);
    m_unavailableWarning->SetActive(m_standings.sortedClans.empty());
    if (m_standings.sortedClans.empty())
        return m_list->Clear();
    ShowLeague(m_standings.league);
    OnStandings();
}

void ClubStandingsWidget::ShowLoading()
{
    m_list->Clear();
    m_unavailableWarning->SetActive(false);
    m_loadingAnimation->Enable(true);
    m_loadingAnimation->SetMessage(Localization::Get("NIMBUS_DOWNLOADING_LEADERBOARD_DATA_MESSAGE"));
}

void ClubStandingsWidget::ShowLeague(int index)
{
    m_leagueNameText->SetText(ClubDisplay::League(index).DisplayName());
    m_leagueIcon->SetSpriteName(ClubDisplay::League(index).spriteAsset);
}

void ClubStandingsWidget::ShowList(int pennantDivision)
{
    const auto fill = [this, pennantDivision](int index, Ref<SceneObject> row) {
        const Ref<ClubLeaderboardEntry> entry = row->GetComponent<ClubLeaderboardEntry>();
        entry->SetData(m_standings.sortedClans.at(index).club_metadata, index == m_standings.userClubIndex, index,
                       index < m_standings.rows.promotionRow.value_or(0), pennantDivision);
        OnEntryShown(index, entry);
    };
    // Standings come again and again, and must not throw the reader back to the top.
    m_list->dynamicScroll->PreservePosition();
    m_list->Populate(m_standings.rows, {this, fill},
                     {this, [this](int index, Ref<SceneObject>) { OnEntryHidden(index); }});
    m_list->dynamicScroll->RecoverPosition();
}

void ClubLeaderboardResultsWidget::Populate()
{
    Analytics::RecordUIView("ClubLeaderboard");
    m_shouldScrollToUser = true;
    QSDKLocalCache::ForceUpdate<ClanLeaderboardStateData>(true);
}

void ClubLeaderboardResultsWidget::OnRefresh()
{
    if (IsActiveAndEnabled())
        QSDKLocalCache::UpdateData<ClanLeaderboardStateData>(true);
}

void ClubLeaderboardResultsWidget::OnUpdate()
{
    ClubStandingsWidget::OnUpdate();
    if (m_leaderboardData && !isTopTier && TimeLeft() == TimeSpan() && !std::exchange(m_refreshingLeaderboard, true))
        StartRoutine(AwaitNextPeriod());
}

Routine ClubLeaderboardResultsWidget::AwaitNextPeriod()
{
    ShowLoading();
    co_await Seconds{kSecondsBetweenPeriods};
    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
    QSDKLocalCache::ForceUpdate<ClanLeaderboardStateData>(true);
}

void ClubLeaderboardResultsWidget::OnStandings()
{
    ShowList(isTopTier ? m_standings.league : static_cast<int>(gamestate()->Clubs().GetLastViewedLeague()));
    if (std::exchange(m_shouldScrollToUser, false))
        AttemptScrollToUser();
    if (!isTopTier)
        StartRoutine(MarkAsViewed());
}

Routine ClubLeaderboardResultsWidget::MarkAsViewed()
{
    // A page that was left on this tab enables it for a moment as it opens, and then nobody has seen anything.
    co_await NextFrame{};
    // To mark the standings of a finished week as viewed would hide that week's result.
    if (!m_leaderboardData || !m_standings.userClubIndex || TimeLeft() == TimeSpan())
        co_return;
    const bool isNewPeriod = gamestate()->Clubs().GetLastViewedLeaderboardTime() < m_leaderboardData->StartTime;
    const int previous = static_cast<int>(gamestate()->Clubs().GetLastViewedLeague());
    gamestate()->ExecuteCommand(
        CommandApi::Club::UpdateClubLeaderboardLastViewed{.current_league = m_standings.league});
    if (isNewPeriod)
        ShowLeagueChange(m_standings.league - previous);
}

void ClubLeaderboardResultsWidget::ShowLeagueChange(int change) const
{
    const ClanLeaderboardEntry own = m_standings.sortedClans[*m_standings.userClubIndex];
    if (change > 0)
        Analytics::ClanLeaguePromoted(own.user_id);
    else if (change < 0)
        Analytics::ClanLeagueDemoted(own.user_id);
    ClubLeagueChangeScreen::Show(change, m_standings.league, own.club_metadata);
}

void ClubLeaderboardResultsWidget::AttemptScrollToUser()
{
    if (IsActiveAndEnabled())
        StartRoutine(ScrollToUser());
}

Routine ClubLeaderboardResultsWidget::ScrollToUser()
{
    co_await NextFrame{};
    if (!m_standings.userClubIndex)
        co_return;
    m_list->dynamicScroll->SnapToIndex(0);
    co_await Seconds{1};
    m_list->dynamicScroll->ScrollToIndex(m_standings.userClubIndex.value_or(0));
}

void ClubLeaderboardSnapshotWidget::Populate()
{
    Analytics::RecordUIView("ClubLeaderboardSnapshot");
    m_isLoaded = false;
    QSDKLocalCache::UpdateData<ClanLeaderboardStateData>(false);
}

void ClubLeaderboardSnapshotWidget::OnStandings()
{
    m_userClubLeaderboardEntry = nullptr;
    ShowList(ClubStateData::GetCurrentDivision());
    m_isLoaded = true;
}

void ClubLeaderboardSnapshotWidget::OnEntryShown(int index, Ref<ClubLeaderboardEntry> entry)
{
    if (index == m_standings.userClubIndex)
        m_userClubLeaderboardEntry = entry;
}

void ClubLeaderboardSnapshotWidget::OnEntryHidden(int index)
{
    if (index == m_standings.userClubIndex)
        m_userClubLeaderboardEntry = nullptr;
}

void ClubLeaderboardSnapshotWidget::SnapToUser()
{
    if (m_standings.userClubIndex)
        m_list->dynamicScroll->SnapToIndex(m_standings.rows.RowOf(*m_standings.userClubIndex));
}

void ClubLeaderboardSwitch::OnWake()
{
    QSDKLocalCache::Listen<ClubStateData>({this, &ClubLeaderboardSwitch::OnClubStateData});
    QSDKLocalCache::UpdateData<ClubStateData>(true);
}

void ClubLeaderboardSwitch::OnDestroy()
{
    QSDKLocalCache::Release<ClubStateData>({this, &ClubLeaderboardSwitch::OnClubStateData});
}

void ClubLeaderboardSwitch::OnClubStateData(const std::shared_ptr<ClubStateData>&)
{
    const bool fits = displayMode == DisplayMode::SHOW_WHEN_SYSTEM_ENABLED ||
                      ClubStateData::IsCurrentPlayerInClub() == (displayMode == DisplayMode::SHOW_WHEN_IN_CLUB);
    Owner()->SetActive(ClanLeaderboardStateData::Enabled && fits);
}

#include "client/ui/modes/season/SeasonLeaderboardResultsWidget.h"

#include "client/common/Localization.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/framework/LoadingAnimation.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/RoutineTaskManager.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/season/SeasonTournamentRows.h"
#include "client/ui/social/profile/TextureCachingSystem.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/base/Lists.h"
#include "engine/controls/PageSnap.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/LayoutElement.h"

REGISTER_CLASS(SeasonLeaderboardResultsWidget);
REGISTER_CLASS(LeaderboardEntryHighlight);

using namespace GameServer;

void SeasonLeaderboardResultsWidget::MarkFields(Marks<SeasonLeaderboardResultsWidget>& marks)
{
    marks[&SeasonLeaderboardResultsWidget::m_itemPanel].EmptyByDefault();
    marks[&SeasonLeaderboardResultsWidget::m_dynamicScroll].EmptyByDefault();
    marks[&SeasonLeaderboardResultsWidget::m_scrollSnap].EmptyByDefault();
    marks[&SeasonLeaderboardResultsWidget::m_promotionEntry].EmptyByDefault();
    marks[&SeasonLeaderboardResultsWidget::m_demotionEntry].EmptyByDefault();
    marks[&SeasonLeaderboardResultsWidget::m_loadingAnimation].EmptyByDefault();
}

Routine SeasonLeaderboardResultsWidget::PopulateRoutine(Leaderboard leaderboard, std::string tournamentTuningKey)
{
    m_loadingAnimation->Enable(true);
    m_loadingAnimation->SetMessage(Localization::Get("NIMBUS_DOWNLOADING_LEADERBOARD_DATA_MESSAGE"));
    RoutineTaskManager::GetTournamentTeams(gamestate()->SeasonTournament().Season(), leaderboard.id, leaderboard);
    while (RoutineTaskManager::HasPendingTournamentTeamRequest(leaderboard.id))
        co_await NextFrame{};
    m_loadingAnimation->Enable(false);
    Populate(std::move(leaderboard), tournamentTuningKey);
}

void SeasonLeaderboardResultsWidget::Populate(Leaderboard leaderboard, const std::string& tournamentTuningKey)
{
    m_leaderboard = std::move(leaderboard);
    m_tournamentKey = tournamentTuningKey;
    PlanLines();
    if (m_itemPanel) {
        FillPanel();
    } else {
        m_dynamicScroll->OnFill = {this, &SeasonLeaderboardResultsWidget::DynamicLoad};
        m_dynamicScroll->UnFill = {this, &SeasonLeaderboardResultsWidget::DynamicUnload};
        m_dynamicScroll->InitData(static_cast<int>(m_lines.size()));
    }
    AttemptScrollToUser();
    m_canScrollToUser = true;
}

void SeasonLeaderboardResultsWidget::PlanLines()
{
    const int count = static_cast<int>(m_leaderboard.entries.size());
    m_lines.clear();
    for (int index = 0; index < count; ++index)
        m_lines.push_back({.entryIndex = index});
    if (!m_promotionEntry)
        return;

    const SeasonTournamentFunctions rules = gamestate()->SeasonTournament();
    const auto [promotion, demotion] = rules.Season().GetLeagueChangeThreshold(m_tournamentKey);
    const int round = rules.GetRoundIndexFromLeaderboarId(m_leaderboard.id);
    const bool leadsOn = rules.GetRoundFormat(round) != SeasonTournamentFunctions::RoundFormat::Final;
    for (const auto& [marker, rank] : {std::pair(m_promotionEntry, promotion), std::pair(m_demotionEntry, demotion)}) {
        // Out of the list, where it would count among the rows.
        marker->Owner()->SetActive(false);
        marker->Owner()->SetParent(Owner(), Placement::KeepLocal);
        if (const int position = PositionOf(rank); leadsOn && position >= 1 && position < count)
            InsertAt(m_lines, position, {.marker = marker});
    }
}

// Counting from 1, and 0 for a rank that the window does not show.
int SeasonLeaderboardResultsWidget::PositionOf(int rank) const
{
    for (int index = 0; index < std::ssize(m_leaderboard.entries); ++index)
        if (m_leaderboard.entries[index].entryData.rank == rank)
            return index + 1;
    return 0;
}

void SeasonLeaderboardResultsWidget::FillPanel()
{
    m_itemPanel->PopulateCount(static_cast<int>(m_leaderboard.entries.size()), [&](int index, Ref<SceneObject> row) {
        SetData(index, row->GetComponent<SeasonTournamentLeaderboardEntry>());
    });
    for (int index = 0; index < std::ssize(m_lines); ++index) {
        const Ref<RectTransform> marker = m_lines[index].marker;
        if (!marker)
            continue;
        marker->Owner()->SetParent(m_itemPanel->ItemsParent(), Placement::KeepLocal);
        // The model of the rows is the first child.
        marker->Owner()->SetSiblingIndex(index + 1);
        marker->Owner()->SetActive(true);
    }
}

void SeasonLeaderboardResultsWidget::DynamicLoad(int index, Ref<SceneObject> row)
{
    const Line& line = At(m_lines, index);
    row->Child(0)->SetActive(!line.marker);
    if (!line.marker)
        return SetData(line.entryIndex, row->GetComponent<SeasonTournamentLeaderboardEntry>());
    line.marker->Owner()->SetParent(row->Parent(), Placement::KeepLocal);
    line.marker->SetValues(row->GetRectTransform()->GetValues());
    line.marker->Owner()->SetActive(true);
}

void SeasonLeaderboardResultsWidget::DynamicUnload(int index, Ref<SceneObject>)
{
    const Line& line = At(m_lines, index);
    if (line.marker || line.entryIndex == m_leaderboard.userIndex)
        return;
    const auto& team = m_leaderboard.entries[line.entryIndex].entryData.team_metadata;
    if (team && !team->Social_facebook.empty())
        TextureCachingSystem::Deprioritize(team->Social_facebook, true);
}

void SeasonLeaderboardResultsWidget::SetData(int entryIndex, Ref<SeasonTournamentLeaderboardEntry> row)
{
    const auto tournaments = gamestate()->SeasonTournament().Season();
    auto& entry = At(m_leaderboard.entries, entryIndex);
    const bool isUser = entryIndex == m_leaderboard.userIndex;
    row->Owner()->GetComponent<LeaderboardEntryHighlight>()->Present(isUser);

    std::string teamId;
    std::string facebookId;
    const auto team = isUser ? nullptr : tournaments.GetLeaderboardTeamInfoEntry(entry.teamInfoIndex, m_leaderboard.id);
    if (team && team->playerInfo) {
        const auto& info = *team->playerInfo;
        teamId = team->id;
        facebookId = info.FacebookId;
        entry.entryData.team_metadata = {.Name = info.Name,
                                         .Social_facebook = info.FacebookId,
                                         .ProfilePicture = info.ProfilePicture,
                                         .ProfilePortrait = info.ProfilePortrait,
                                         .HasSeasonPass = info.SeasonPassPurchased,
                                         .club_metadata = ClubMetaData{info.ClanId, info.ClanName, info.ClanEmblem}};
    }

    const std::string crateId = tournaments.GetRewardForRank(m_tournamentKey, static_cast<int>(entry.entryData.rank));
    row->SetData(entry, isUser, Tournaments::VisualOfCrate(crateId), facebookId);
    row->onRewardClicked = {this, [this, crateId] { InspectCardPack(crateId); }};
    row->onEntryClicked = [teamId, isUser] { UserStatsScreen::ShowForRow(isUser, teamId); };
}

Ref<SeasonTournamentLeaderboardEntry> SeasonLeaderboardResultsWidget::GetLeaderboardEntry(int index) const
{
    return m_itemPanel->GetSpawnedItemAtIndex(index)->GetComponent<SeasonTournamentLeaderboardEntry>();
}

void SeasonLeaderboardResultsWidget::AttemptScrollToUser()
{
    if (!m_canScrollToUser || !(m_scrollSnap || m_dynamicScroll) || !Owner()->IsActiveInHierarchy())
        return;
    m_scrolling.Stop();
    m_scrolling = StartRoutine(ScrollToUser());
}

Routine SeasonLeaderboardResultsWidget::ScrollToUser()
{
    const int place = std::max(0, m_leaderboard.userIndex);
    co_await NextFrame{};
    if (m_scrollSnap) {
        m_scrollSnap->ChangePage(0, PageMove::Snap);
        co_await Seconds{1};
        co_return m_scrollSnap->ChangePage(place);
    }
    m_dynamicScroll->SnapToIndex(0);
    co_await Seconds{1};
    m_dynamicScroll->ScrollToIndex(place);
}

void SeasonLeaderboardResultsWidget::InspectCardPack(const std::string& packId)
{
    if (packId.empty())
        return;
    m_canScrollToUser = false;
    CardPackDetailsPopupScreen::Show(packId);
}

void LeaderboardEntryHighlight::Present(bool isHighlighted)
{
    const Ref<LayoutElement> layoutElement = Owner()->GetComponent<LayoutElement>();
    if (!m_dimensions)
        m_dimensions = layoutElement->PreferredSize();
    Tweens::KillAll(layoutElement);
    layoutElement->SetPreferredSize({m_dimensions->x, Owner()->Child(0)->GetRectTransform()->Size().y});
    if (isHighlighted)
        Tweens::PreferredSize(layoutElement, Axes::Y(m_dimensions->y), 0.2f).With(Ease::OutBack);
}

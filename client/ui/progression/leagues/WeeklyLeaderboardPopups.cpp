#include "client/ui/progression/leagues/WeeklyLeaderboardPopups.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/progression/leagues/LeaderboardEntries.h"
#include "client/ui/progression/leagues/League.h"
#include "client/ui/progression/leagues/WeeklyLeagueScreens.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "client/ui/store/BankButton.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

#include <set>

using namespace GameServer;

REGISTER_CLASS(WeeklyLeaderboardUpdatePopupScreen);
REGISTER_CLASS(GameModeLeaderboardUpdatePopupScreen);
REGISTER_CLASS(WeeklyLeaderboardResultsPopupScreen);
REGISTER_CLASS(GameModeLeaderboardResultsPopupScreen);

namespace {

// None before the first look at this period.
std::optional<TeamLeaderboardEntry> LastViewedStanding(const League& league)
{
    const League::Board seen = league.LastViewed();
    return seen && seen->eventId == league.Current()->eventId ? seen->MyTeam : std::nullopt;
}

// The one of the last look is small and pale, or the player would seem to be in the league twice.
void ShowStanding(WeeklyLeaderboardEntry& row, const TeamLeaderboardEntry& standing, bool isCurrent)
{
    const float scale = isCurrent ? 1 : 0.88f;
    row.SetData(standing, true);
    row.GetTransform()->SetLocalScale({scale, scale, 1});
    row.GetComponent<CanvasGroup>()->SetAlpha(isCurrent ? 1 : 0.5f);
}

// Among the six other children of the results.
int PlaceOfUser(int64_t rank, const TeamLeaderboardData& board)
{
    if (rank <= 1)
        return 0;
    if (rank <= board.BucketPromote)
        return 1;
    if (rank > board.BucketDemote)
        return rank == board.BucketDemote + 1 ? 5 : 6;
    return rank == board.BucketPromote + 1 ? 3 : 4;
}

} // namespace

bool LeagueUpdatePopup::ShouldShow(const League& league)
{
    const League::Board board = league.Current();
    if (!board || League::TimeLeft(*board) < TimeSpan())
        return false;
    const auto before = LastViewedStanding(league);
    return !before || before->rank != board->MyTeam->rank || before->score != board->MyTeam->score;
}

void LeagueUpdatePopup::SetupScreen(const League& league)
{
    m_league = &league;
    const League::Board board = league.Current();
    const TeamLeaderboardEntry& now = *board->MyTeam;
    m_leagueIcon->SetSpriteName(league.Visual(now.division).spriteAsset);
    m_leagueNameText->SetText(league.Visual(now.division).DisplayName());

    const auto before = LastViewedStanding(league);
    const bool hasClimbed = before && now.rank < before->rank;
    m_topEntry->Owner()->SetActive(before.has_value());
    m_hints->SetActive(!before);
    m_arrowPanel->SetActive(before && now.rank != before->rank);
    m_arrowUp->SetActive(hasClimbed);
    m_arrowDown->SetActive(!hasClimbed);
    if (before)
        ShowStanding(hasClimbed ? *m_topEntry : *m_bottomEntry, *before, false);
    ShowStanding(hasClimbed || !before ? *m_bottomEntry : *m_topEntry, now, true);
    ShowMarkers(*board, before ? std::optional(before->rank) : std::nullopt);
    league.SetLastViewed(board);
}

void LeagueUpdatePopup::ShowMarkers(const TeamLeaderboardData& board, std::optional<int64_t> rankBefore)
{
    const bool isFirstView = !rankBefore;
    const LeagueZones zones = LeagueZones::Of(board, m_league->Count());
    if (!zones.hasPromotion && !zones.hasDemotion && !isFirstView)
        Log::Error("Weekly League went wrong with no promotion and no demotion!");
    const Markers shown = ChooseMarkers({zones.hasPromotion, zones.hasDemotion}, board, isFirstView);
    const auto [better, worse] = std::minmax({board.MyTeam->rank, rankBefore.value_or(board.MyTeam->rank)});
    const auto place = [&](SceneObject& marker, bool isShown, int64_t lastRankAbove) {
        marker.SetActive(isShown);
        marker.MoveToLast();
        if (better > lastRankAbove)
            marker.SetSiblingIndex(m_bottomEntry->Owner()->SiblingIndex());
        else if (worse > lastRankAbove)
            marker.SetSiblingIndex(m_topEntry->Owner()->SiblingIndex());
    };
    place(*m_promotionWidget, shown.promotion, board.BucketPromote);
    place(*m_demotionWidget, shown.demotion, board.BucketDemote);
}

void LeagueUpdatePopup::OnUpdate()
{
    const League::Board board = m_league ? m_league->Current() : nullptr;
    if (!board)
        return;
    if (const TimeSpan left = League::TimeLeft(*board); left > TimeSpan())
        return m_TimeRemainText->SetTime(left);
    m_TimeRemainText->SetText("Complete");
    m_league = nullptr;
    OnCloseButtonClicked();
}

bool WeeklyLeaderboardUpdatePopupScreen::AttemptShow()
{
    const auto popup = ShouldShow(League::Weekly) ? Open() : nullptr;
    if (popup)
        popup->SetupScreen(League::Weekly);
    return static_cast<bool>(popup);
}

void WeeklyLeaderboardUpdatePopupScreen::OnOpen()
{
    LeagueUpdatePopup::OnOpen();
    BankButton::Hide(false);
}

// That of the zone which the player is in. A league with only one always shows it.
auto WeeklyLeaderboardUpdatePopupScreen::ChooseMarkers(Markers lines, const TeamLeaderboardData& board,
                                                       bool isFirstView) const -> Markers
{
    if (isFirstView)
        return {};
    if (!lines.promotion || !lines.demotion)
        return lines;
    const bool goesUp = board.MyTeam->rank <= board.BucketPromote;
    return {goesUp, !goesUp && board.MyTeam->rank > board.BucketDemote};
}

bool GameModeLeaderboardUpdatePopupScreen::AttemptShow()
{
    const auto popup = ShouldShow(League::GameMode) ? Open() : nullptr;
    if (popup)
        popup->SetupScreen(League::GameMode);
    return static_cast<bool>(popup);
}

// Those next to the player.
auto GameModeLeaderboardUpdatePopupScreen::ChooseMarkers(Markers lines, const TeamLeaderboardData& board, bool) const
    -> Markers
{
    if (!lines.promotion || !lines.demotion)
        return lines;
    const bool goesUp = board.MyTeam->rank <= board.BucketPromote;
    return {goesUp || board.MyTeam->rank <= board.BucketDemote, !goesUp};
}

bool LeagueResultsPopup::IsAboutLastPeriod(const League& league, const LeaderboardMessageData& message)
{
    const League::Board prev = league.Prev();
    return prev && prev->eventId == message.Payload.Parameters.EventId;
}

void LeagueResultsPopup::SetupScreen(const League& league, const LeaderboardMessageData& rewardMessage)
{
    m_rewardMessage = rewardMessage;
    const League::Board prev = league.Prev();
    const TeamLeaderboardEntry& own = *prev->MyTeam;
    Tweens::CompleteAll(m_contentPanel);
    Tweens::Scale(m_contentPanel, 0, 0.3f).From().With(Ease::OutBack);
    ShowRows(*prev, league.Count());
    m_userRankText->SetText(LocalizationUtility::GetPositionText(own.rank));

    const std::string crateKey = rewardMessage.Payload.Parameters.Rewards.ValueOr("crateKey", "");
    const League::Board current = league.Current();
    Analytics::endTournament(prev->eventId, static_cast<int>(own.rank), crateKey, static_cast<int>(own.division),
                             current ? static_cast<int>(current->MyTeam->division) : 0);
    audioEvents()->tournamentCompleteScreen.tournamentEnd.Play();
    ShowReward(crateKey);
}

void LeagueResultsPopup::ShowRows(const TeamLeaderboardData& board, int leagueCount)
{
    const TeamLeaderboardEntry& own = *board.MyTeam;
    m_user->SetData(own, true);
    m_user->Owner()->SetSiblingIndex(PlaceOfUser(own.rank, board));
    m_promotionWidget->SetActive(own.division < leagueCount - 1 && board.BucketPromote > 0);
    m_demotionWidget->SetActive(LeagueZones::Of(board, leagueCount).hasDemotion);

    // A team that fits two rows takes the first of them.
    const std::pair<Ref<WeeklyLeaderboardEntry>, int64_t> rows[] = {{m_rank1, 1},
                                                                    {m_abovepromotion, board.BucketPromote},
                                                                    {m_underdemotion, board.BucketDemote + 1},
                                                                    {m_underpromotion, board.BucketPromote + 1}};
    std::set<int64_t> shownRanks{own.rank};
    for (const auto& [row, rank] : rows) {
        const auto team = std::ranges::find(board.Leaderboard, rank, &TeamLeaderboardEntry::rank);
        const bool isShown = team != board.Leaderboard.end() && shownRanks.insert(rank).second;
        row->Owner()->SetActive(isShown);
        if (isShown)
            row->SetData(*team, false);
    }
}

void LeagueResultsPopup::ShowReward(const std::string& crateKey)
{
    m_rewardImage->Owner()->SetActive(!crateKey.empty());
    m_top20Text->SetActive(crateKey.empty());
    m_claimButtonText->SetText(Localization::Get(crateKey.empty() ? "DONE_TEXT" : "CLAIM"));
    if (crateKey.empty())
        MessageRewardScreen::Consume(m_rewardMessage);
    else
        Tournaments::ShowSmallCrate(m_rewardImage, Tournaments::VisualOfCrate(crateKey));
}

void LeagueResultsPopup::OnOkButtonClicked()
{
    const LeaderboardMessageData message = m_rewardMessage;
    GamePopupBase::OnOkButtonClicked();
    WeeklyTournamentLeagueChangeScreen::Show(message);
}

void WeeklyLeaderboardResultsPopupScreen::Show(const LeaderboardMessageData& rewardMessage)
{
    if (gamestate()->Metagame().Tuning().ContainsKey(rewardMessage.Payload.Parameters.EventId) ||
        !IsAboutLastPeriod(League::Weekly, rewardMessage))
        return;
    if (const auto popup = Open())
        popup->SetupScreen(League::Weekly, rewardMessage);
}

void GameModeLeaderboardResultsPopupScreen::Show(const LeaderboardMessageData& rewardMessage)
{
    if (const auto popup = IsAboutLastPeriod(League::GameMode, rewardMessage) ? Open() : nullptr)
        popup->SetupScreen(League::GameMode, rewardMessage);
}

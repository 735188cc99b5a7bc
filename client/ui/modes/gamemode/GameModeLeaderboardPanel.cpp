#include "client/ui/modes/gamemode/GameModeLeaderboardPanel.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/modes/GameModeScreen.h"
#include "client/ui/modes/gamemode/GameModeUserStatsScreen.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"

REGISTER_CLASS(GameModeLeaderboardDayCounter);
REGISTER_CLASS(GameModeLeaderboardBracket);
REGISTER_CLASS(GameModeLeaderboardUser);
REGISTER_CLASS(GameModeLeaderboardPanel);
REGISTER_CLASS(GameModeLeaderboardInfoPopupScreen);

using namespace GameServer;

namespace {

using ModeBoard = GameModeLeaderboardStateData;

// The last one has no rows: its cutoff only ends the one before.
const auto& BracketsVisualTuning()
{
    return Tuning::uiVisual()->GameMode.Brackets;
}

// The narrowest first, in whatever order the rules list them.
std::vector<int64_t> TokensByBracket(std::string_view modeKey)
{
    auto brackets = gamestate()->GameModes().GetBracketRewards(modeKey);
    SortBy(brackets, [](const auto& bracket) { return bracket.Percentile; });
    std::vector<int64_t> tokens;
    for (const auto& bracket : brackets)
        tokens.push_back(bracket.Rewards->currency.ValueOr(CurrencyType::EventToken, 0));
    return tokens;
}

void ShowNotFound()
{
    GenericPopupScreen::Show("PLAYER_INFO_NOT_FOUND_TITLE", "PLAYER_INFO_NOT_FOUND_DESC", false, false);
    GameModeScreen::SetShowingInfoPopup(false);
}

} // namespace

void GameModeLeaderboardBracket::SetText(int bracketCutoff, int64_t rewardAmount)
{
    m_bracketText->SetText(Format(Localization::Get("PENNANT_RACE_LEADER_BOARD_PERCENT"), bracketCutoff));
    m_rewardText->SetText(Format(Localization::Get("PENNANT_RACE_REWARD_TEXT"), rewardAmount));
}

void GameModeLeaderboardBracket::SetBackground(Color color)
{
    m_background->SetColor(color);
}

void GameModeLeaderboardUser::MarkFields(Marks<GameModeLeaderboardUser>& marks)
{
    marks[&GameModeLeaderboardUser::m_vfxEffect].EmptyByDefault();
}

void GameModeLeaderboardUser::SetData(const Entry& entry, bool isUser, Color bracketColor, int64_t rewardAmount)
{
    m_entryData = entry;
    m_isUser = isUser;
    m_rewardAmount = rewardAmount;
    m_userContainer->Owner()->SetActive(true);
    m_bracketContainer->Owner()->SetActive(false);
    if (m_vfxEffect)
        m_vfxEffect->Owner()->SetActive(false);

    const TeamMetaData team = entry.team_metadata.value_or(TeamMetaData());
    m_userContainer->SetColor(isUser ? m_userBG : m_nonUserBG);
    m_bracketBG->SetColor(bracketColor);
    m_rankText->SetText(ToText(entry.rank));
    m_nameText->SetName(team.Name, team.HasSeasonPass);
    m_scoreText->SetText(ToText(entry.score, "N0"));
    const int today = GameModeScreen::EventCurrentDay();
    for (int day = 0; day < std::ssize(m_dayCounters); ++day) {
        m_dayCounters[day]->SetCounter(ScoreOfDay(entry, day) > 0);
        m_dayCounters[day]->SetCurrentDay(day == today);
    }
    ShowPicture(team);
}

void GameModeLeaderboardUser::ShowPicture(const TeamMetaData& team)
{
    if (m_isUser)
        return m_playerAvatar->SetupForSide(0, gamestate());
    m_playerAvatar->OpponentSetup(gamestate(), team.Social_facebook, team.Name, team.ProfilePicture,
                                  team.ProfilePortrait);
}

void GameModeLeaderboardUser::SetCurrentPlayer(const Entry& entry, Color bracketColor, int64_t rewardAmount)
{
    SetData(entry, true, bracketColor, rewardAmount);
    m_dayTrackerContainer->SetActive(false);
    m_totalScoreContainer->SetActive(false);
    m_todayHighScoreText->Owner()->SetActive(true);
    m_todayHighScoreText->SetText(Format(Localization::Get("PENNANT_RACE_PLAYER_TODAY_HIGH_SCORE"),
                                         ScoreOfDay(entry, GameModeScreen::EventCurrentDay())));
}

void GameModeLeaderboardUser::SetBracket(int bracketCutoff, int64_t rewardAmount, Color background)
{
    m_userContainer->Owner()->SetActive(false);
    m_bracketContainer->Owner()->SetActive(true);
    m_bracketContainer->SetText(bracketCutoff, rewardAmount);
    m_bracketContainer->SetBackground(background);
}

void GameModeLeaderboardUser::PlayVFXEffect()
{
    if (!m_vfxEffect)
        return;
    m_vfxEffect->Owner()->SetActive(true);
    m_vfxEffect->Play();
}

void GameModeLeaderboardUser::OnEntryClicked()
{
    if (IsBracket())
        return;
    GameModeScreen::SetShowingInfoPopup(true);
    const std::string& teamId = m_entryData.user_id;
    if (m_isUser || (!teamId.empty() && teamId != "<client generated>"))
        GameModeUserStatsScreen::Show(m_entryData, m_rewardAmount);
    else
        LoadingScreen::Show(Localization::Get("SEARCHING_FOR_PLAYER_INFO"), 2, &ShowNotFound, false);
}

void GameModeLeaderboardPanel::OnEnable()
{
    QSDKLocalCache::Listen<ModeBoard>({this, &GameModeLeaderboardPanel::OnLeaderboardUpdate});
    // What was polled last is from before the match that the player has just played.
    ForceRefresh();
}

void GameModeLeaderboardPanel::OnDisable()
{
    QSDKLocalCache::Release<ModeBoard>({this, &GameModeLeaderboardPanel::OnLeaderboardUpdate});
}

void GameModeLeaderboardPanel::ForceRefresh()
{
    // Queued, or the answer could come before a panel that has just appeared is listening.
    QSDKLocalCache::ForceUpdate<ModeBoard>(true);
}

void GameModeLeaderboardPanel::OnInfoButtonClicked()
{
    GameModeScreen::SetShowingInfoPopup(true);
    GameModeLeaderboardInfoPopupScreen::Show();
}

void GameModeLeaderboardPanel::Init()
{
    const ActiveGameMode mode = gamestate()->GameModes().GetActiveGameMode();
    if (mode.Key.empty() || !Owner()->IsActiveInHierarchy())
        return;
    if (CalloutManager::PennantRaceRewardsFTUE(mode.Id)) {
        CalloutScreen::Hide();
        gamestate()->ExecuteCommand(CommandApi::CalloutState::PennantRaceRewardsFTUE{});
        OnInfoButtonClicked();
    }
    Analytics::RecordUIView("GameModeLeaderboard");
    if (!ModeBoard::Enabled)
        return Log::Error("GamemodeLeaderboardStateData is not enabled");
    const bool isEmpty = !ModeBoard::IsCurrentLeagueIndexAvailable();
    ShowEmptyText(isEmpty);
    if (isEmpty)
        return;

    m_bracketRewards = TokensByBracket(mode.Key);
    SortIntoBrackets(*ModeBoard::Instance->Current);
    ModeBoard::SetLastViewed(ModeBoard::Instance->Current);
    UpdateList();
}

void GameModeLeaderboardPanel::ShowEmptyText(bool isEmpty)
{
    m_emptyContainer->SetActive(isEmpty);
    m_entriesContainer->SetActive(!isEmpty);
    m_leaderboardEmptyText->SetText(
        Localization::Get(GameModeScreen::GameType() == GameModeScreen::GameModeType::PennantRace
                              ? "PENNANT_RACE_LEADERBOARD_EMPTY_TEXT"
                              : "HOME_RUN_BLAST_LEADERBOARD_EMPTY_TEXT"));
}

void GameModeLeaderboardPanel::SortIntoBrackets(const GameModeLeaderboardData& board)
{
    std::vector<GameModeLeaderboardEntry> entries = board.Leaderboard;
    SortBy(entries, [](const GameModeLeaderboardEntry& entry) { return entry.rank; });

    const auto& brackets = BracketsVisualTuning();
    m_sortedTeams.clear();
    m_userLeagueIndex = -1;
    int headings = 0;
    for (int place = 0; place < std::ssize(entries); ++place) {
        while (headings + 1 < std::ssize(brackets) && brackets[headings].NextCutoff <= place)
            m_sortedTeams.push_back({headings++});
        if (entries[place].user_id == Plugin::GetTeamId())
            m_userLeagueIndex = static_cast<int>(m_sortedTeams.size());
        m_sortedTeams.push_back({std::max(headings - 1, 0), entries[place]});
    }
}

int64_t GameModeLeaderboardPanel::RewardOf(int bracket) const
{
    return bracket < std::ssize(m_bracketRewards) ? m_bracketRewards[bracket] : 0;
}

void GameModeLeaderboardPanel::UpdateList()
{
    m_userEntry->Owner()->SetActive(m_userLeagueIndex >= 0);
    if (m_userLeagueIndex >= 0) {
        const auto& [bracket, entry] = m_sortedTeams[m_userLeagueIndex];
        m_userEntry->SetCurrentPlayer(*entry, At(BracketsVisualTuning(), bracket).Color, RewardOf(bracket));
    }
    m_scrollView->OnFill = {this, &GameModeLeaderboardPanel::DynamicLoad};
    m_scrollView->InitData(static_cast<int>(m_sortedTeams.size()));
    m_scrollView->SnapToIndex(0);
    m_scrollView->ScrollToIndex(std::max(0, m_userLeagueIndex));
}

void GameModeLeaderboardPanel::DynamicLoad(int index, Ref<SceneObject> row)
{
    const auto& brackets = BracketsVisualTuning();
    const auto& [bracket, entry] = At(m_sortedTeams, index);
    GameModeLeaderboardUser& view = *row->GetComponent<GameModeLeaderboardUser>();
    if (entry)
        view.SetData(*entry, index == m_userLeagueIndex, At(brackets, bracket).Color, RewardOf(bracket));
    else
        view.SetBracket(brackets[bracket + 1].NextCutoff, RewardOf(bracket), brackets[bracket].Background);
}

void GameModeLeaderboardInfoPopupScreen::OnClose()
{
    GamePopup::OnClose();
    GameModeScreen::SetShowingInfoPopup(false);
}

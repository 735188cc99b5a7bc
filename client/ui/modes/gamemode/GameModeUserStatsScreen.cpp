/*
 * Fills a popup with one team's leaderboard entry: name, total, rank, reward and a row of days.
 * The screen passes the entry to its dialog, which goes through its day widgets, adds up their
 * scores and marks today.
 */
#include "client/ui/modes/gamemode/GameModeUserStatsScreen.h"

#include "client/common/Localization.h"
#include "client/ui/modes/GameModeScreen.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"

REGISTER_CLASS(GameModeUserStatsDayCounterWidget);
REGISTER_CLASS(GameModeUserStatsDialog);
REGISTER_CLASS(GameModeUserStatsScreen);

using GameServer::GameModeLeaderboardEntry;

int ScoreOfDay(const GameModeLeaderboardEntry& entry, int day)
{
    const auto& team = entry.team_metadata;
    // Missing team data and a day past the end both give 0: with scores 5 and 7, day 1 gives 7 and
    // day 2 gives 0.
    return team && day < std::ssize(team->Scores) ? team->Scores[day] : 0;
}

void GameModeUserStatsDayCounterWidget::Init(int day, int score, bool isHighlight)
{
    m_dayText->SetText(Format(Localization::Get("PENNANT_RACE_DAY_COUNTER"), day));
    // A 0 is left blank, so a day without a score and one that scored nothing look alike.
    m_scoreText->SetText(score == 0 ? "" : ToText(score, "N0"));
    m_highlight->SetActive(isHighlight);
}

void GameModeUserStatsDialog::Show(const GameModeLeaderboardEntry& entry, int64_t rewardAmount)
{
    const int today = GameModeScreen::EventCurrentDay();
    int64_t total = 0;
    for (int day = 0; day < std::ssize(m_dayCounters); ++day) {
        total += ScoreOfDay(entry, day);
        // The widget shows the day from 1, while today is compared with the index from 0.
        m_dayCounters[day]->Init(day + 1, ScoreOfDay(entry, day), day == today);
    }
    m_userNameText->SetText(entry.team_metadata ? PlainText(entry.team_metadata->Name) : "");
    m_totalScoreText->SetText(Format(Localization::Get("PENNANT_RACE_PLAYER_TOTAL_SCORE"), total));
    m_rankText->SetText(Format(Localization::Get("PENNANT_RACE_PLAYER_RANK"), entry.rank));
    m_currentRewardText->SetText(Format(Localization::Get("PENNANT_RACE_PLAYER_CURRENT_REWARD"), rewardAmount));
}

void GameModeUserStatsScreen::Show(const GameModeLeaderboardEntry& entry, int64_t rewardAmount)
{
    Open()->m_gameModeUserStatsDialog->Show(entry, rewardAmount);
}

void GameModeUserStatsScreen::OnClose()
{
    GamePopup::OnClose();
    // Nothing here sets this flag. It is cleared here so that it goes with the popup, however that
    // was closed.
    GameModeScreen::SetShowingInfoPopup(false);
}

/*
 * Sets up a popup in three layers: the screen hands a leaderboard entry to its dialog, which
 * spreads the scores over a list of day widgets. Nothing is kept of the entry, so the texts stay
 * as they were when Show ran.
 */
#pragma once

#include "client/rules/core/state/TeamLeaderboardData.h"
#include "client/ui/framework/GameMenu.h"

// The day counts from 0. One that the entry lacks has no score.
int ScoreOfDay(const GameServer::GameModeLeaderboardEntry&, int day);

class GameModeUserStatsDayCounterWidget : public Component {
public:
    // The day counts from 1.
    void Init(int day, int score, bool isHighlight);

private:
    Ref<Text> m_dayText;
    Ref<Text> m_scoreText;
    Ref<SceneObject> m_highlight;

    BOOST_DESCRIBE_CLASS(GameModeUserStatsDayCounterWidget, (Component), (), (), (m_dayText, m_scoreText, m_highlight))
};

class GameModeUserStatsDialog : public Component {
public:
    // The reward is shown as given; the caller works it out.
    void Show(const GameServer::GameModeLeaderboardEntry&, int64_t rewardAmount);

private:
    Ref<Text> m_userNameText;
    Ref<Text> m_totalScoreText;
    Ref<Text> m_rankText;
    Ref<Text> m_currentRewardText;
    // In day order from the first day. Its length decides how many days are shown and added to the
    // total.
    std::vector<Ref<GameModeUserStatsDayCounterWidget>> m_dayCounters;

    BOOST_DESCRIBE_CLASS(GameModeUserStatsDialog, (Component), (), (),
                         (m_userNameText, m_totalScoreText, m_rankText, m_currentRewardText, m_dayCounters))
};

// One team of the game mode's leaderboard, day by day.
class GameModeUserStatsScreen : public GamePopup<GameModeUserStatsScreen> {
public:
    static void Show(const GameServer::GameModeLeaderboardEntry&, int64_t rewardAmount);

private:
    void OnClose() override;

    Ref<GameModeUserStatsDialog> m_gameModeUserStatsDialog;

    BOOST_DESCRIBE_CLASS(GameModeUserStatsScreen, (GamePopup), (), (), (m_gameModeUserStatsDialog))
};

#pragma once

#include "client/rules/competition/SeasonLeaderboardFunctions.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class SeasonLeaderboardResultsWidget;
class TimerText;

// The player's row, sliding from the rank that they last saw to the present one.
class SeasonLeaderboardUpdateWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Compares the standings, and keeps them for Show.
    bool ShouldShow();
    // The button waits for the end of the move.
    void Show(Ref<Transform> closeButton, const Callback<>& onRoundEnded);
    void SetVisualData(const std::string& banner, const std::string& message, const std::string& headerSpriteName);
    int GetDisplayingUserRank() const { return m_currentLeaderboard.userRank; }

private:
    using Leaderboard = GameServer::SeasonLeaderboardFunctions::SeasonLeaderboardData;

    Routine Animate(int from, int rankChange, Ref<Transform> closeButton);
    Routine MoveRows(int from, int to);
    Routine UpdateTimeRemain(Callback<> onRoundEnded);

    Ref<RectTransform> m_dialogPanel;
    Ref<TimerText> m_TimeRemainText;
    // Outside the list, so that the player's row passes over the others.
    Ref<SceneObject> m_placeholder;
    Ref<SeasonLeaderboardResultsWidget> m_leaderboardResults;
    Ref<DynamicImage> m_headerImage;
    Ref<Text> m_bannerText, m_messageText;

    Leaderboard m_lastLeaderboard;
    Leaderboard m_currentLeaderboard;

    BOOST_DESCRIBE_CLASS(SeasonLeaderboardUpdateWidget, (Component), (), (),
                         (m_dialogPanel, m_TimeRemainText, m_placeholder, m_leaderboardResults, m_headerImage,
                          m_bannerText, m_messageText))
};

// How the running round has moved the player while they were away. Closing it makes the present rank the last seen.
class SeasonLeaderboardUpdatePopupScreen : public GamePopup<SeasonLeaderboardUpdatePopupScreen> {
public:
    // The callback also comes when there is nothing to show.
    static bool AttemptShow(const Callback<>& onCloseCallback);

private:
    void OnRefresh() override;
    void OnClose() override;
    void SetVisualData();

    Ref<SeasonLeaderboardUpdateWidget> m_leaderboardUpdateWidget;
    Ref<DynamicImage> m_eventBorder, m_eventBG;
    Callback<> m_onCloseCallback;

    BOOST_DESCRIBE_CLASS(SeasonLeaderboardUpdatePopupScreen, (GamePopup), (), (),
                         (m_leaderboardUpdateWidget, m_eventBorder, m_eventBG))
};

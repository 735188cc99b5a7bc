#pragma once

#include "client/rules/core/state/MessageData.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class TimerText;
class WeeklyLeaderboardEntry;
struct League;

namespace GameServer {
struct TeamLeaderboardData;
}

// How the player has moved in a league since last looking: the template LeagueUpdatePopup.
class LeagueUpdatePopup : public GamePopupBase {
protected:
    static bool ShouldShow(const League&);
    // Marks the standing as seen.
    void SetupScreen(const League&);

    struct Markers {
        bool promotion = false;
        bool demotion = false;
    };

    // Of the lines that the league has, those to show to a team of that rank.
    virtual Markers ChooseMarkers(Markers lines, const GameServer::TeamLeaderboardData&, bool isFirstView) const = 0;

private:
    void OnUpdate() override;
    // Each stands where its line runs: above, between or below the rows.
    void ShowMarkers(const GameServer::TeamLeaderboardData&, std::optional<int64_t> rankBefore);

    Ref<TimerText> m_TimeRemainText;
    Ref<SceneObject> m_promotionWidget;
    Ref<SceneObject> m_demotionWidget;
    // The bottom entry has the better rank.
    Ref<WeeklyLeaderboardEntry> m_topEntry;
    Ref<WeeklyLeaderboardEntry> m_bottomEntry;
    Ref<SceneObject> m_arrowPanel;
    Ref<SceneObject> m_arrowUp;
    Ref<SceneObject> m_arrowDown;
    // How a league works, where there is no earlier standing to show.
    Ref<SceneObject> m_hints;
    Ref<DynamicImage> m_leagueIcon;
    Ref<Text> m_leagueNameText;

    // Null once it has closed itself.
    const League* m_league = nullptr;

    BOOST_DESCRIBE_CLASS(LeagueUpdatePopup, (GamePopupBase), (), (),
                         (m_TimeRemainText, m_promotionWidget, m_demotionWidget, m_topEntry, m_bottomEntry,
                          m_arrowPanel, m_arrowUp, m_arrowDown, m_hints, m_leagueIcon, m_leagueNameText))
};

class WeeklyLeaderboardUpdatePopupScreen : public MenuOf<WeeklyLeaderboardUpdatePopupScreen, LeagueUpdatePopup> {
public:
    // False when there is no news.
    static bool AttemptShow();

private:
    void OnOpen() override;
    Markers ChooseMarkers(Markers lines, const GameServer::TeamLeaderboardData&, bool isFirstView) const override;

    BOOST_DESCRIBE_CLASS(WeeklyLeaderboardUpdatePopupScreen, (LeagueUpdatePopup), (), (), ())
};

class GameModeLeaderboardUpdatePopupScreen : public MenuOf<GameModeLeaderboardUpdatePopupScreen, LeagueUpdatePopup> {
public:
    static bool AttemptShow();

private:
    Markers ChooseMarkers(Markers lines, const GameServer::TeamLeaderboardData&, bool isFirstView) const override;

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardUpdatePopupScreen, (LeagueUpdatePopup), (), (), ())
};

// How a league's last period has ended, with the player among the teams that matter: the template LeagueResultsPopup.
class LeagueResultsPopup : public GamePopupBase {
public:
    // Leads on to the change of league.
    void OnOkButtonClicked() override;

protected:
    static bool IsAboutLastPeriod(const League&, const GameServer::LeaderboardMessageData&);
    void SetupScreen(const League&, const GameServer::LeaderboardMessageData& rewardMessage);

private:
    void ShowRows(const GameServer::TeamLeaderboardData&, int leagueCount);
    void ShowReward(const std::string& crateKey);

    Ref<Transform> m_contentPanel;
    Ref<Text> m_userRankText;
    Ref<Text> m_claimButtonText;
    Ref<Image> m_rewardImage;
    Ref<SceneObject> m_top20Text;
    // The six after the player's row are its siblings, in this order.
    Ref<WeeklyLeaderboardEntry> m_user;
    Ref<WeeklyLeaderboardEntry> m_rank1;
    Ref<WeeklyLeaderboardEntry> m_abovepromotion;
    Ref<SceneObject> m_promotionWidget;
    Ref<WeeklyLeaderboardEntry> m_underpromotion;
    Ref<SceneObject> m_demotionWidget;
    Ref<WeeklyLeaderboardEntry> m_underdemotion;

    GameServer::LeaderboardMessageData m_rewardMessage;

    BOOST_DESCRIBE_CLASS(LeagueResultsPopup, (GamePopupBase), (), (),
                         (m_contentPanel, m_userRankText, m_claimButtonText, m_rewardImage, m_top20Text, m_user,
                          m_rank1, m_abovepromotion, m_promotionWidget, m_underpromotion, m_demotionWidget,
                          m_underdemotion))
};

// Neither of these opens for a message about anything but the last period of its league.
class WeeklyLeaderboardResultsPopupScreen : public MenuOf<WeeklyLeaderboardResultsPopupScreen, LeagueResultsPopup> {
public:
    static void Show(const GameServer::LeaderboardMessageData& rewardMessage);

    void OnCloseButtonClicked() override { OnOkButtonClicked(); }
    void OnBackPressed() override { OnOkButtonClicked(); }

private:
    BOOST_DESCRIBE_CLASS(WeeklyLeaderboardResultsPopupScreen, (LeagueResultsPopup), (), (), ())
};

class GameModeLeaderboardResultsPopupScreen : public MenuOf<GameModeLeaderboardResultsPopupScreen, LeagueResultsPopup> {
public:
    static void Show(const GameServer::LeaderboardMessageData& rewardMessage);

private:
    BOOST_DESCRIBE_CLASS(GameModeLeaderboardResultsPopupScreen, (LeagueResultsPopup), (), (), ())
};

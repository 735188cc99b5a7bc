#pragma once

#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/progression/leagues/League.h"

class DynamicImage;
class LoadingAnimation;
class TimerText;

namespace engine {
class Text;
}

namespace GameServer {
struct GameModeLeaderboardStateData;
struct TeamLeaderboardStateData;
} // namespace GameServer

// The player's league under its name and its countdown: the template LeagueStandings.
class LeagueStandingsWidget : public GameMenuWidget {
public:
    // Scrolls to the player, and marks the standings as seen.
    void Populate();

protected:
    // Keeps the reader's place.
    void ShowStandings();

    virtual const League& GetLeague() const = 0;
    virtual bool ListsFinishedPeriod() const = 0;
    // Every frame, while its page is on top.
    virtual void OnPeriodOver() = 0;

    void ShowRunning(bool isRunning);

private:
    void OnUpdate() override;
    void UpdateList(const GameServer::TeamLeaderboardData&);

    Ref<SceneObject> m_banner;
    Ref<DividedList> m_list;
    Ref<TimerText> m_leaderboardTimerText;
    Ref<SceneObject> m_unavailableWarning;
    Ref<SceneObject> m_noscoreWarning;
    Ref<SceneObject> m_leaderboardStatusObj;
    Ref<Text> m_leagueNameText;
    Ref<DynamicImage> m_leagueIcon;

    LeagueStandings m_standings;
    bool m_shouldScrollToUser = false;

    BOOST_DESCRIBE_CLASS(LeagueStandingsWidget, (GameMenuWidget), (), (),
                         (m_banner, m_list, m_leaderboardTimerText, m_unavailableWarning, m_noscoreWarning,
                          m_leaderboardStatusObj, m_leagueNameText, m_leagueIcon))
};

class WeeklyLeaderboardResultsWidget : public LeagueStandingsWidget {
private:
    const League& GetLeague() const override { return League::Weekly; }
    bool ListsFinishedPeriod() const override { return false; }
    void OnPeriodOver() override;

    void OnEnable() override;
    void OnRefresh() override;
    void OnDisable() override;
    void OnLeaderboardUpdate(const std::shared_ptr<GameServer::TeamLeaderboardStateData>&) { ShowStandings(); }

    RoutineHandle m_resultsCheck;

    BOOST_DESCRIBE_CLASS(WeeklyLeaderboardResultsWidget, (LeagueStandingsWidget), (), (), ())
};

class GameModeLeaderboardResultsWidget : public LeagueStandingsWidget {
private:
    const League& GetLeague() const override { return League::GameMode; }
    bool ListsFinishedPeriod() const override { return true; }
    void OnPeriodOver() override;

    void OnEnable() override;
    void OnRefresh() override;
    void OnDisable() override;
    void OnLeaderboardUpdate(const std::shared_ptr<GameServer::GameModeLeaderboardStateData>&) { ShowStandings(); }

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardResultsWidget, (LeagueStandingsWidget), (), (), ())
};

// The best teams of all clubs, which come with the club league: the template GlobalTeamLeaderboard.
class GlobalTeamLeaderboardResultsWidget : public GameMenuWidget {
public:
    // Asks for fresh standings, and scrolls to the player when they come.
    void Populate();

private:
    void OnEnable() override;
    void OnRefresh() override;
    void OnDisable() override;
    void OnUpdate() override;

    void OnClanLeaderboardUpdate(const std::shared_ptr<GameServer::ClanLeaderboardStateData>&);
    void UpdateList();
    Routine ScrollToUser(int index);
    void ShowLoading(bool isLoading);
    void ShowWarning(Ref<SceneObject> warning);

    Ref<DynamicScrollView> m_dynamicScroll;
    Ref<LoadingAnimation> m_loadingAnimation;
    Ref<SceneObject> m_timer;
    Ref<TimerText> m_leaderboardTimerText;
    Ref<SceneObject> m_unavailableWarning;
    Ref<SceneObject> m_notInClubWarning;

    std::shared_ptr<GameServer::ClanLeaderboardStateData> m_leaderboardData;
    bool m_shouldScrollToUser = false;
    bool m_refreshingLeaderboard = false;
    RoutineHandle m_resultsCheck;

    BOOST_DESCRIBE_CLASS(GlobalTeamLeaderboardResultsWidget, (GameMenuWidget), (), (),
                         (m_dynamicScroll, m_loadingAnimation, m_timer, m_leaderboardTimerText, m_unavailableWarning,
                          m_notInClubWarning))
};

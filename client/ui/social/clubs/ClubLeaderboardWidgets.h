#pragma once

#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/lists/DividedList.h"

class ClubLeaderboardEntry;
class DynamicImage;
class LoadingAnimation;
class TimerText;

namespace engine {
class Text;
}

// The clubs of one league in their order, and where its two lines stand.
struct ClubStandings {
    // The top tier's view has both lines wherever the player's club plays.
    static ClubStandings Of(const GameServer::ClanLeaderboardStateData&, const GameServer::ClubStateData& ownClub,
                            int leagueCount, bool isTopTier);

    std::vector<GameServer::ClanLeaderboardEntry> sortedClans;
    std::optional<int> userClubIndex;
    int league = 0;
    DividedRows rows;
};

// What the two views of the club league share: the template ClubStandings. It listens while it is enabled.
class ClubStandingsWidget : public GameMenuWidget {
public:
    bool isTopTier = false;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    // For standings that have clubs in them, once the header shows their league.
    virtual void OnStandings() = 0;
    virtual void OnEntryShown(int /*index*/, Ref<ClubLeaderboardEntry>) {}
    virtual void OnEntryHidden(int /*index*/) {}

    void ShowList(int pennantDivision);
    void ShowLoading();
    TimeSpan TimeLeft() const;

    Ref<DividedList> m_list;

    std::shared_ptr<GameServer::ClanLeaderboardStateData> m_leaderboardData;
    ClubStandings m_standings;
    bool m_refreshingLeaderboard = false;

private:
    void OnLeaderboardData(const std::shared_ptr<GameServer::ClanLeaderboardStateData>&);
    void ShowLeague(int index);

    Ref<LoadingAnimation> m_loadingAnimation;
    Ref<TimerText> m_leaderboardTimerText;
    Ref<Text> m_leagueNameText;
    Ref<DynamicImage> m_leagueIcon;
    Ref<SceneObject> m_unavailableWarning;

    BOOST_DESCRIBE_CLASS(ClubStandingsWidget, (GameMenuWidget), (isTopTier), (m_list),
                         (m_loadingAnimation, m_leaderboardTimerText, m_leagueNameText, m_leagueIcon,
                          m_unavailableWarning))
};

// The full standings, which also greet the player with the result of a week: the template ClubLeaderboard.
class ClubLeaderboardResultsWidget : public ClubStandingsWidget {
public:
    // When its page comes to show it.
    void Populate();
    void AttemptScrollToUser();

private:
    void OnRefresh() override;
    void OnUpdate() override;
    void OnStandings() override;

    Routine MarkAsViewed();
    void ShowLeagueChange(int change) const;
    Routine ScrollToUser();
    Routine AwaitNextPeriod();

    bool m_shouldScrollToUser = false;

    BOOST_DESCRIBE_CLASS(ClubLeaderboardResultsWidget, (ClubStandingsWidget), (), (), ())
};

// The standings that the members' medals fly into.
class ClubLeaderboardSnapshotWidget : public ClubStandingsWidget {
public:
    void Populate();
    bool IsLoaded() const { return m_isLoaded; }
    // Empty while that row is out of view.
    Ref<ClubLeaderboardEntry> GetUserClubEntry() const { return m_userClubLeaderboardEntry; }
    void SnapToUser();

private:
    void OnStandings() override;
    void OnEntryShown(int index, Ref<ClubLeaderboardEntry>) override;
    void OnEntryHidden(int index) override;

    Ref<ClubLeaderboardEntry> m_userClubLeaderboardEntry;
    bool m_isLoaded = false;

    BOOST_DESCRIBE_CLASS(ClubLeaderboardSnapshotWidget, (ClubStandingsWidget), (), (), ())
};

// Shows its object only while the club league is on and, if asked, by whether the player is in a club.
class ClubLeaderboardSwitch : public Component {
public:
    enum class DisplayMode { SHOW_WHEN_SYSTEM_ENABLED, SHOW_WHEN_IN_CLUB, SHOW_WHEN_NOT_IN_CLUB };
    BOOST_DESCRIBE_NESTED_ENUM(DisplayMode, SHOW_WHEN_SYSTEM_ENABLED, SHOW_WHEN_IN_CLUB, SHOW_WHEN_NOT_IN_CLUB)
    static constexpr auto kMainField = "displayMode";

    DisplayMode displayMode = DisplayMode::SHOW_WHEN_SYSTEM_ENABLED;

private:
    void OnWake() override;
    void OnStart() override { OnClubStateData(nullptr); }
    void OnDestroy() override;

    void OnClubStateData(const std::shared_ptr<GameServer::ClubStateData>&);

    BOOST_DESCRIBE_CLASS(ClubLeaderboardSwitch, (Component), (displayMode), (), ())
};

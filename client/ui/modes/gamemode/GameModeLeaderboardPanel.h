#pragma once

#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/ui/framework/GameMenu.h"
#include "engine/math/Color.h"

namespace engine {
class Particles;
}

class DynamicScrollView;
class PlayerNameWidget;
class ProfilePicture;

// Whether a team has scored on one of the mode's days, and whether that is today.
class GameModeLeaderboardDayCounter : public Component {
public:
    void SetCurrentDay(bool isCurrentDay) { m_currentDayBorder->SetActive(isCurrentDay); }
    void SetCounter(bool hasPlayed) { m_counter->SetActive(hasPlayed); }

private:
    Ref<SceneObject> m_currentDayBorder;
    Ref<SceneObject> m_counter;

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardDayCounter, (Component), (), (), (m_currentDayBorder, m_counter))
};

// The heading of the places that earn one reward.
class GameModeLeaderboardBracket : public Component {
public:
    void SetText(int bracketCutoff, int64_t rewardAmount);
    void SetBackground(Color);

private:
    Ref<Graphic> m_background;
    Ref<Text> m_bracketText;
    Ref<Text> m_rewardText;

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardBracket, (Component), (), (), (m_background, m_bracketText, m_rewardText))
};

// A row of the leaderboard, which shows either a team or a bracket's heading. The template GameModeBoardRow.
class GameModeLeaderboardUser : public Component {
public:
    using Entry = GameServer::GameModeLeaderboardEntry;

    void SetData(const Entry&, bool isUser, Color bracketColor, int64_t rewardAmount);
    // With today's score in place of the total and the days.
    void SetCurrentPlayer(const Entry&, Color bracketColor, int64_t rewardAmount);
    void SetBracket(int bracketCutoff, int64_t rewardAmount, Color background);
    bool IsBracket() const { return m_bracketContainer->Owner()->IsActiveSelf(); }
    void PlayVFXEffect();
    void OnEntryClicked();

    static void MarkFields(Marks<GameModeLeaderboardUser>&);

private:
    void ShowPicture(const GameServer::TeamMetaData&);

    Ref<Graphic> m_userContainer;
    Ref<GameModeLeaderboardBracket> m_bracketContainer;
    Ref<Text> m_rankText;
    Ref<Graphic> m_bracketBG;
    Ref<PlayerNameWidget> m_nameText;
    Ref<ProfilePicture> m_playerAvatar;
    Ref<SceneObject> m_dayTrackerContainer;
    std::vector<Ref<GameModeLeaderboardDayCounter>> m_dayCounters;
    Ref<SceneObject> m_totalScoreContainer;
    Ref<Text> m_scoreText;
    Ref<Text> m_todayHighScoreText;
    Ref<Particles> m_vfxEffect;
    Color m_userBG;
    Color m_nonUserBG;

    Entry m_entryData;
    bool m_isUser = false;
    int64_t m_rewardAmount = 0;

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardUser, (Component), (OnEntryClicked), (),
                         (m_userContainer, m_bracketContainer, m_rankText, m_bracketBG, m_nameText, m_playerAvatar,
                          m_dayTrackerContainer, m_dayCounters, m_totalScoreContainer, m_scoreText,
                          m_todayHighScoreText, m_vfxEffect, m_userBG, m_nonUserBG))
};

// The leaderboard of the running game mode, cut into brackets, with the player's own row pinned. It follows the board
// while it is enabled.
class GameModeLeaderboardPanel : public Component {
public:
    void OnInfoButtonClicked();
    void ForceRefresh();

private:
    struct GameModeLeaderboardEntryWrapper {
        // Of a heading: the bracket that it opens.
        int BracketIndex = 0;
        // None for a heading.
        std::optional<GameServer::GameModeLeaderboardEntry> Entry;
    };

    void OnEnable() override;
    void OnDisable() override;

    void OnLeaderboardUpdate(const std::shared_ptr<GameServer::GameModeLeaderboardStateData>&) { Init(); }
    void Init();
    void ShowEmptyText(bool isEmpty);
    void SortIntoBrackets(const GameServer::GameModeLeaderboardData&);
    int64_t RewardOf(int bracket) const;
    void UpdateList();
    void DynamicLoad(int index, Ref<SceneObject> row);

    Ref<GameModeLeaderboardUser> m_userEntry;
    Ref<DynamicScrollView> m_scrollView;
    Ref<SceneObject> m_entriesContainer;
    Ref<SceneObject> m_emptyContainer;
    Ref<Text> m_leaderboardEmptyText;

    // Event tokens, the top bracket's first.
    std::vector<int64_t> m_bracketRewards;
    std::vector<GameModeLeaderboardEntryWrapper> m_sortedTeams;
    int m_userLeagueIndex = -1;

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardPanel, (Component), (OnInfoButtonClicked, ForceRefresh), (),
                         (m_userEntry, m_scrollView, m_entriesContainer, m_emptyContainer, m_leaderboardEmptyText))
};

// How the leaderboard counts. All that it says stands in its template.
class GameModeLeaderboardInfoPopupScreen : public GamePopup<GameModeLeaderboardInfoPopupScreen> {
    void OnClose() override;

    BOOST_DESCRIBE_CLASS(GameModeLeaderboardInfoPopupScreen, (GamePopup), (), (), ())
};

#pragma once

#include "client/ui/framework/GameMenu.h"

#include <string>

namespace engine {
class Particles;
class ScrollView;
} // namespace engine

class ItemPanel;
class ProgressSlider;
class TeamLevelDetailsWidget;

// The team at one moment, to tell later what new experience has opened.
struct TeamStanding {
    static TeamStanding Now();

    std::string teamId;
    int level = 0;
    int64_t xp = 0;
    bool hasGameModes = false;
    bool hasClubs = false;
};
BOOST_DESCRIBE_STRUCT(TeamStanding, (), (teamId, level, xp, hasGameModes, hasClubs))

// The track of the team's levels, each with what it raises and its reward.
class TeamLevelScreen : public GameMenu<TeamLevelScreen> {
public:
    // What the player has been told of outlives the run, so that no level goes by with a game that is closed.
    static constexpr auto kKnownPreference = "KnownTeamStanding";

    static void MarkFields(Marks<TeamLevelScreen>&);

    // What the level has unlocked is announced when the player leaves the track.
    static void ShowLevelUp(int preLevel, int64_t preXP, int newLevel, int64_t newXP, const std::string& rewardId,
                            bool showGameModeUnlocked, bool showEventUnlocked, bool showClubsUnlocked);
    // Of a level that the team has reached since the last call, whatever paid the experience. What it had when the hub
    // first got to know it is not news.
    static void AttemptShowLevelUp();
    static void GetToKnowTeam();

    void OnBackPressed() override;
    void OnItemFocus() { UpdateFocus(false); }

    Ref<Text> titleText;
    Ref<ItemPanel> rewardsList;
    // It runs along all entries, and reaches a level in the middle of its entry.
    Ref<ProgressSlider> progressBar;
    Ref<Text> currentXPText;
    Ref<Text> encouragementText;
    Ref<ScrollView> scrollRect;
    Ref<Particles> confetti;

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;

    void SetupScreen();
    Ref<TeamLevelDetailsWidget> FocusedEntry() const;
    Routine CenterCurrentLevel();
    void UpdateFocus(bool force);
    void DoLevelUpAnimation(int preLevel, int newLevel, int64_t newXP);
    Routine PresentLevelUpRewards(float progressBarAnimDuration);

    // Entry i shows level i + 1, and the three levels here are such indexes.
    std::vector<Ref<TeamLevelDetailsWidget>> m_levelDetailItems;
    int m_focusLevel = 0;
    // The focus that was last brought into sight.
    int m_shownLevel = -1;
    int m_centeredLevel = -1;
    bool m_showGameModeUnlocked = false;
    bool m_showClubsUnlocked = false;

    BOOST_DESCRIBE_CLASS(TeamLevelScreen, (GameMenu),
                         (titleText, rewardsList, progressBar, currentXPText, encouragementText, scrollRect, confetti,
                          OnItemFocus),
                         (), ())
};

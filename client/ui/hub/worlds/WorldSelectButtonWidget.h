/*
 * Declares the page of a world and the salary cap reward that sits on it. CreateWorld gives a page
 * its index, and Refresh has to follow before anything is shown; it also sets up the reward. The
 * page offers its play button and its tween root to the owning screen, which decides what a tap
 * does and animates the page.
 */
#pragma once

#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

class DynamicImage;
class OverrideShader;
class ProgressBar;
class WinTrackWidget;

namespace engine {
class Button;
class RectTransform;
class Text;
} // namespace engine

// The rise of the salary cap that comes with a stadium, where the tuning has that. Stadiums count from world 1.
class WorldReward : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Without what the player has gained in other ways.
    static std::string SalaryCapText(int stadium);

    // May be called again at any time, since each call sets the whole state anew.
    void Setup(int worldIndex);
    // Does nothing when the stadium has been unlocked already.
    void Claim();

private:
    void StartWiggle();

    Ref<Button> m_claimButton;
    Ref<SceneObject> m_claimedCheckmark;
    Ref<SceneObject> m_unclaimedText;
    // What StartWiggle turns while the reward is out of reach.
    Ref<Transform> m_lock;
    Ref<SceneObject> m_lockOverlay;
    Ref<SceneObject> m_sheen;
    Ref<Text> m_beforeCost;
    Ref<Text> m_afterCost;
    Ref<Text> m_claimedCost;

    // Repeats until Setup kills it.
    Sequence m_wiggleSequence;
    // The world's index less one, kept by Setup so that Claim knows which stadium it is for.
    int m_stadium = 0;

    BOOST_DESCRIBE_CLASS(WorldReward, (Component), (Claim), (),
                         (m_claimButton, m_claimedCheckmark, m_unclaimedText, m_lock, m_lockOverlay, m_sheen,
                          m_beforeCost, m_afterCost, m_claimedCost))
};

// One page of the WorldSelectScreen: a world, what a match there costs and what it brings.
class WorldSelectButtonWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // A gain has its plus sign.
    static std::string GetTrophyAmountString(int amount);

    // Stores the index alone; it is checked against the list of worlds in Refresh.
    void CreateWorld(int worldIndex) { m_worldIndex = worldIndex; }
    void Refresh(const GameState&);
    void SetLocked(bool);
    // The page attaches no handler of its own in code: the screen adds one that knows the world's
    // index.
    Ref<Button> GetPlayButton() const { return m_playButton; }
    // The screen scales this up from nothing when the pages appear.
    Ref<RectTransform> GetTweenRoot() const { return m_container; }
    Routine DoWinTrackRewardPresentation();
    void OnInfoButtonClicked();

private:
    void ShowStakes(const GameState&);
    void ShowProgress(const GameState&);

    Ref<RectTransform> m_container;
    Ref<Button> m_playButton;
    Ref<DynamicImage> m_worldImage;
    Ref<SceneObject> m_lockedState;
    Ref<WinTrackWidget> m_winTrackWidget;
    Ref<Text> m_worldUnlockTrophyCountText;
    Ref<Text> m_worldNameText;
    Ref<Text> m_worldIndexText;
    Ref<Text> m_entryFeeButtonText;
    Ref<Text> m_trophyWinText;
    Ref<Text> m_trophyDrawText;
    Ref<Text> m_trophyLoseText;
    Ref<Text> m_coinsWinText;
    Ref<Text> m_medalsWinText;
    Ref<Text> m_xpWinText;
    Ref<Text> m_winTrackHeader;
    // Seen while the world is open, the opposite of m_lockedState.
    Ref<SceneObject> m_stadiumProgressionText;
    Ref<SceneObject> m_medalWinningNoticeText;
    Ref<ProgressBar> m_worldTrophyCountProgress;
    Ref<SceneObject> m_maxTrophiesText;
    Ref<OverrideShader> m_overrideShader;
    Ref<WorldReward> m_worldReward;

    // Refresh writes the wrapped value back here.
    int m_worldIndex = 0;

    BOOST_DESCRIBE_CLASS(WorldSelectButtonWidget, (Component), (OnInfoButtonClicked), (),
                         (m_container, m_playButton, m_worldImage, m_lockedState, m_winTrackWidget,
                          m_worldUnlockTrophyCountText, m_worldNameText, m_worldIndexText, m_entryFeeButtonText,
                          m_trophyWinText, m_trophyDrawText, m_trophyLoseText, m_coinsWinText, m_medalsWinText,
                          m_xpWinText, m_winTrackHeader, m_stadiumProgressionText, m_medalWinningNoticeText,
                          m_worldTrophyCountProgress, m_maxTrophiesText, m_overrideShader, m_worldReward))
};

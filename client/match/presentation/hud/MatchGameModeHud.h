#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

class GameModeData;
class GameModeRewardProgress;

namespace engine {
class Text;
}

// The score panel of the game modes: the total, the pitches that are left, and a strip with the way to each reward.
class MatchGameModeHud : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetActive(bool active) { Owner()->SetActive(active); }
    void ShowGameplayPanel(bool show) { gameplayPanel->SetActive(show); }
    void SetRulesTitleText(const std::string&);
    void SetRulesCounter(int total);
    void SetTotalScore(int totalScore);

    // The score that the player already has becomes the match's first hit.
    void Initialize(const std::shared_ptr<GameServerManager::GameStateApi>&, Ref<GameModeData>);
    // The gain begins with its sign. Without one only the total counts up.
    void UpdateScore(const std::string& scoreAcquired, int finalScore);
    void UpdateRewards(float score);
    Routine ShowBonusPitchText();

    void DEBUG_AddScore() { OnDebugScoreButtonPressed(); }
    void DEBUG_ConsumePitch() { OnDebugPitchesButtonPressed(); }

    Ref<SceneObject> gameplayPanel;
    Ref<Text> totalScoreText;
    // It rests at the origin of its parent.
    Ref<Text> scoreAcquiredText;
    Ref<Text> rulesTitle;
    Ref<Text> rulesCounter;
    Ref<RectTransform> rewardProgressContainer;
    // The highest threshold first.
    std::vector<Ref<GameModeRewardProgress>> rewardProgress;

    Event<> OnDebugScoreButtonPressed;
    Event<> OnDebugPitchesButtonPressed;

private:
    void OnEnable() override;

    void ShowCountedScore(float score);
    void FlyGain(const std::string& scoreAcquired);
    void ScrollRewards(float score);

    Ref<SceneObject> m_bonusPitchAdded;

    Ref<GameModeData> m_gamemode;
    // Of each threshold, when the match began.
    std::vector<bool> m_wasClaimed;
    int m_previousScore = 0;

    BOOST_DESCRIBE_CLASS(MatchGameModeHud, (Component),
                         (gameplayPanel, totalScoreText, scoreAcquiredText, rulesTitle, rulesCounter,
                          rewardProgressContainer, rewardProgress, DEBUG_AddScore, DEBUG_ConsumePitch),
                         (), (m_bonusPitchAdded))
};

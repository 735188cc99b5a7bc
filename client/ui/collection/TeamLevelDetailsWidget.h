#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

namespace engine {
class Button;
class Text;
} // namespace engine

class DynamicImage;

// One level of the team's track. It grows as it nears the middle of the screen.
class TeamLevelDetailsWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Populate(std::shared_ptr<GameServerManager::GameStateApi>, int level);

    bool IsCenteredItem() const { return m_isCentered; }
    int GetXPRequired() const { return m_xpRequired; }
    bool IsRewardPending() const;

    void OverrideLevelReachedDisplay(bool visible) { levelReachedDisplay->SetActive(visible); }
    void OverrideRewardClaimedDisplay(bool visible) { rewardClaimedDisplay->SetActive(visible); }
    void OverrideClaimRewardDisplay(bool visible) { claimRewardButton->SetActive(visible); }
    // Answers its seconds.
    float DoLevelUpSlamAnim();

    void OnClickRewardItem();
    void OnClaimRewardItem();

    Ref<Text> levelText;
    Ref<Text> xpRequiredText;
    Ref<SceneObject> levelReachedDisplay;
    Ref<SceneObject> rewardClaimedDisplay;
    Ref<SceneObject> claimRewardButton;
    Ref<DynamicImage> rewardImage;
    Ref<Button> rewardButton;
    Ref<SceneObject> salaryCapDisplay, fielderCountDisplay, energyDisplay;
    Ref<Text> oldSalaryCap, oldFielderCount, oldEnergyCount;
    Ref<Text> newSalaryCap, newFielderCount, newEnergyCount;
    Ref<Transform> scalingContainer;
    float minContainerScale = 0.9f;
    bool isVertical = true;

private:
    void OnUpdate() override;

    std::string PendingRewardId() const;
    void ShowGains();
    void ShowRewardImage();

    std::shared_ptr<GameServerManager::GameStateApi> m_gamestate;
    int m_levelIndex = 0;
    // A crate's key.
    std::string m_levelUpReward;
    int m_xpRequired = 0;
    bool m_isCentered = false;

    BOOST_DESCRIBE_CLASS(TeamLevelDetailsWidget, (Component),
                         (levelText, xpRequiredText, levelReachedDisplay, rewardClaimedDisplay, claimRewardButton,
                          rewardImage, rewardButton, salaryCapDisplay, fielderCountDisplay, energyDisplay, oldSalaryCap,
                          oldFielderCount, oldEnergyCount, newSalaryCap, newFielderCount, newEnergyCount,
                          scalingContainer, minContainerScale, isVertical, OnClickRewardItem, OnClaimRewardItem),
                         (), ())
};

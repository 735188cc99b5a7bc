/*
 * Declares the achievement list and its rows. The screen fills each row by id and connects its
 * reward callback; the row then does its own claiming and passes the amount and itself back. The
 * screen uses that reference to start the currency animation at the row's icon.
 */
#pragma once

#include "client/ui/framework/GameMenu.h"

class ItemPanel;

namespace engine {
class ScrollView;
class Slider;
} // namespace engine

// One achievement, at the step that is next.
class AchievementWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Populate(const std::string& id);
    // Answers from the button's own active flag, so it is as fresh as the last Populate and says
    // nothing useful before the first.
    bool CanClaim() const { return m_claimButton->IsActiveSelf(); }
    Ref<Transform> GetCalloutTransform() const { return m_calloutLocation; }
    Ref<Transform> GetCurrencyIcon() const { return m_currencyIcon; }

    void OnClaimButtonClicked();
    void Debug_IncreaseAchievementStat();

    // With the gems.
    Callback<int64_t, AchievementWidget&> OnRewardClaimed;

private:
    // A requirement of 0 stands for an achievement with no step left.
    void SetProgress(int64_t current, int requirement);

    Ref<Text> m_title, m_description, m_progressText, m_rewardText, m_claimRewardText;
    Ref<Slider> m_slider;
    Ref<Transform> m_currencyIcon, m_calloutLocation;
    Ref<SceneObject> m_rewardViewContainer, m_claimButton, m_completeBanner, m_debugButton;

    // Set by Populate and used by both button handlers, so a row must be populated before it can
    // be pressed.
    std::string m_achievementId;

    BOOST_DESCRIBE_CLASS(AchievementWidget, (Component), (OnClaimButtonClicked, Debug_IncreaseAchievementStat), (),
                         (m_title, m_description, m_progressText, m_rewardText, m_claimRewardText, m_slider,
                          m_currencyIcon, m_calloutLocation, m_rewardViewContainer, m_claimButton, m_completeBanner,
                          m_debugButton))
};

// The achievements: those to claim, those under way, and those that are complete.
class AchievementsScreen : public GameMenu<AchievementsScreen> {
    // Private here, as no access is given, but still reachable through the base class's virtual
    // calls.
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void Init();
    void ShowCompletedCount();
    void ShowCallout();
    void OnRewardClaimed(int64_t total, AchievementWidget&);

    Ref<ItemPanel> m_achievementsContainer;
    Ref<Text> m_achievementsCountText;
    Ref<ScrollView> m_scrollRect;

    BOOST_DESCRIBE_CLASS(AchievementsScreen, (GameMenu), (), (),
                         (m_achievementsContainer, m_achievementsCountText, m_scrollRect))
};

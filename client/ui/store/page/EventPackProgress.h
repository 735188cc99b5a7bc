#pragma once

#include "client/rules/core/state/EventRewardTierInfo.h"
#include "client/ui/framework/DialogScreen.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/store/page/EventRewardsUtil.h"

class CardPackProgressHandle;
class ItemPanel;
class ProgressWidget;

// The tiers of the event pack as markers on a bar, with the packs opened and the time left: the template
// EventPackLadder.
class EventPackLadder : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Begins so many purchases back, and counts up from there.
    void DisplayPackProgress(const GameServer::EventRewardTierInfo&, int purchasesToAnimate,
                             Callback<> onAnimated = {});
    bool HasReachedAnotherTier() const { return m_currentTier != m_startingTier; }

private:
    void OnWake() override;
    void OnDisable() override { m_animation.Kill(); }

    void PlaceMarkers(const GameServer::EventRewardTierInfo&);
    void ShowCount(float count);
    void OnTimer(const EventRewardsUtil::UpdateTimerEvent& timer) { timer.ShowOn(*m_cardPackTimer); }

    Ref<ProgressWidget> m_scoreSlider;
    Ref<ItemPanel> m_markers;
    Ref<TimerText> m_cardPackTimer;
    Ref<Text> m_purchasedCountText;

    std::vector<Ref<CardPackProgressHandle>> m_packs;
    std::vector<int> m_thresholds;
    int m_startingTier = -1;
    int m_currentTier = -1;
    Tween m_animation;

    BOOST_DESCRIBE_CLASS(EventPackLadder, (Component), (), (),
                         (m_scoreSlider, m_markers, m_cardPackTimer, m_purchasedCountText))
};

class EventPackProgressPopupScreen : public MenuOf<EventPackProgressPopupScreen, DialogScreen> {
public:
    // As a presentation it counts up the last pack.
    static void Show(bool isPresentation);
    static void ShowAfterPurchase() { Show(true); }

private:
    void OnOpen() override;
    void OnClose() override;

    void DisplayPackProgress(bool isPresentation);
    void OnRenewed(const EventRewardsUtil::UpdateEventPack&) { DisplayPackProgress(false); }

    Ref<EventPackLadder> m_ladder;

    BOOST_DESCRIBE_CLASS(EventPackProgressPopupScreen, (DialogScreen), (), (), (m_ladder))
};

// The ladder on another screen, with the way to the store. It counts up the packs bought since it last did.
class EventCardPackWidget : public GameMenuWidget {
public:
    void BuyPackClicked();

private:
    void OnOpen() override;

    void DisplayPackProgress();
    void OnRenewed(const EventRewardsUtil::UpdateEventPack&) { DisplayPackProgress(); }

    Ref<EventPackLadder> m_ladder;
    Ref<SceneObject> m_buttonPip;
    Ref<Text> m_descriptionText, m_buttonText;

    BOOST_DESCRIBE_CLASS(EventCardPackWidget, (GameMenuWidget), (BuyPackClicked), (),
                         (m_ladder, m_buttonPip, m_descriptionText, m_buttonText))
};

#pragma once

#include "client/ui/framework/GameMenu.h"

class CardPackContents;
class MatchWinCrateInfo;
class PerksInfoWidget;

namespace engine {
class Text;
}

// What the crate in one slot may hold, and the ways to get it open: waiting, videos and gems.
class OpenMatchWinCratePopupScreen : public GamePopup<OpenMatchWinCratePopupScreen> {
public:
    using D_OnOpenCrateButton = Event<>;

    // The timer was started or the crate opened.
    static inline D_OnOpenCrateButton OnMainButtonPressed;
    static void Reload() { OnMainButtonPressed.Clear(); }

    static void Show(int crateSlotIndex);
    // Empty until the popup is made.
    static Ref<RectTransform> GetBlockingArea(int index);

    void OnStartTimerButton();
    void OnOpenCrateButton();
    void OnWatchAdButtonClicked();
    void OnDailyRewardOfferButtonClicked();

private:
    void OnRefresh() override;

    void SetupScreen(int crateSlotIndex);
    bool ShouldPromoteDailyRewards() const;
    void WatchAd(void (*reward)(int crateSlotIndex), const std::string& placementName);
    static void OnAdCallback_SpeedUpVideo(int crateSlotIndex);
    static void OnAdCallback_AddExtraCards(int crateSlotIndex);

    Ref<RectTransform> m_dialogPanel;
    Ref<Text> m_titleText;
    Ref<MatchWinCrateInfo> m_matchWinCrate;
    Ref<CardPackContents> m_cardPackContents;
    Ref<PerksInfoWidget> m_perkInfoWidget;
    Ref<Transform> m_calloutLocation;
    Ref<SceneObject> m_dailyRewardPromoteContainer;
    // The two faces of the video's button.
    Ref<SceneObject> m_addCardsOffer;
    Ref<SceneObject> m_timerOffer;
    std::vector<Ref<RectTransform>> m_blockingAreas;
    int m_crateSlotIndex = -1;

    BOOST_DESCRIBE_CLASS(
        OpenMatchWinCratePopupScreen, (GamePopup),
        (OnStartTimerButton, OnOpenCrateButton, OnWatchAdButtonClicked, OnDailyRewardOfferButtonClicked), (),
        (m_dialogPanel, m_titleText, m_matchWinCrate, m_cardPackContents, m_perkInfoWidget, m_calloutLocation,
         m_dailyRewardPromoteContainer, m_addCardsOffer, m_timerOffer, m_blockingAreas))
};

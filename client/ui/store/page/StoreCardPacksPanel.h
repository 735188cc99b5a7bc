#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/page/EventRewardsUtil.h"
#include "engine/tween/Tween.h"

class CurrencyText;
class DynamicImage;
class FreeCrateUI;
class GachaCard;
class ItemPanel;
class PipWidget;
class TimerText;
struct GachaPool;

namespace engine {
class PageSnap;
}

// One page of the packs' carousel.
class StoreCardPackPurchaseItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetIcon(const std::string& spriteName);
    void ShowGlow(bool show, bool animate);
    void ShowFx(bool show) { m_fx_front->SetActive(show); }
    void SetOnClickCallback(const Callback<>& action) { m_onClickCallback = action; }
    void OnClicked() { m_onClickCallback(); }

private:
    Ref<DynamicImage> m_crateIcon;
    Ref<Graphic> m_glow;
    Ref<SceneObject> m_fx_front;

    Callback<> m_onClickCallback;
    Tween m_glowFade;

    BOOST_DESCRIBE_CLASS(StoreCardPackPurchaseItem, (Component), (OnClicked), (), (m_crateIcon, m_glow, m_fx_front))
};

// The store's tab of card packs: a carousel, and around it the contents and the price of the selected pack.
class StoreCardPacksPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The event pack has reached a better tier.
    struct ShowEventCardFX : EventManager::BaseEvent {};

    void ScrollToSection(StoreScreen::StoreSection);
    // For the next time that it shows.
    void ResetCurrentPackIndex() { m_currentPackIndex = 0; }
    // What the selected pack is paid with, in the header's one counter that switches.
    void ShowCurrencyInHeader() const;

    // A pack that is not selected is only paged to.
    void PurchaseButtonClicked(const std::string& productKey);
    void OnPurchaseButtonClicked();
    void OnMultiPurchaseButtonClicked();
    void OnCardPackInfoClicked();
    void OnPurchaseEventPackInfoClicked();
    void OnPennantRaceButtonPressed();

private:
    struct Pack;
    // So many packs for this price.
    struct Pull {
        int count = 1;
        GameServer::CurrencyDict cost;
    };

    void OnWake() override;
    void OnEnable() override;

    void ListPacks();
    void ShowGameModeButton();
    Routine DoCalloutsCheck();

    Pack PackOf(const std::string& productKey) const;
    Pack SelectedPack() const;
    Ref<StoreCardPackPurchaseItem> Page(int index) const;
    int FreePackIndex() const;
    void OnCardPackChange(int index);
    void UpdateCard();
    void UpdateFreeCratePip();
    void UpdateHeader(const Pack&, const GachaPool&);
    void UpdatePreviewItems(const Pack&, const GachaPool&);
    void UpdatePrice(const Pack&);

    void AskToBuy(const Pack&, const Pull&);
    static void OnCardPackPurchase(const Pack&, const Pull&);

    void OnEventTimer(const EventRewardsUtil::UpdateTimerEvent&);
    void OnEventPackRenewed(const EventRewardsUtil::UpdateEventPack&);
    void OnEventTierReached(const ShowEventCardFX&);

    Ref<Text> m_cardPackTitle, m_cardPackDescription, m_singlePullText, m_multiPullText;
    Ref<Button> m_purchaseInfoButton, m_purchaseButton, m_singlePullButton, m_multiPullButton;
    Ref<CurrencyText> m_currencyText, m_singleCurrencyText, m_multiCurrencyText;
    Ref<SceneObject> m_gameModeButton, m_multiPullContainer, m_eventResetTimer;
    Ref<DynamicImage> m_eventIcon;
    Ref<ItemPanel> m_previewItems, m_itemPanel;
    Ref<PageSnap> m_carousel;
    Ref<FreeCrateUI> m_freeCrateUI;
    Ref<TimerText> m_eventResetTimerText;
    Ref<Button> m_leftArrow, m_rightArrow;
    Ref<PipWidget> m_leftArrowPip, m_rightArrowPip;

    std::string m_eventPackKey;
    std::vector<std::string> m_cardPackProductKeys;
    int m_currentPackIndex = 0;

    BOOST_DESCRIBE_CLASS(StoreCardPacksPanel, (Component),
                         (OnPurchaseButtonClicked, OnMultiPurchaseButtonClicked, OnCardPackInfoClicked,
                          OnPurchaseEventPackInfoClicked, OnPennantRaceButtonPressed),
                         (),
                         (m_cardPackTitle, m_cardPackDescription, m_singlePullText, m_multiPullText,
                          m_purchaseInfoButton, m_purchaseButton, m_singlePullButton, m_multiPullButton, m_currencyText,
                          m_singleCurrencyText, m_multiCurrencyText, m_gameModeButton, m_multiPullContainer,
                          m_eventResetTimer, m_eventIcon, m_previewItems, m_itemPanel, m_carousel, m_freeCrateUI,
                          m_eventResetTimerText, m_leftArrow, m_rightArrow, m_leftArrowPip, m_rightArrowPip))
};

#pragma once

#include "client/ui/crates/packs/GachaItemType.h"
#include "client/ui/framework/GameMenu.h"

class StoreCardPacksPanel;
class StoreCurrencyPanel;
class StoreItemsPanel;
class StoreOfferCurrencyPanel;
class StoreOffersPanel;
class Tab;
class TabSystem;

// Everything that is for sale, in tabs. Their panels do the selling; this opens the right one.
class StoreScreen : public GameMenu<StoreScreen> {
public:
    // Where it opens.
    enum class StoreSection {
        None,
        CardOffers,
        SpecialOffers,
        CosmeticDeals,
        FreePack,
        FreeStuff,
        CardPackOffers,
        BatOffers,
        EquipmentOffers,
        DailyRewardOffers,
        PremiumOffers,
        RegularOffers,
        EventPack,
        PremiumTokenOffers,
    };

    // Without arguments the tabs stay as they were.
    using GameMenu::Show;
    static void Show(bool playVendorVoice, StoreSection scrollSection, bool openDailyOffers);
    // Does nothing while the game is offline.
    static void AttemptShow(bool playVendorVoice, StoreSection scrollSection);
    // The index -1 stands for any offer of that id.
    static void OpenToSpecialOffer(bool playVendorVoice, const std::string& offerId, int offerIndex);
    static void OpenToDailyRewards(bool playVendorVoice);

    static void ResetCurrentPackIndex();
    // These do nothing unless their panel shows: it fills itself when it next does.
    static void RefreshItemsPanel();
    static void RefreshOffersPanel();
    static void ShowItemPurchasePopup(const std::string& id, GachaItemType);
    // The daily items of that type. None unless their tab shows.
    static std::vector<std::string> ItemsOnDisplay(GachaItemType);

    void ScrollToSection(StoreSection, const Callback<>& scrollCompleteCB = {});
    bool IsOnItemsTab() const;
    int GetActiveCardOfferCount() const;

    void OpenChainVideoScreen();
    void OnBackPressed() override;

    // The alternative layout, with offers and currencies on one tab.
    bool isABTest = false;

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void FitValidArea();
    void Init();
    void Greet();
    void LandOn(StoreSection);
    Routine YieldScrollToSection(StoreSection, bool openDailyOffers);
    Routine UpdateItemsTabPip();
    void OnTabSwitched(int tabIndex, int previousTabIndex);
    Ref<StoreOffersPanel> OffersPanelOfLayout() const;

    Ref<RectTransform> m_validArea;
    Ref<SceneObject> m_itemsTabPipWidget;
    Ref<TabSystem> m_tabSystem;
    Ref<Tab> m_offerCurrencyTab, m_cardPacksTab, m_itemsTab, m_offersTab, m_currencyTab;
    Ref<StoreOfferCurrencyPanel> m_offerCurrencyPanel;
    Ref<StoreCardPacksPanel> m_cardPacksPanel;
    Ref<StoreItemsPanel> m_itemsPanel;
    Ref<StoreOffersPanel> m_offersPanel;
    Ref<StoreCurrencyPanel> m_currencyPanel;

    bool m_canPlayEnterStoreVendorVoice = true;
    RoutineHandle m_itemsTabPipRoutine;

    BOOST_DESCRIBE_CLASS(StoreScreen, (GameMenu), (isABTest, OpenChainVideoScreen), (),
                         (m_validArea, m_itemsTabPipWidget, m_tabSystem, m_offerCurrencyTab, m_cardPacksTab, m_itemsTab,
                          m_offersTab, m_currencyTab, m_offerCurrencyPanel, m_cardPacksPanel, m_itemsPanel,
                          m_offersPanel, m_currencyPanel))
};

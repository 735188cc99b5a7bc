#pragma once

#include "client/ui/crates/reveal/RevealCallback.h"
#include "client/ui/framework/ILockHeader.h"
#include "client/ui/store/page/StoreCardItem.h"

class ItemPanel;
class PurchasePopupScreenAdjacentArrows;
class SpecialAbilityPanel;

// One of the store's daily items with its stats. A card or a piece of gear is bought in place, and a bat with a reveal.
class StoreItemPurchasePopupScreen : public GamePopup<StoreItemPurchasePopupScreen>, public ILockHeader {
public:
    using OfferData = StoreCardItem::OfferData;
    using StoreItemType = StoreCardItem::StoreItemType;

    static void Show(const std::string& cardId, const OfferData&, StoreItemType, bool isFreeItem);
    // The callback follows the reveal of this one purchase, and is dropped when the popup closes without it.
    static void ShowAimBat(const std::string& batId, const RevealCallback& OverridePurchaseCallback);

    void OnPurchaseButtonClicked();
    void OnClaimButtonClicked();
    void OnCloseButtonClicked() override;
    void OnBackPressed() override { OnCloseButtonClicked(); }

private:
    struct Item {
        std::string id;
        OfferData offer;
        StoreItemType type = StoreItemType::PlayerCard;
        bool isFree = false;
        bool isAimBat = false;
        RevealCallback onPurchased;
    };

    static void Show(Item);
    // With the stock that is left now.
    static void ShowAgain(Item);

    void OnRefresh() override;

    void PopulateStats();
    void ShowPlayerCard();
    void ShowBat();
    void ShowEquipment();
    void ShowPurchaseArea();
    bool CloseIfUnavailable();
    void Purchase();
    void PurchaseBat();

    Ref<RectTransform> m_dialogPanel;
    Ref<Text> m_titleText;
    Ref<ItemPanel> m_batStatInfoList, m_jerseyStatInfoList, m_playerStatsPanel, m_helmetGloveStatsPanel,
        m_hitPossiblityPanel;
    Ref<SceneObject> m_cardStatsContainer, m_hitPossibilities, m_noBonusesDisplayContainer;
    Ref<SpecialAbilityPanel> m_specialAbilityPanel;
    Ref<StoreCardItem> m_card;
    Ref<Text> m_inStockText;
    Ref<CurrencyText> m_priceText;
    // Its object is the whole price button.
    Ref<OverrideShader> m_priceOverrideShader;
    Ref<SceneObject> m_claimButton, m_freeItemTimerContainer;
    Ref<PurchasePopupScreenAdjacentArrows> m_arrowButtons;

    Item m_item;

    BOOST_DESCRIBE_CLASS(StoreItemPurchasePopupScreen, (GamePopup), (OnPurchaseButtonClicked, OnClaimButtonClicked), (),
                         (m_dialogPanel, m_titleText, m_batStatInfoList, m_jerseyStatInfoList, m_playerStatsPanel,
                          m_helmetGloveStatsPanel, m_hitPossiblityPanel, m_cardStatsContainer, m_hitPossibilities,
                          m_noBonusesDisplayContainer, m_specialAbilityPanel, m_card, m_inStockText, m_priceText,
                          m_priceOverrideShader, m_claimButton, m_freeItemTimerContainer, m_arrowButtons))
};

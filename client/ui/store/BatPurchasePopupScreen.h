#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/ILockHeader.h"
#include "engine/math/Color.h"

class BatBonusDisplayWidget;
class DynamicImage;
class ItemPanel;
class PurchasePopupScreenAdjacentArrows;
class StorePurchaseItemButton;

namespace GameServer {
struct Purchase;
}

// One bat of the store: what it does, its packs with their prices, and the way into the player's hands.
class BatPurchasePopupScreen : public GamePopup<BatPurchasePopupScreen>, public ILockHeader {
public:
    static void Show(const std::string& batId);
    // For a bat that an event features: the store's offer for money that has it, if there is one, goes first.
    static void ShowFeatured(const std::string& batId);
    // Of the smallest price factor, unless two packs share it.
    static std::optional<int> BestDiscountIndex(const std::vector<float>& factors);

    void OnSwapClicked();

    Ref<Text> titleText, totalText, availableText;
    Ref<ItemPanel> optionInfoList, statInfoList;
    Ref<DynamicImage> batImage;
    Ref<Button> swapButton;
    Color activeTextColor, unavailableTextColor;
    Ref<SceneObject> eventBonusBadge, noBonusesDisplayContainer;
    Ref<BatBonusDisplayWidget> batBonusDisplay;
    Ref<PurchasePopupScreenAdjacentArrows> arrowButtons;

private:
    void OnRefresh() override;
    void OnClose() override;

    void Populate();
    void UpdateDisplay();
    void FillOption(Ref<StorePurchaseItemButton>, int index, bool isBestValue);
    void OnPurchased(const GameServer::Purchase&);
    void UpdateSwapButtonDisplay();
    void CalloutCheck();

    std::string m_batId;
    Ref<StorePurchaseItemButton> m_freeBat;
    bool m_justMadePurchase = false;

    BOOST_DESCRIBE_CLASS(BatPurchasePopupScreen, (GamePopup),
                         (titleText, totalText, availableText, optionInfoList, statInfoList, batImage, swapButton,
                          activeTextColor, unavailableTextColor, eventBonusBadge, noBonusesDisplayContainer,
                          batBonusDisplay, arrowButtons, OnSwapClicked),
                         (), ())
};

// Slides in to advertise a bat with the coins that it adds in a bat tournament.
class BatOfferButton : public GameMenuWidget {
public:
    void ShowOffer(bool show, const std::string& batId, const std::string& tournamentKey);
    void OnClickBatOffer() { BatPurchasePopupScreen::ShowFeatured(m_batId); }

    Ref<Text> titleText, countText, badgeText;
    Ref<DynamicImage> batImage;
    // At 0 it comes from the left, else from the right.
    int offerIndex = 0;

private:
    void OnFirstOpen() override;

    std::string m_batId;
    Vector2 m_startPos, m_hidePos;

    BOOST_DESCRIBE_CLASS(BatOfferButton, (GameMenuWidget),
                         (titleText, countText, badgeText, batImage, offerIndex, OnClickBatOffer), (), ())
};

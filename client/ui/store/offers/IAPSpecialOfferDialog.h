#pragma once

#include "client/rules/economy/IAPFunctions.h"
#include "client/ui/store/offers/SpecialOfferDialog.h"

class CardPackImageWidget;
class EquipmentImageWidget;
class OverrideShader;

namespace engine {
class Image;
}

// Shows what one product of an offer gives, and sells it for money.
class IAPSpecialOfferDialog : public SpecialOfferDialog {
public:
    static void MarkFields(Marks<IAPSpecialOfferDialog>&);

    void PurchaseItem() override;
    void ShowPurchaseDialog() override;
    // Comes after the set-up, which switches it off.
    virtual void SetIsInScrollList(bool isInScroll);
    // Does nothing without a `soldOutShader`. The next set-up undoes the price, not the look.
    void SetSoldoutState(bool soldout);

    void ShowCrateDetails();
    void ShowBatDetails();

    Ref<CardPackImageWidget> cardPackItem;
    std::vector<Ref<CardPackImageWidget>> bonusCardPackItems;
    Ref<EquipmentImageWidget> equipmentItem;
    std::vector<Ref<EquipmentImageWidget>> bonusEquipmentItems;
    Ref<SceneObject> premiumCurrencyItem, regularCurrencyItem, ticketCurrencyItem;
    Ref<Text> premiumCurrencyCount, regularCurrencyCount, ticketCurrencyCount;
    Ref<SceneObject> adPassItem;
    Ref<BatItemDisplayWidget> batItem;
    Ref<SceneObject> cardItemContainer;
    Ref<Image> cardItem;
    Ref<Text> cardItemCount;
    Ref<Button> clickableDialogButton;
    // Bonus packs fill the places that the other items leave. Below 1, none is laid out.
    int maxVisibleItems = -1;
    // Its parent is the badge.
    Ref<Text> multiplierBadgeText;
    Ref<OverrideShader> soldOutShader;
    // Its parent is the banner.
    Ref<Text> accelerateText;
    Ref<SceneObject> noAdsIcon;
    Ref<Image> titleIcon;

protected:
    using IAPProduct = GameServer::IAPFunctions::IAPProduct;
    // A host sets its dialog up anew whenever the loading screen leaves, so a handler must not count on the dialog.
    using SuccessHandler = Callback<const std::string& /*pendingRewardId*/, const Rewards&>;

    void OnSetupScreen(const SalesOfferData&) override;
    virtual SuccessHandler OnIAPSuccess() const;

    IAPProduct ProductAt(int offerIndex) const;
    void SetIAPInfo(const IAPProduct&, bool purchaseable);
    void Buy(const IAPProduct&, const SuccessHandler&, bool reportsClaim = true);
    // Reports the sale of that product.
    Callback<> OnIAPComplete(const IAPProduct&) const;
    void GreyOut(bool isGrey);
    void ShowCard(Ref<SceneObject> container, Ref<Image> picture, const std::string& cardId) const;
    void ShowPack(Ref<CardPackImageWidget>, const std::string& crateKey) const;

    IAPProduct m_iap;
    std::string m_crateKey;

private:
    virtual void ShowPrices();
    // These answer how many items they show.
    int ShowCurrenciesAndBats();
    int ShowAdPass();
    int ShowCrate();
    void ShowEquipment();
    void ShowBonusCrates(int visibleItems);
    void ShowAccelerator();

    bool m_isPurchaseable = true;

    BOOST_DESCRIBE_CLASS(IAPSpecialOfferDialog, (SpecialOfferDialog),
                         (cardPackItem, bonusCardPackItems, equipmentItem, bonusEquipmentItems, premiumCurrencyItem,
                          regularCurrencyItem, ticketCurrencyItem, premiumCurrencyCount, regularCurrencyCount,
                          ticketCurrencyCount, adPassItem, batItem, cardItemContainer, cardItem, cardItemCount,
                          clickableDialogButton, maxVisibleItems, multiplierBadgeText, soldOutShader, accelerateText,
                          noAdsIcon, titleIcon, ShowCrateDetails, ShowBatDetails, ShowPurchaseDialog),
                         (), ())
};

// Stands for whichever dialog an offer asks for: each set-up puts a new one of that template in its place.
class IAPSpecialOfferDialogProxy : public IAPSpecialOfferDialog {
public:
    // An offer without a look is logged, and closes at once.
    void SetupScreen(const GameState&, const std::string& offerId, int offerIndex, bool triggerPurchase,
                     const Callback<>& onClose, const SuccessCallback& onSuccess) override;
    void AnimateOpen() override;
    void SetIsInScrollList(bool isInScroll) override;
    void PurchaseItem() override;
    void CancelLinking();

private:
    void OnDestroy() override { CancelLinking(); }

    Ref<IAPSpecialOfferDialog> m_linkedComponent;

    BOOST_DESCRIBE_CLASS(IAPSpecialOfferDialogProxy, (IAPSpecialOfferDialog), (), (), ())
};

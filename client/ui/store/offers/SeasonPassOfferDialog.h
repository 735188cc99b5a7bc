#pragma once

#include "client/ui/store/offers/IAPSpecialOfferDialog.h"

class PrizeDisplay;

// Sells the season pass, alone or with a head start. The offer lists its products in pairs: one without the ad pass,
// then the same with it.
class SeasonPassOfferDialog : public IAPSpecialOfferDialog {
public:
    struct OfferDisplayData {
        Ref<PrizeDisplay> prize;
        int premiumRewardIndex = 0;

        BOOST_DESCRIBE_CLASS(OfferDisplayData, (), (prize, premiumRewardIndex), (), ())
    };

    void PurchaseItem() override { Purchase(m_iap, false); }
    void PurchaseItem2() { Purchase(m_iap2.value(), true); }
    void OnNewPlayerInfoButtonPressed();

    std::vector<OfferDisplayData> displayItems;
    Ref<DynamicImage> background, border;
    Ref<Text> tierCountText, salaryCapDescription;
    Ref<SceneObject> salaryCapContainer, removeAdsContainer, adPassPurchasedContainer, newPlayerInfoButton;
    Ref<CurrencyButton> purchaseButton2;
    // What the second product adds. Its parent holds the button too.
    Ref<Text> purchaseButton2Text;
    int salaryCapIncreaseRewardIndex = 33;

private:
    struct HeadStart {
        std::optional<int> offerIndex;
        int64_t tickets = 0;
        bool isCatchUp = false;
    };

    void OnSetupScreen(const SalesOfferData&) override;
    HeadStart ChooseHeadStart() const;
    void ShowProducts(const HeadStart&);
    void ShowPrices() override;
    void ShowHeadStart(const HeadStart&);
    void ShowRewards();
    void ShowSalaryCap(int permanentIncrease);
    void Purchase(const IAPProduct&, bool isAccelerator);

    std::optional<IAPProduct> m_iap2;
    int m_tiersSkipped = 0;

    BOOST_DESCRIBE_CLASS(SeasonPassOfferDialog, (IAPSpecialOfferDialog),
                         (displayItems, background, border, tierCountText, salaryCapDescription, salaryCapContainer,
                          removeAdsContainer, adPassPurchasedContainer, newPlayerInfoButton, purchaseButton2,
                          purchaseButton2Text, salaryCapIncreaseRewardIndex, PurchaseItem2,
                          OnNewPlayerInfoButtonPressed),
                         (), ())
};

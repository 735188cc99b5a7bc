#pragma once

#include "client/ui/framework/GameMenu.h"
#include "client/ui/store/offers/SpecialOfferDialog.h"

class IAPSpecialOfferDialog;
class MultiDayOfferDialog;

// Hosts the dialog of an offer for money.
class SpecialOfferPurchasePopupScreen : public GamePopup<SpecialOfferPurchasePopupScreen>, public IHideBackButton {
public:
    // The index -1 is the primary one. `onSuccess` gets the rewards of a purchase, and none when the popup closes.
    static void Show(const std::string& offerId, int index, bool showBg,
                     const SpecialOfferDialog::SuccessCallback& onSuccess);

    void PurchaseItem();

private:
    void SetupScreen();
    Routine DelayedOpen();

    void OnRefresh() override;
    void OnClose() override;

    Ref<IAPSpecialOfferDialog> m_specialOfferDialog;
    Ref<SceneObject> m_stadiumBg;

    std::string m_offerId;
    int m_offerIndex = -1;
    SpecialOfferDialog::SuccessCallback m_onSuccessCallback;
    RoutineHandle m_opening;

    BOOST_DESCRIBE_CLASS(SpecialOfferPurchasePopupScreen, (GamePopup), (), (), (m_specialOfferDialog, m_stadiumBg))
};

// Hands out the day that is due of the multi-day offer.
class ClaimMultiDayRewardPopupScreen : public GamePopup<ClaimMultiDayRewardPopupScreen>, public IHideBackButton {
public:
    // There is one such offer, so its id is not looked at.
    static void Show(const std::string& offerId, int dayIndex, const Callback<>& actionToProceed);

private:
    void OnClose() override;

    Ref<MultiDayOfferDialog> m_multiDayOfferDialog;

    Callback<> m_actionToProceed;

    BOOST_DESCRIBE_CLASS(ClaimMultiDayRewardPopupScreen, (GamePopup), (), (), (m_multiDayOfferDialog))
};

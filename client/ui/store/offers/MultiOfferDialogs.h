#pragma once

#include "client/ui/store/offers/IAPSpecialOfferDialog.h"

class IAPTripleOfferEntry;

// One product that gives all those of its group.
class IAPSpecialOfferBuyAll : public IAPSpecialOfferDialog {
public:
    // It has only a button and a value badge.
    void SetupScreen(const GameState&, const std::string& offerId, int offerIndex, bool triggerPurchase,
                     const Callback<>& onClose, const SuccessCallback& onSuccess) override;
    void SetUnavailableState(bool unavailable) { GreyOut(unavailable); }

private:
    BOOST_DESCRIBE_CLASS(IAPSpecialOfferBuyAll, (IAPSpecialOfferDialog), (), (), ())
};

// Three products side by side, each in a dialog of its own.
class MultiOfferDialog : public IAPSpecialOfferDialog {
public:
    static void MarkFields(Marks<MultiOfferDialog>&);

    std::vector<Ref<DynamicImage>> titleImages;
    std::vector<Ref<IAPSpecialOfferDialog>> offers;
    Ref<IAPSpecialOfferBuyAll> buyAllOffer;

private:
    void OnSetupScreen(const SalesOfferData&) override;
    void ShowTitleImages(const std::vector<std::string>& iapKeys);
    void ShowBuyAll();

    BOOST_DESCRIBE_CLASS(MultiOfferDialog, (IAPSpecialOfferDialog), (titleImages, offers, buyAllOffer), (), ())
};

// Products in rows, under the banner of their event.
class MultiOfferDialogNew : public IAPSpecialOfferDialog {
public:
    std::vector<Ref<IAPTripleOfferEntry>> entries;
    Ref<DynamicImage> titleBanner;

private:
    void OnSetupScreen(const SalesOfferData&) override { RefreshOffers(); }
    void RefreshOffers();
    std::string BannerName() const;

    BOOST_DESCRIBE_CLASS(MultiOfferDialogNew, (IAPSpecialOfferDialog), (entries, titleBanner), (), ())
};

// Products in rows, of which each unlocks the next.
class TripleOfferDialog : public IAPSpecialOfferDialog {
    void OnSetupScreen(const SalesOfferData&) override;

    std::vector<Ref<IAPTripleOfferEntry>> m_entries;

    BOOST_DESCRIBE_CLASS(TripleOfferDialog, (IAPSpecialOfferDialog), (), (), (m_entries))
};

// One product in one row.
class GenericOfferDialog : public IAPSpecialOfferDialog {
public:
    Ref<IAPTripleOfferEntry> entry;

private:
    void OnSetupScreen(const SalesOfferData&) override;

    BOOST_DESCRIBE_CLASS(GenericOfferDialog, (IAPSpecialOfferDialog), (entry), (), ())
};

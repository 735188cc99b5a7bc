#pragma once

#include "client/ui/framework/GameMenu.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "client/ui/store/offers/SpecialOfferDialog.h"

class CurrencyText;

class CurrencyConversionSpecialOfferData : public SalesOfferData {
    BOOST_DESCRIBE_CLASS(CurrencyConversionSpecialOfferData, (SalesOfferData), (), (), ())
};

// A timed offer of coins for gems.
class CurrencyConversionSpecialOfferDialog : public SpecialOfferDialog {
public:
    static void MarkFields(Marks<CurrencyConversionSpecialOfferDialog>&);

    void PurchaseItem() override;
    void ShowPurchaseDialog() override;

    Ref<CurrencyText> regularCurrencyItem;
    // The coins that the price bought before.
    Ref<CurrencyText> previousPriceCurrencyText;

protected:
    void OnSetupScreen(const SalesOfferData&) override;

private:
    void OnUpdate() override;

    std::string m_storeItemId;

    BOOST_DESCRIBE_CLASS(CurrencyConversionSpecialOfferDialog, (SpecialOfferDialog),
                         (regularCurrencyItem, previousPriceCurrencyText), (), ())
};

class CurrencyConversionSpecialOfferPopupScreen : public GamePopup<CurrencyConversionSpecialOfferPopupScreen> {
public:
    static void Show(const std::string& offerId, bool showBg);
    void PurchaseItem() { m_specialOfferDialog->PurchaseItem(); }

private:
    void SetupScreen(const std::string& offerId, bool showBg);

    Ref<CurrencyConversionSpecialOfferDialog> m_specialOfferDialog;
    Ref<SceneObject> m_stadiumBg;

    BOOST_DESCRIBE_CLASS(CurrencyConversionSpecialOfferPopupScreen, (GamePopup), (), (),
                         (m_specialOfferDialog, m_stadiumBg))
};

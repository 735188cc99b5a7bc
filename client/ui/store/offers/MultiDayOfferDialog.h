#pragma once

#include "client/ui/store/offers/IAPSpecialOfferDialog.h"

// One day of a multi-day offer: the template OfferDay.
class OfferDayDisplay : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Ref<Text> dayTitle;
    Ref<SceneObject> checkmark;
    Ref<CardPackImageWidget> dayCardPackItem;
    Ref<SceneObject> dayCardItemContainer;
    Ref<Image> dayCardItem;
    Ref<Text> dayCardItemText;
    Ref<SceneObject> dayPremiumCurrencyItem, dayRegularCurrencyItem, dayEnergyCurrencyItem;
    Ref<Text> dayPremiumCurrencyText, dayRegularCurrencyText, dayEnergyCurrencyText;
    Ref<BatItemDisplayWidget> dayBatItem;

private:
    BOOST_DESCRIBE_CLASS(OfferDayDisplay, (Component),
                         (dayTitle, checkmark, dayCardPackItem, dayCardItemContainer, dayCardItem, dayCardItemText,
                          dayPremiumCurrencyItem, dayRegularCurrencyItem, dayEnergyCurrencyItem, dayPremiumCurrencyText,
                          dayRegularCurrencyText, dayEnergyCurrencyText, dayBatItem),
                         (), ())
};

// A product that is bought once and pays on several days. It sells it, or hands out the days that are due.
class MultiDayOfferDialog : public IAPSpecialOfferDialog {
public:
    // Ahead of the set-up.
    void SetIsClaim(bool claim);
    // Ticks the days before it.
    void SetDay(int dayIndex);
    void PurchaseItem() override;

    std::vector<Ref<OfferDayDisplay>> dayDisplayItems;

private:
    void OnSetupScreen(const SalesOfferData&) override;
    void ShowDay(const OfferDayDisplay&, int day);
    void ShowDayCrate(const OfferDayDisplay&, const std::string& crateKey);
    void ClaimPendingRewards();

    bool m_isClaim = false;

    BOOST_DESCRIBE_CLASS(MultiDayOfferDialog, (IAPSpecialOfferDialog), (dayDisplayItems), (), ())
};

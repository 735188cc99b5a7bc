/*
 * Declares the dialog that sells a bank's contents and the marker component that it places along
 * the bar. Widget fields are listed in the describe macros, and a new one has to be added there
 * for reflection to see it.
 */
#pragma once

#include "client/ui/store/offers/IAPSpecialOfferDialog.h"

class CalloutItem;
struct BankData;

namespace engine {
class Slider;
}

// A marker on the bank's bar.
class BankMilestone : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetValues(const std::string& badgeText, const std::string& milestoneValueText);

private:
    Ref<Text> m_badgeText, m_milestoneValueText;

    BOOST_DESCRIBE_CLASS(BankMilestone, (Component), (), (), (m_badgeText, m_milestoneValueText))
};

// Shows how full the bank is, and sells what it holds.
class BankOfferDialog : public IAPSpecialOfferDialog {
public:
    // Passes false for reportsClaim, since the success handler sends a report of its own for
    // banks.
    void PurchaseItem() override { Buy(m_iap, OnIAPSuccess(), false); }
    // Needs a dialog that has been set up, as the product is looked up by m_offerId.
    void ShowBank(const BankData&);

private:
    void OnSetupScreen(const SalesOfferData&) override;
    SuccessHandler OnIAPSuccess() const override;
    void ShowProgress(const BankData&);
    void ShowBadges(const BankData&);
    void ShowDescription(const BankData&);

    // Their parents are the badges.
    Ref<Text> m_bagBadgeValueText, m_buyButtonBadgeValueText;
    Ref<Slider> m_progressSlider;
    Ref<Text> m_progressText, m_descriptionText;
    // Must carry a BankMilestone, which ShowProgress takes from each copy.
    Ref<SceneObject> m_milestoneTemplate;
    // As wide as the bar.
    Ref<SceneObject> m_milestoneYPosition;
    // ShowDescription shows at most one of the two at a time.
    Ref<CalloutItem> m_purchaseButtonCallout, m_progressBarCallout;

    BOOST_DESCRIBE_CLASS(BankOfferDialog, (IAPSpecialOfferDialog), (), (),
                         (m_bagBadgeValueText, m_buyButtonBadgeValueText, m_progressSlider, m_progressText,
                          m_descriptionText, m_milestoneTemplate, m_milestoneYPosition, m_purchaseButtonCallout,
                          m_progressBarCallout))
};

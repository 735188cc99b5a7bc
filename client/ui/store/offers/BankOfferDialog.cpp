/*
 * Fills the bank's dialog from one BankData snapshot: price, bar with markers, multiplier badges,
 * and description with its callouts. Setup fetches the snapshot and passes it to ShowBank, which
 * can be called again with newer data, so old markers are destroyed and both callouts hidden
 * before new ones appear. Buying uses the base class, with a success handler that reports and
 * reveals in the bank's own way.
 */
#include "client/ui/store/offers/BankOfferDialog.h"

#include "client/common/Localization.h"
#include "client/services/Analytics.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/offers/BankData.h"
#include "client/ui/store/offers/OfferDialogParts.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "engine/assets/Instantiate.h"
#include "engine/controls/Slider.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(BankMilestone);
REGISTER_CLASS(BankOfferDialog);

using namespace OfferDisplay;

namespace {

void Say(Ref<CalloutItem> callout, const std::string& text)
{
    Show(callout, true);
    // Passes the callout's own position, so that its place in the layout decides where it points.
    callout->Show(callout->GetTransform()->Position(), text);
}

} // namespace

void BankMilestone::SetValues(const std::string& badgeText, const std::string& milestoneValueText)
{
    m_badgeText->SetText(badgeText);
    m_milestoneValueText->SetText(milestoneValueText);
}

void BankOfferDialog::OnSetupScreen(const SalesOfferData&)
{
    // The base's setup isn't called, so the crate, currency and ad pass displays are not filled
    // here.
    ShowBank(BankData::Of(m_offerId));
}

void BankOfferDialog::ShowBank(const BankData& bank)
{
    // The bank says which of the offer's products is for sale, and whether it can be bought yet.
    // It comes first, but the steps after it don't depend on it.
    SetIAPInfo(ProductAt(bank.OfferIndex), bank.Purchaseable);
    ShowProgress(bank);
    ShowBadges(bank);
    ShowDescription(bank);
}

void BankOfferDialog::ShowProgress(const BankData& bank)
{
    RectTransformExtension::DestroyChildren(m_milestoneYPosition);
    // Only milestones after the active one get a marker: with ActiveMilestone 1 and four
    // milestones, those at 2 and 3. The max keeps the index from starting below 0.
    for (int index = std::max(bank.ActiveMilestone + 1, 0); index < std::ssize(bank.Milestones); ++index) {
        const BankData::MilestoneData& milestone = bank.Milestones[index];
        if (milestone.Percent == 0)
            continue;
        const auto marker = Instantiate(m_milestoneTemplate, m_milestoneYPosition)->GetComponent<BankMilestone>();
        marker->SetValues(Format("X{0}", milestone.Multiplier), Format("{0:N0}", milestone.Value));
        // Equal minimum and maximum anchors pin the marker to one point of the bar: Percent 40
        // puts it at 0.4 of the width, however wide the bar is.
        const Vector2 place{static_cast<float>(milestone.Percent) / 100, 0.5f};
        marker->GetRectTransform()->SetAnchorMin(place);
        marker->GetRectTransform()->SetAnchorMax(place);
    }
    // 250 of 1000 gives 0.25. A Max of 0 would divide by zero, so the bar is shown empty.
    m_progressSlider->SetValue(bank.Max > 0 ? static_cast<float>(bank.Balance) / static_cast<float>(bank.Max) : 0);
    const char* counter = bank.IsFull() ? "PIGGY_BANK_COUNTER_MAX" : "PIGGY_BANK_COUNTER";
    m_progressText->SetText(Format(Localization::Get(counter), bank.Balance, bank.Max));
}

void BankOfferDialog::ShowBadges(const BankData& bank)
{
    const BankData::MilestoneData* milestone = bank.Milestone(bank.ActiveMilestone);
    ShowParent(m_bagBadgeValueText, milestone);
    // At milestone 0 the bag shows its multiplier, but the button has no badge yet.
    ShowParent(m_buyButtonBadgeValueText, milestone && bank.ActiveMilestone > 0);
    if (!milestone)
        return;
    m_bagBadgeValueText->SetText(Format("X{0}", milestone->Multiplier));
    m_buyButtonBadgeValueText->SetText(
        Format(Localization::Get("STORE_SPECIAL_OFFER_X_VALUE_2"), milestone->Multiplier));
}

void BankOfferDialog::ShowDescription(const BankData& bank)
{
    Show(m_purchaseButtonCallout, false);
    Show(m_progressBarCallout, false);
    const BankData::MilestoneData* reached = bank.Milestone(bank.ActiveMilestone);
    const BankData::MilestoneData* next = bank.Milestone(bank.ActiveMilestone + 1);

    // Fullness is tested first, so a full bank gets this text whatever its milestone is.
    if (bank.IsFull()) {
        m_descriptionText->SetText(Localization::Get("PIGGY_BANK_DESCRIPTION_TEXT_FULL"));
        Say(m_progressBarCallout, Format(Localization::Get("BEST_VALUE_TEXT"), bank.Max));
    } else if (bank.ActiveMilestone == 0 && next) {
        m_descriptionText->SetText(Format(Localization::Get("PIGGY_BANK_DESCRIPTION_TEXT_LOCKED"), next->Value));
        Say(m_purchaseButtonCallout, Localization::Get("EARN_MORE_COIN_BUBBLE_TEXT"));
    } else if (reached && (bank.ActiveMilestone == 1 || bank.ActiveMilestone == 2)) {
        m_descriptionText->SetText(
            Format(Localization::Get("PIGGY_BANK_DESCRIPTION_TEXT_MULTIPLIER"), reached->Multiplier));
        // Only milestone 1 promotes the next multiplier. Without a next milestone the text says 2.
        if (bank.ActiveMilestone == 1)
            Say(m_purchaseButtonCallout,
                Format(Localization::Get("MULTIPLIER_BUBBLE_TEXT"), next ? next->Multiplier : 2));
    }
}

BankOfferDialog::SuccessHandler BankOfferDialog::OnIAPSuccess() const
{
    // Captures copies instead of the dialog, which may be gone when the purchase succeeds or once
    // onClose has run.
    return [offerId = m_offerId, onClose = m_onCloseCallback,
            onComplete = OnIAPComplete(m_iap)](const std::string& pendingRewardId, const Rewards& rewards) {
        onClose();
        Analytics::piggyBankPurchased(pendingRewardId, rewards);
        Reveal(rewards, offerId, &OpenCrateScreen::ReturnToHubAfterComplete);
        onComplete();
    };
}

/*
 * Fills the shared part of an offer dialog from the store state and runs it until it closes.
 * SetupScreen stores the offer, its index and both callbacks first, since the texts, the countdown
 * and the report read them from the members, and hands over to the subclass in OnSetupScreen last.
 * The close button and the countdown both lead to AnimateClose, which runs the close callback once
 * the closing motion is complete. The same object may be set up again for another offer, so the
 * set-up undoes what closing did to the active flag, the touches and the button.
 */
#include "client/ui/store/offers/SpecialOfferDialog.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/audio/SoundBehaviours.h"
#include "client/common/Localization.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"

REGISTER_CLASS(SpecialOfferDialog);

using namespace GameServer;
using namespace OfferDisplay;

void SpecialOfferDialog::MarkFields(Marks<SpecialOfferDialog>& marks)
{
    using D = SpecialOfferDialog;
    // A template may leave these null, so the methods below test a text or a button before they
    // write to it.
    MarkOptional(marks, &D::dialogPanel, &D::closeButton, &D::timerText, &D::purchaseButton, &D::valueBadge,
                 &D::offerTitleText, &D::offerDescText, &D::offerMessageText, &D::purchaseLimitText, &D::titleImage,
                 &D::bannerImage);
}

void SpecialOfferDialog::SetupScreen(const GameState& gamestate, const std::string& offerId, int offerIndex,
                                     bool triggerPurchase, const Callback<>& onClose, const SuccessCallback& onSuccess)
{
    const StoreFunctions store = gamestate->Store();
    m_gamestate = gamestate;
    m_offerId = offerId;
    // Resolved once here, so that the texts, the pictures and the uid in reports go by a real
    // index and not by the -1 that a caller may pass.
    m_offerIndex = offerIndex == SalesOfferData::kPrimaryIndex ? store.GetSalesOfferPrimaryIndex(offerId) : offerIndex;
    m_onCloseCallback = onClose;
    m_onSuccessCallback = onSuccess;

    // It may be a pooled dialog that closed for another offer.
    Tweens::KillAll(GetTransform());
    GetTransform()->SetLocalScale({1, 1, 1});
    // AnimateClose left a reused dialog inactive. This has to come before the countdown, which
    // starts only in an active hierarchy.
    Owner()->SetActive(true);
    TakeTouches(true);
    BindPurchaseButton(triggerPurchase);
    Show(closeButton, static_cast<bool>(onClose));
    if (closeButton) {
        // Without the clearing, a dialog set up twice would run OnCloseClicked twice for one tap.
        closeButton->onClick.Clear();
        closeButton->onClick.Add(this, &SpecialOfferDialog::OnCloseClicked);
    }

    ShowTexts();
    const Ref<SalesOfferData> offerData = SalesOfferData::Of(m_offerId, m_offerIndex);
    ShowPicture(titleImage, offerData->TitleImage);
    ShowPicture(bannerImage, offerData->BannerImage);

    // The routine of an earlier set-up would otherwise run on beside the new one and could close
    // the dialog.
    m_countdown.Stop();
    // The owner was made active above, so this test fails only under an inactive parent. Such a
    // dialog has no countdown until it is set up again.
    if (showTimer && Owner()->IsActiveInHierarchy())
        m_countdown = StartRoutine(CountDown());
    Analytics::SalesOfferDisplay(m_offerId, OfferUid());
    OnSetupScreen(*offerData);
}

void SpecialOfferDialog::BindPurchaseButton(bool triggerPurchase)
{
    if (!purchaseButton)
        return;
    // AnimateClose switches the button off, so a reused dialog needs it back on.
    purchaseButton->SetButtonInteractable(true);
    ClickSoundBehaviour::OnTap(purchaseButton, {this, triggerPurchase ? &SpecialOfferDialog::PurchaseItem
                                                                      : &SpecialOfferDialog::ShowPurchaseDialog});
}

void SpecialOfferDialog::ShowTexts()
{
    const StoreFunctions store = m_gamestate->Store();
    const std::string& stadium = store.GetSalesOfferDescriptionSubsTextId(m_offerId, m_offerIndex);
    const std::string& message = store.GetSalesOfferMessageTextId(m_offerId, m_offerIndex);
    const int limit = store.GetSalesOfferPurchaseLimit(m_offerId);

    if (offerTitleText)
        offerTitleText->SetText(TextOf(store.GetSalesOfferTitleTextId(m_offerId, m_offerIndex)));
    // A description without a stadium id gets nothing in place of {STADIUM_NAME}, and no empty id
    // is looked up.
    if (offerDescText)
        offerDescText->SetText(Replace(TextOf(store.GetSalesOfferDescriptionTextId(m_offerId, m_offerIndex)),
                                       "{STADIUM_NAME}", stadium.empty() ? "" : Localization::Get(stadium)));
    if (offerMessageText)
        offerMessageText->SetText(TextOf(message));
    if (purchaseLimitText)
        purchaseLimitText->SetText(Format(Localization::Get("OFFER_PURCHASE_LIMIT"), limit));
    Show(offerMessageText, !message.empty());
    // At a limit of 0 the text has been filled in above all the same, but it stays hidden.
    Show(purchaseLimitText, limit > 0);
    ShowValueBadge(store.GetSalesOfferValueBadgeTextId(m_offerId, m_offerIndex),
                   store.GetSalesOfferValueBadgeNumberText(m_offerId, m_offerIndex));
}

// The term alone decides whether the badge shows: a number without a term stays hidden.
void SpecialOfferDialog::ShowValueBadge(const std::string& term, const std::string& number)
{
    if (valueBadge)
        valueBadge->SetText(ValueBadgeText(term, number));
    ShowParent(valueBadge, !term.empty());
}

Routine SpecialOfferDialog::CountDown()
{
    const std::string finalFormat = timerTextLocId.empty() ? "" : Localization::Get(timerTextLocId);
    co_await OfferDisplay::CountDown(m_offerId, timerText, finalFormat, setTimerTextExtents);
    // Read after the wait, so that the checks below go by the state at the time the countdown
    // ended.
    const StoreFunctions store = gamestate()->Store();
    // An offer that the player does not hold has no kind to ask for.
    const bool isHeld = store.GetSalesOfferExpireTime(m_offerId) != DateTime();
    // Stays open for an offer that the store reports as none and for a triple offer that the
    // player holds. The order matters: isHeld is tested first, so that IsTripleOffer is not asked
    // about an offer without an expiry time.
    if (!store.IsSalesOfferNone(m_offerId) && !(isHeld && store.IsTripleOffer(m_offerId)))
        Close();
}

// Opening moves dialogPanel, while closing moves the dialog's own transform, whose scale
// SetupScreen sets back.
void SpecialOfferDialog::AnimateOpen()
{
    if (dialogPanel)
        PanelMotion::PopIn(dialogPanel);
}

// The back sound belongs to the tap. The countdown closes through Close and plays none here.
void SpecialOfferDialog::OnCloseClicked()
{
    Tuning::menuAudio()->buttons.buttonBack.Play();
    AnimateClose();
}

// Or something could still be bought in a dialog that closes.
void SpecialOfferDialog::TakeTouches(bool takes)
{
    Owner()->GetOrAddComponent<CanvasGroup>()->SetTakesTouches(takes);
}

void SpecialOfferDialog::AnimateClose()
{
    TakeTouches(false);
    if (purchaseButton)
        purchaseButton->SetButtonInteractable(false);
    // The owner goes inactive before the callback runs, so a callback that sets this dialog up
    // again is not undone by it.
    PanelMotion::PopOut(GetTransform()).OnComplete(this, [this] {
        Owner()->SetActive(false);
        m_onCloseCallback();
    });
}

// The back key may end its popup while it still closes.
void SpecialOfferDialog::OnDisable()
{
    Tweens::KillAll(GetTransform());
}

// A key that the reward lacks counts as 0 and hides the item. A template that has the item needs
// its text too.
void SpecialOfferDialog::SetCurrency(Ref<SceneObject> currencyItem, Ref<Text> currencyText, const CurrencyDict& reward,
                                     const std::string& key)
{
    if (!currencyItem)
        return;
    const int64_t amount = reward.ValueOr(key, 0);
    currencyItem->SetActive(amount > 0);
    currencyText->SetText(ToText(amount, "N0"));
}

// At a count of 0 the widget is hidden and keeps its former contents, as Setup is skipped.
void SpecialOfferDialog::SetBats(Ref<BatItemDisplayWidget> batItem, const std::string& batId, int count)
{
    Show(batItem, count > 0);
    if (batItem && count > 0)
        batItem->Setup(batId, count, BatDisplay::CountSyntax(count));
}

std::string SpecialOfferDialog::OfferUid() const
{
    return Uid(m_offerId, m_offerIndex);
}

/*
 * Shows the active bank offer as a button with its badges, a balance that counts up and a timer.
 * Show starts from a hidden button, picks the offer and sets off the count and the timer, which
 * hides the button when the time runs out. The offer id stored by Show serves both the timer and
 * the tap that opens the offer.
 */
#include "client/ui/store/BankButton.h"

#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameServerManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/store/offers/BankData.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(BankButton);

void BankButton::OnAwake()
{
    // Taken before Show can move the button, so that a later call without a parent can put it
    // back.
    m_home = Owner()->Parent();
    Owner()->SetActive(false);
}

void BankButton::Show(Ref<Transform> parent, float, bool showValueBubble, bool interactable)
{
    // Ends a count still running from the last showing, and leaves the button hidden if no offer
    // is active.
    Hide(true);
    m_offerId = BankData::ActiveOfferId();
    if (m_offerId.empty())
        return;

    Owner()->SetParent(parent ? parent->Owner() : m_home, Placement::KeepLocal);
    Owner()->SetActive(true);
    m_button->SetInteractable(interactable);
    const BankData bank = BankData::Of(m_offerId);
    ShowBadges(bank);
    m_valueBubbleContainer->SetActive(showValueBubble && bank.Balance > 0);
    CountUp(bank.Balance);
    StartRoutine(CountDown());
}

void BankButton::ShowBadges(const BankData& bank)
{
    const BankData::MilestoneData* milestone = bank.Milestone(bank.ActiveMilestone);
    m_enabledBG->SetActive(bank.Purchaseable);
    m_disabledBG->SetActive(!bank.Purchaseable);
    m_fullBadge->SetActive(bank.IsFull());
    // A full bank shows the full badge in place of the multiplier.
    m_valueBadgeContainer->SetActive(milestone && !bank.IsFull());
    if (milestone)
        m_valueBadgeText->SetText(Format("X{0}", milestone->Multiplier));
}

void BankButton::CountUp(int balance)
{
    // Rounding toward zero keeps the figure from running ahead: 9.9 shows as 9.
    const auto show = [this](float value) { m_valueBubbleText->SetText(std::to_string(RoundTowardZero(value))); };
    show(0);
    Tweens::Number(0, static_cast<float>(balance), 0.5f, {this, show}).With(Ease::InSine);
}

Routine BankButton::CountDown()
{
    // The time is read once and then counted down here: 2.5 seconds shows 2.5, 1.5 and 0.5, then
    // hides.
    TimeSpan left = gamestate()->Store().GetSalesOfferTimeRemaining(m_offerId, GameServer::ServerTime::UtcNow());
    for (; left > TimeSpan(); left -= TimeSpan::FromSeconds(1)) {
        m_timerText->SetTime(left);
        co_await RealSeconds{1};
    }
    Hide(true);
}

void BankButton::Hide(bool)
{
    if (!s_instance)
        return;
    Tweens::KillAll(s_instance);
    s_instance->Owner()->SetActive(false);
}

void BankButton::OnButtonPressed()
{
    SpecialOfferPurchasePopupScreen::Show(m_offerId, SalesOfferData::kPrimaryIndex, true, {});
    Hide(true);
}

/*
 * Hosts offer dialogs in popups and ties their ends together. Show opens the popup and sets up the
 * dialog inside it, whose close callback closes the popup. The popup's OnClose then tells the
 * caller: with no rewards for a purchase, or through the action to proceed for a claimed day.
 */
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/store/offers/MultiDayOfferDialog.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SpecialOfferPurchasePopupScreen);
REGISTER_CLASS(ClaimMultiDayRewardPopupScreen);

using namespace GameServer;

void SpecialOfferPurchasePopupScreen::Show(const std::string& offerId, int index, bool showBg,
                                           const SpecialOfferDialog::SuccessCallback& onSuccess)
{
    // If the popup does not open, onSuccess is not called at all, so a caller must not depend on
    // an answer.
    const Ref<SpecialOfferPurchasePopupScreen> popup = Open();
    if (!popup)
        return;
    // Kept in members because OnRefresh sets the dialog up again from them.
    popup->m_offerId = offerId;
    popup->m_offerIndex = index;
    popup->m_onSuccessCallback = onSuccess;
    popup->m_stadiumBg->SetActive(showBg);
    popup->SetupScreen();
}

void SpecialOfferPurchasePopupScreen::SetupScreen()
{
    // An offer may run out under the loading screen of its own purchase, and both want to close it.
    m_specialOfferDialog->SetupScreen(gamestate(), m_offerId, m_offerIndex, true, {this, [] { CloseIfOpen(); }},
                                      m_onSuccessCallback);
    // Part of the set-up, so a refresh executes the command again.
    gamestate()->ExecuteCommand(CommandApi::Store::DisplaySalesOffer{.offerKey = m_offerId});
    // A refresh before the next frame would otherwise leave two openings waiting, and the sound
    // would play twice.
    m_opening.Stop();
    m_opening = StartRoutine(DelayedOpen());
}

Routine SpecialOfferPurchasePopupScreen::DelayedOpen()
{
    co_await NextFrame{};
    // The loading screen of a purchase may have come back at once.
    if (MenuManager::GetTopMenu().Get() != this)
        co_return;
    m_specialOfferDialog->AnimateOpen();
    audioEvents()->hubScreen.OfferPopUpAppear.Play();
}

void SpecialOfferPurchasePopupScreen::PurchaseItem()
{
    m_specialOfferDialog->PurchaseItem();
}

void SpecialOfferPurchasePopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen();
}

void SpecialOfferPurchasePopupScreen::OnClose()
{
    GamePopup::OnClose();
    // The member is emptied before the call, so a callback that shows this popup again can store a
    // new one without losing it.
    std::exchange(m_onSuccessCallback, {})(std::nullopt);
}

void ClaimMultiDayRewardPopupScreen::Show(const std::string&, int dayIndex, const Callback<>& actionToProceed)
{
    const Ref<ClaimMultiDayRewardPopupScreen> popup = Open();
    if (!popup)
        return;
    popup->m_actionToProceed = actionToProceed;
    const Ref<MultiDayOfferDialog> dialog = popup->m_multiDayOfferDialog;
    dialog->SetIsClaim(true);
    // The success callback is left empty: the caller hears back through m_actionToProceed when the
    // popup closes.
    dialog->SetupScreen(gamestate(), "MultiDayOffer", SalesOfferData::kPrimaryIndex, true,
                        {popup.Get(), [] { CloseIfOpen(); }}, {});
    dialog->SetDay(dayIndex);
    dialog->AnimateOpen();
    audioEvents()->hubScreen.OfferPopUpAppear.Play();
}

void ClaimMultiDayRewardPopupScreen::OnClose()
{
    GamePopup::OnClose();
    std::exchange(m_actionToProceed, {})();
}

/*
 * Shows a special offer, with its price, currencies, bats, ad pass and crates, and sells it. Setup
 * picks the product first, then each step shows one kind of content and counts the places it
 * takes, so that the bonus crates can fill what is left. Buying passes through Buy, whose success
 * handler closes the dialog, reveals the rewards and reports the sale. The proxy stands in a scene
 * until SetupScreen replaces it with the dialog that the offer's data names, and from then on it
 * forwards calls to that dialog.
 */
#include "client/ui/store/offers/IAPSpecialOfferDialog.h"

#include "client/audio/SoundBehaviours.h"
#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/session/scene/ResourcesManager.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/offers/OfferDialogParts.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(IAPSpecialOfferDialog);
REGISTER_CLASS(IAPSpecialOfferDialogProxy);

using namespace GameServer;
using namespace OfferDisplay;

void IAPSpecialOfferDialog::MarkFields(Marks<IAPSpecialOfferDialog>& marks)
{
    using D = IAPSpecialOfferDialog;
    // A layout may leave these out, so code that uses one directly has to test it first.
    MarkOptional(marks, &D::cardPackItem, &D::equipmentItem, &D::premiumCurrencyItem, &D::regularCurrencyItem,
                 &D::ticketCurrencyItem, &D::premiumCurrencyCount, &D::regularCurrencyCount, &D::ticketCurrencyCount,
                 &D::adPassItem, &D::batItem, &D::cardItemContainer, &D::cardItem, &D::cardItemCount,
                 &D::clickableDialogButton, &D::multiplierBadgeText, &D::soldOutShader, &D::accelerateText,
                 &D::noAdsIcon, &D::titleIcon);
}

void IAPSpecialOfferDialog::OnSetupScreen(const SalesOfferData&)
{
    // Has to come first: the steps below look everything up by m_iap.tuningKey, and most of them
    // also need m_crateKey.
    SetIAPInfo(ProductAt(m_offerIndex), true);
    m_crateKey = m_gamestate->IAPs().GetIAPCrateKey(m_iap.tuningKey, 0);
    int visibleItems = ShowCurrenciesAndBats();
    visibleItems += ShowAdPass();
    visibleItems += ShowCrate();
    // Needs the final count of the places taken, so it follows the other contents.
    ShowBonusCrates(visibleItems);
    ShowAccelerator();
    // A dialog starts out as standing alone. A list has to call this with true after the setup.
    SetIsInScrollList(false);
}

IAPSpecialOfferDialog::IAPProduct IAPSpecialOfferDialog::ProductAt(int offerIndex) const
{
    // The index must lie within the offer's list of product keys, which at() checks.
    return m_gamestate->IAPs().GetIAPProduct(m_gamestate->Store().GetSalesOfferIAPKeys(m_offerId).at(offerIndex));
}

void IAPSpecialOfferDialog::SetIAPInfo(const IAPProduct& iap, bool purchaseable)
{
    m_iap = iap;
    m_isPurchaseable = purchaseable;
    // The qualified call stays with this class's ShowPrices, whatever a subclass defines.
    IAPSpecialOfferDialog::ShowPrices();
}

void IAPSpecialOfferDialog::ShowPrices()
{
    if (purchaseButton)
        Purchases::ShowPrice(purchaseButton, m_iap, m_isPurchaseable);
}

int IAPSpecialOfferDialog::ShowCurrenciesAndBats()
{
    const IAPFunctions iaps = m_gamestate->IAPs();
    // A crate that holds only tickets is shown as those.
    CurrencyDict currency = iaps.GetIAPCurrencyReward(m_iap.tuningKey, 0);
    // Where the layout has a pack picture, that stands for the crate's contents. Without one, they
    // are added to the product's own currency.
    if (!cardPackItem && !m_crateKey.empty())
        currency = currency + iaps.GetIAPCrateCurrencyReward(m_iap.tuningKey);
    SetCurrency(premiumCurrencyItem, premiumCurrencyCount, currency, "Premium");
    SetCurrency(regularCurrencyItem, regularCurrencyCount, currency, "Regular");
    SetCurrency(ticketCurrencyItem, ticketCurrencyCount, currency, "SeasonTicket");
    const auto [batId, bats] = iaps.GetVisibleBatReward(m_iap.tuningKey, 0);
    SetBats(batItem, batId, bats);
    // Each comparison counts as 0 or 1: Premium 500, Regular 0 and 3 bats make 2. Tickets are
    // shown but not counted.
    return (currency.ValueOr("Premium", 0) > 0) + (currency.ValueOr("Regular", 0) > 0) + (bats > 0);
}

int IAPSpecialOfferDialog::ShowAdPass()
{
    // Once the player owns the ad pass, the offer no longer shows it or counts a place for it.
    const bool isShown =
        adPassItem && m_gamestate->IAPs().IsAdPassIAP(m_iap.tuningKey) && !m_gamestate->Ads().IsAdPassPurchased();
    Show(adPassItem, isShown);
    Show(noAdsIcon, isShown);
    return isShown;
}

int IAPSpecialOfferDialog::ShowCrate()
{
    // All the forms a crate can take are hidden first, because a repeated setup may choose another
    // one.
    Show(titleIcon, false);
    Show(cardPackItem, false);
    Show(cardItemContainer, false);
    Show(equipmentItem, false);
    for (const Ref<EquipmentImageWidget>& item : bonusEquipmentItems)
        Show(item, false);
    if (m_crateKey.empty())
        return 0;

    const CrateFunctions crates = m_gamestate->Crates();
    // Guaranteed cards come before equipment, and equipment before the plain pack. Of several
    // cards only the first is shown.
    if (const auto cards = crates.GetGuaranteedCardsByCardId(m_crateKey); !cards.empty()) {
        const auto& [cardId, count] = cards.front();
        ShowCard(cardItemContainer, cardItem, cardId);
        if (cardItemCount)
            cardItemCount->SetText(Format("{0} x{1}", Localization::Get("CARDPACK_TYPE_LEGENDARY"), count));
        Show(titleIcon, true);
        if (titleIcon)
            titleIcon->SetSprite(Tuning::cards()->GetCardSpriteSAO(cardId));
    } else if (equipmentItem && !crates.GetGuaranteedEquipments(m_crateKey).empty()) {
        // Reached only if the layout has an equipment picture; otherwise equipment is shown as a
        // pack.
        ShowEquipment();
    } else {
        ShowPack(cardPackItem, m_crateKey);
    }
    // The crate counts as one place in whichever form it is shown.
    return 1;
}

void IAPSpecialOfferDialog::ShowCard(Ref<SceneObject> container, Ref<Image> picture, const std::string& cardId) const
{
    if (!container)
        return;
    container->SetActive(true);
    if (picture)
        picture->SetSprite(Tuning::cards()->GetCardSpriteSmall(cardId));
    if (const Ref<TestInventoryIcon> icon = container->GetComponentInChildren<TestInventoryIcon>())
        icon->SetCardId(m_gamestate, cardId);
}

void IAPSpecialOfferDialog::ShowPack(Ref<CardPackImageWidget> item, const std::string& crateKey) const
{
    if (!item)
        return;
    Show(item, true);
    item->SetData(m_gamestate, crateKey);
    // The tap keeps its own copy of the key, so bonus packs open their own crate's details and not
    // those of m_crateKey.
    ClickSoundBehaviour::OnTap(item, [crateKey] { CardPackDetailsPopupScreen::Show(crateKey); });
}

void IAPSpecialOfferDialog::ShowEquipment()
{
    const auto equipment = m_gamestate->Crates().GetGuaranteedEquipments(m_crateKey);
    // equipmentItem takes the first piece and the bonus items the rest: 5 pieces with 2 bonus
    // items show min(5, 3) = 3.
    for (size_t index = 0; index < std::min(equipment.size(), bonusEquipmentItems.size() + 1); ++index) {
        const Ref<EquipmentImageWidget> item = index == 0 ? equipmentItem : bonusEquipmentItems[index - 1];
        Show(item, true);
        item->SetData(equipment[index]);
    }
}

// More of the main crate become a badge on it, unless there is room for them all.
void IAPSpecialOfferDialog::ShowBonusCrates(int visibleItems)
{
    const auto& bonusCrates = m_gamestate->IAPs().GetIAPBonusCrates(m_iap.tuningKey, 0);
    // With maxVisibleItems 4, 1 place taken and 2 bonus pictures, room is 3 cut to 2. More places
    // taken than allowed give 0 instead of a negative number.
    const int room = std::clamp<int>(maxVisibleItems - visibleItems, 0, std::ssize(bonusCardPackItems));
    int total = 0;
    for (const auto& [key, count] : bonusCrates)
        total += count;

    // The badge can only stand for copies of the main crate, so it also needs that crate among the
    // bonus ones.
    const bool usesBadge = multiplierBadgeText && room < total && bonusCrates.Contains(m_crateKey);
    ShowParent(multiplierBadgeText, usesBadge);
    // Adds the main crate itself: 2 bonus copies show "x3".
    if (usesBadge)
        multiplierBadgeText->SetText(Format("x{0}", bonusCrates.At(m_crateKey) + 1));

    for (const Ref<CardPackImageWidget>& item : bonusCardPackItems)
        Show(item, false);
    int filled = 0;
    // With the badge, copies of the main crate are skipped, which leaves the pictures to other
    // crates. The test of filled keeps the index within the list, as room is never larger than it.
    for (const auto& [key, count] : bonusCrates)
        for (int copy = 0; copy < count && filled < room && !(usesBadge && key == m_crateKey); ++copy)
            ShowPack(bonusCardPackItems[filled++], key);
}

void IAPSpecialOfferDialog::ShowAccelerator()
{
    // The accelerator's banner and the timer exclude each other, so a repeated setup always
    // switches both.
    const bool accelerates = accelerateText && m_offerId == m_gamestate->Store().GetActiveSeasonPassAcceleratorOffer();
    ShowParent(accelerateText, accelerates);
    ShowParent(timerText, !accelerates);
    if (!accelerates)
        return;

    // The number of tiers comes from the season tickets in the product's crate.
    const int tiers =
        TiersSkippedBy(m_gamestate->IAPs().GetIAPCrateCurrencyReward(m_iap.tuningKey).ValueOr("SeasonTicket", 0));
    accelerateText->SetText(TiersText("SEASON_PASS_ACCELERATOR_OFFER_BANNER_DESCRIPTION", tiers));
    Show(offerMessageText, false);
    // The purchase limit's text is borrowed for the description, in place of the offer's message.
    Show(purchaseLimitText, true);
    if (purchaseLimitText)
        purchaseLimitText->SetText(TiersText("SEASON_PASS_ACCELERATOR_OFFER_DESCRIPTION", tiers));
}

void IAPSpecialOfferDialog::SetIsInScrollList(bool isInScroll)
{
    if (clickableDialogButton)
        clickableDialogButton->SetEnabled(isInScroll);
}

void IAPSpecialOfferDialog::SetSoldoutState(bool soldout)
{
    if (!soldOutShader)
        return;
    // Has to run before the sold-out text is set, because it redraws the price through SetIAPInfo
    // and would overwrite it.
    GreyOut(soldout);
    if (!soldout)
        return;
    ShowParent(valueBadge, false);
    purchaseButton->SetIAPPrice(Localization::Get("STORE_CARD_OFFER_NO_CARDS_REMAIN"));
}

void IAPSpecialOfferDialog::GreyOut(bool isGrey)
{
    if (!soldOutShader)
        return;
    soldOutShader->ApplyOverride(isGrey);
    if (!isGrey)
        return;
    // Also against a price that is still to come.
    SetIAPInfo(m_iap, false);
}

void IAPSpecialOfferDialog::ShowCrateDetails()
{
    CardPackDetailsPopupScreen::Show(m_crateKey);
}

void IAPSpecialOfferDialog::ShowBatDetails()
{
    // Without a visible bat the id is empty, and nothing opens.
    if (const std::string batId = m_gamestate->IAPs().GetVisibleBatReward(m_iap.tuningKey, 0).first; !batId.empty())
        BatInfoPopupScreen::Show(BatDisplay::Resolve(batId));
}

void IAPSpecialOfferDialog::ShowPurchaseDialog()
{
    SpecialOfferPurchasePopupScreen::Show(m_offerId, SalesOfferData::kPrimaryIndex, false, {});
}

void IAPSpecialOfferDialog::PurchaseItem()
{
    Buy(m_iap, OnIAPSuccess());
}

void IAPSpecialOfferDialog::Buy(const IAPProduct& product, const SuccessHandler& onSuccess, bool reportsClaim)
{
    const Callback<> showPrices(this, &IAPSpecialOfferDialog::ShowPrices);
    // After an abandoned purchase, ShowPrices puts back what SetIAPInfo stored last, including
    // whether the product can be bought.
    const auto onAbandoned = [showPrices, onClose = m_onCloseCallback] {
        onClose();
        showPrices();
    };
    Purchases::BuyOffer(product, {.onClaimed = onSuccess, .onAbandoned = onAbandoned, .reportsClaim = reportsClaim});
}

IAPSpecialOfferDialog::SuccessHandler IAPSpecialOfferDialog::OnIAPSuccess() const
{
    // Looked up now and captured, since the handler runs later and doesn't refer to the dialog.
    const std::string visualKey = m_crateKey.empty() ? "" : m_gamestate->Crates().GetCrateIconAssetId(m_crateKey);
    return [visualKey, onSuccess = m_onSuccessCallback, onClose = m_onCloseCallback,
            onComplete = OnIAPComplete(m_iap)](const std::string&, const Rewards& rewards) {
        // The caller hears of the rewards before the dialog closes, and the sale is reported last.
        onSuccess(rewards);
        onClose();
        Reveal(rewards, visualKey, &OpenCrateScreen::ReturnToHubAfterComplete);
        onComplete();
    };
}

Callback<> IAPSpecialOfferDialog::OnIAPComplete(const IAPProduct& product) const
{
    // The offer's uid and the price are fixed when this is created, so the report describes the
    // offer as it was when the buying began.
    return [offerId = m_offerId, uid = OfferUid(), cents = Analytics::Cents(product.dollarCost)] {
        Analytics::SalesOfferPurchase(offerId, uid, "USD", cents);
    };
}

void IAPSpecialOfferDialogProxy::SetupScreen(const GameState& gamestate, const std::string& offerId, int offerIndex,
                                             bool triggerPurchase, const Callback<>& onClose,
                                             const SuccessCallback& onSuccess)
{
    // Removes the dialog of an earlier setup first, so the proxy never has two. If the offer has
    // no data, nothing is linked and the caller is told to close.
    CancelLinking();
    const Ref<SalesOfferData> offerData = SalesOfferData::Of(offerId, offerIndex);
    if (!offerData)
        return onClose();
    // The returned component is kept, because later calls still come to the proxy and have to
    // reach the real dialog.
    m_linkedComponent = ResourcesManager::ReplaceProxyObject(Owner(), offerData->DialogTemplate())
                            ->GetComponent<IAPSpecialOfferDialog>();
    m_linkedComponent->SetupScreen(gamestate, offerId, offerIndex, triggerPurchase, onClose, onSuccess);
}

void IAPSpecialOfferDialogProxy::AnimateOpen()
{
    // Without a linked dialog this does nothing, as do the other forwarding methods.
    if (m_linkedComponent)
        m_linkedComponent->AnimateOpen();
}

void IAPSpecialOfferDialogProxy::SetIsInScrollList(bool isInScroll)
{
    if (m_linkedComponent)
        m_linkedComponent->SetIsInScrollList(isInScroll);
}

void IAPSpecialOfferDialogProxy::PurchaseItem()
{
    if (m_linkedComponent)
        m_linkedComponent->PurchaseItem();
}

void IAPSpecialOfferDialogProxy::CancelLinking()
{
    // The link is emptied before the dialog is taken down, so a call that arrives meanwhile finds
    // no dialog.
    const Ref<IAPSpecialOfferDialog> dialog = std::exchange(m_linkedComponent, {});
    if (!dialog)
        return;
    // It would otherwise be seen until the frame's end.
    dialog->Owner()->SetActive(false);
    dialog->Owner()->Destroy();
}

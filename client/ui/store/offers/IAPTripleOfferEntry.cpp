#include "client/ui/store/offers/IAPTripleOfferEntry.h"

#include "client/audio/SoundBehaviours.h"
#include "client/common/Localization.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardIconHosts.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/collection/lineup/BoostWidgets.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/currency/CurrencyItems.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(IAPTripleOfferEntry);

using namespace GameServer;
using namespace OfferDisplay;

void IAPTripleOfferEntry::Initialize(const Callback<>& onCloseButtonPressed, const std::string& iapKey, int offerIndex,
                                     bool returnToHubAfterComplete)
{
    m_onCloseButtonPressed = onCloseButtonPressed;
    m_offerIndex = offerIndex;
    m_returnToHubAfterComplete = returnToHubAfterComplete;
    m_iap = gamestate()->IAPs().GetIAPProduct(iapKey);
    m_crateKey = gamestate()->IAPs().GetIAPCrateKey(iapKey, 0);
    soldoutShader->ApplyOverride(false);
    SetButtonInteractable(true);
    SetLockState(false);

    m_itemCount = 0;
    RectTransformExtension::DestroyChildren(itemContainer);
    AddCards();
    AddCurrencies();
    AddBats();
    AddBoosts();
}

template<class Widget>
Ref<Widget> IAPTripleOfferEntry::AddItem(Ref<SceneObject> itemTemplate)
{
    ++m_itemCount;
    return Instantiate(itemTemplate, itemContainer)->GetComponent<Widget>();
}

void IAPTripleOfferEntry::AddCards()
{
    if (!m_crateKey.empty()) {
        if (const auto cards = gamestate()->Crates().GetGuaranteedCardsByCardId(m_crateKey); cards.empty())
            AddCardPack(m_crateKey);
        else
            AddItem<CardImageDisplayWidget>(cardTemplate)->SetData(gamestate(), cards[0].first, cards[0].second);
    }
    for (const auto& [crateKey, count] : gamestate()->IAPs().GetIAPBonusCrates(m_iap.tuningKey, 0))
        for (int copy = 0; copy < count; ++copy)
            AddCardPack(crateKey);
}

void IAPTripleOfferEntry::AddCardPack(const std::string& crateKey)
{
    const auto item = AddItem<CardPackImageWidget>(cardPackTemplate);
    item->SetData(gamestate(), crateKey);
    ClickSoundBehaviour::OnTap(item, [crateKey] { CardPackDetailsPopupScreen::Show(crateKey); });
}

void IAPTripleOfferEntry::AddCurrencies()
{
    for (const auto& [key, amount] : gamestate()->IAPs().GetIAPCurrencyReward(m_iap.tuningKey, 0))
        AddItem<CurrencyDisplayWidget>(currencyTemplate)->SetData(key, amount, true);
}

void IAPTripleOfferEntry::AddBats()
{
    for (const auto& [batId, count] : gamestate()->IAPs().GetBatRewards(m_iap.tuningKey, 0)) {
        const auto item = AddItem<BatItemDisplayWidget>(batItemTemplate);
        item->Setup(batId, count, BatDisplay::CountSyntax(count));
        ClickSoundBehaviour::OnTap(item, [id = BatDisplay::Resolve(batId)] { BatInfoPopupScreen::Show(id); });
    }
}

void IAPTripleOfferEntry::AddBoosts()
{
    for (const auto& [boostId, count] : gamestate()->IAPs().GetBoostRewards(m_iap.tuningKey)) {
        const Callback<> preview = [id = boostId] { BoostPreviewPopupScreen::Show(id); };
        const auto item = AddItem<BoostDisplayWidget>(boostTemplate);
        item->SetData(boostId, count, preview);
        ClickSoundBehaviour::OnTap(item, preview);
    }
}

void IAPTripleOfferEntry::SetWidth(int itemCount)
{
    const auto width = static_cast<float>(itemCount * 150 + 250);
    GetRectTransform()->SetSize(Axis::Horizontal, std::clamp(width, MIN_CONTAINER_SIZE, MAX_CONTAINER_SIZE));
}

void IAPTripleOfferEntry::SetButtonInteractable(bool interactable)
{
    m_isInteractable = interactable;
    ShowPrice();
}

void IAPTripleOfferEntry::ShowPrice()
{
    if (m_iap.dollarCost > 0)
        return Purchases::ShowPrice(purchaseButton, m_iap, m_isInteractable);
    // A negative price is bad data, which nobody is to buy.
    const bool isFree = m_iap.dollarCost == 0;
    purchaseButton->SetIAPPrice(isFree ? Localization::Get("FREE_TEXT") : "...");
    purchaseButton->SetDisabled(!isFree || !m_isInteractable);
}

void IAPTripleOfferEntry::SetSoldoutState(bool isSoldout)
{
    soldoutShader->ApplyOverride(isSoldout);
    if (isSoldout)
        purchaseButton->SetIAPPrice(Localization::Get("STORE_CARD_OFFER_NO_CARDS_REMAIN"));
}

// The entry may be gone, or show another product, when the answer comes.
void IAPTripleOfferEntry::PurchaseItem()
{
    const std::string visualKey = RewardVisualKey();
    if (m_iap.dollarCost == 0) {
        const auto onClaimed = [visualKey](const std::string&, const Purchases::Rewards& rewards) {
            Reveal(rewards, visualKey, {});
        };
        return Purchases::ClaimFreeOffer(m_iap, {.onClaimed = onClaimed});
    }

    const Callback<> onClose = m_onCloseButtonPressed;
    const RevealCallback onRevealed =
        m_returnToHubAfterComplete ? RevealCallback(&OpenCrateScreen::ReturnToHubAfterComplete) : RevealCallback();
    const auto onClaimed = [=, iap = m_iap, index = m_offerIndex](const std::string&,
                                                                  const Purchases::Rewards& rewards) {
        onClose();
        Reveal(rewards, visualKey, onRevealed);
        Analytics::SalesOfferPurchase(iap.tuningKey, Uid(iap.tuningKey, index), "USD",
                                      Analytics::Cents(iap.dollarCost));
    };
    const auto onAbandoned = [onClose, showPrice = Callback<>(this, &IAPTripleOfferEntry::ShowPrice)] {
        onClose();
        showPrice();
    };
    Purchases::BuyOffer(m_iap, {.onClaimed = onClaimed, .onAbandoned = onAbandoned});
}

std::string IAPTripleOfferEntry::RewardVisualKey() const
{
    return m_crateKey.empty() ? gamestate()->IAPs().GetIAPVisualKey(m_iap.tuningKey)
                              : gamestate()->Crates().GetCrateIconAssetId(m_crateKey);
}

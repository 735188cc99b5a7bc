/*
 * Shows one cosmetic effect of the store with a running preview and sells it. Show stores which
 * product stands at which place among the offers, then Populate fills the popup, and later updates
 * keep its price current. A purchase runs from OnBuyButtonPressed through a confirmation to
 * Purchase, and both steps first check that the place still holds the same product. Every way out
 * goes through UnloadThen, so the preview is unloaded before the popup closes or moves on to
 * another product.
 */
#include "client/ui/store/BallTrailEffectPurchaseScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/ui/collection/cosmetics/BallTrailEffectDisplayWidget.h"
#include "client/ui/collection/cosmetics/EffectInfoScreens.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/store/PurchasePopupScreenAdjacentArrows.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/page/StoreItems.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(BallTrailEffectPurchaseScreen);

using namespace GameServer;

void BallTrailEffectPurchaseScreen::Show(CosmeticType cosmeticType, const std::string& productId, int optionIndex)
{
    const Ref<BallTrailEffectPurchaseScreen> popup = Open();
    if (!popup)
        return;
    popup->m_productId = productId;
    popup->m_cosmeticType = cosmeticType;
    popup->m_optionIndex = optionIndex;
    popup->Populate();
    PanelMotion::PopIn(popup->m_dialogPanel);
}

void BallTrailEffectPurchaseScreen::Populate()
{
    // An unload left over from the last product would otherwise run its follow-up, such as Close,
    // on the one now being shown.
    m_closing.Stop();
    const CosmeticEffect effect = CosmeticEffect::Of(gamestate()->Cosmetics(), m_cosmeticType, m_productId);
    m_ballTrailNameText->SetText(Localization::Get(effect.nameLoc));
    m_cosmeticIcon->SetSpriteName(effect.icon);
    m_ballTrailEffectDisplay->StartDisplay(gamestate(), m_productId);
    m_arrowButtons->SetInstance(this);
    m_arrowButtons->SetListWithCosmetics(m_productId);

    m_alreadyPurchased = effect.isOwned;
    m_soldOutShader->ApplyOverride(m_alreadyPurchased);
    m_buyButton->SetDisabled(m_alreadyPurchased);
    if (m_alreadyPurchased)
        m_buyButton->SetIAPPrice(Localization::Get("STORE_CARD_OFFER_NO_CARDS_REMAIN"), false);
    else
        UpdatePrice();
}

void BallTrailEffectPurchaseScreen::OnUpdate()
{
    // An owned effect keeps its sold-out text. Once the place holds another product, the last
    // price stays, as the new one would belong to that other product.
    if (!m_productId.empty() && !m_alreadyPurchased && GameServerManager::IsReady() && IsStillOffered())
        UpdatePrice();
}

bool BallTrailEffectPurchaseScreen::IsStillOffered() const
{
    // If the popup opened on A at index 1 and that index now gives B, this is false.
    return gamestate()->Store().GetCosmeticOfferIdForIndex(m_cosmeticType, m_optionIndex) == m_productId;
}

bool BallTrailEffectPurchaseScreen::CloseIfUnavailable()
{
    if (IsStillOffered())
        return false;
    // This only starts the unload, so the message appears without waiting for the popup to close.
    // The true result tells the caller to stop.
    OnBackPressed();
    StoreItems::ShowOfferUnavailable();
    return true;
}

void BallTrailEffectPurchaseScreen::UpdatePrice()
{
    m_itemCost = gamestate()->Store().GetCosmeticOfferPriceForIndex(m_cosmeticType, m_optionIndex);
    m_buyButton->SetPrice(m_itemCost, gamestate()->Currency().CanAfford(m_itemCost), false);
}

void BallTrailEffectPurchaseScreen::OnBuyButtonPressed()
{
    if (m_closing.IsRunning() || CloseIfUnavailable())
        return;
    // Too little money plays the sound but does not end the method: the question below still gets
    // both the purchase and the way to the gems.
    if (!gamestate()->Currency().CanAfford(m_itemCost))
        audioEvents()->buttonLocked.Play();
    const auto leaveForGems = [this] {
        UnloadThen([] {
            Close();
            StoreItems::ShowGems();
        });
    };
    StoreItems::AskToBuy(m_itemCost, {this, &BallTrailEffectPurchaseScreen::Purchase}, {this, leaveForGems});
}

void BallTrailEffectPurchaseScreen::Purchase()
{
    // Asked again because the offers can change while the confirmation is open.
    if (CloseIfUnavailable())
        return;
    StoreItems::Rewards trail = StoreItems::BuyCosmetic(m_cosmeticType, m_productId, m_optionIndex);
    if (!trail)
        return;
    // It has flown through the preview already.
    RewardClaims::ConfirmSeen(*trail);
    audioEvents()->buttonSpendGems.Play();
    OnBackPressed();
    audioEvents()->salesagentVO.purchasesuccessBats.Play();
}

void BallTrailEffectPurchaseScreen::OnBackPressed()
{
    UnloadThen([] { Close(); });
}

void BallTrailEffectPurchaseScreen::UnloadAndOpen(CosmeticType cosmeticType, const std::string& productId,
                                                  int optionIndex)
{
    // Captured by value, since the caller's string may be gone when the unload ends.
    UnloadThen([=] { Show(cosmeticType, productId, optionIndex); });
}

void BallTrailEffectPurchaseScreen::UnloadThen(const Callback<>& next)
{
    // The first request wins: a later one is dropped, not queued.
    if (!m_closing.IsRunning())
        m_closing = StartRoutine(Unload(next));
}

Routine BallTrailEffectPurchaseScreen::Unload(Callback<> next)
{
    co_await m_ballTrailEffectDisplay->UnloadDisplay();
    next();
}

void BallTrailEffectPurchaseScreen::OnClose()
{
    StoreScreen::RefreshItemsPanel();
    GamePopup::OnClose();
}

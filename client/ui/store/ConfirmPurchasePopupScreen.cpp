#include "client/ui/store/ConfirmPurchasePopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/ball/BallTrailEffectTuning.h"
#include "client/match/engine/cards/EquipmentTuning.h"
#include "client/match/presentation/hud/HomeRunEffectTuning.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/cosmetics/BallTrailEffectDisplayWidget.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/packs/CardPackContents.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/crates/packs/PerksInfoWidget.h"
#include "client/ui/crates/reveal/TokenItemWidget.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/PackShowcase.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "client/ui/store/PurchasePopupScreenAdjacentArrows.h"
#include "client/ui/store/VTCodelessIAPStoreListener.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(ConfirmPurchasePopupScreen);

using namespace GameServer;
using Popup = ConfirmPurchasePopupScreen;

namespace {

std::string CountText(const std::string& termPrefix, int count)
{
    return Format(Localization::Get(termPrefix + (count == 1 ? "_SINGLE" : "_PLURAL")), count);
}

} // namespace

void Popup::ShowIAP(const Purchases::IAPProduct& product, std::optional<CurrencyType> currencyType)
{
    if (!VTCodelessIAPStoreListener::HasFetchedProduct(product.productId))
        return;
    const Ref<Popup> popup = OpenFor(PurchaseType::IAP, product.tuningKey);
    const IAPFunctions iaps = gamestate()->IAPs();
    const auto& visual = Tuning::storeVisual()->GetVisual(iaps.GetIAPVisualKey(product.tuningKey));
    popup->m_iapProduct = product;
    popup->ShowTexts(visual.titleLoc, visual.descriptionLoc);
    popup->m_showcase->ShowIAP(product.tuningKey);
    Purchases::ShowPrice(popup->m_buyButton, product);
    popup->m_adjacentArrows->Owner()->SetActive(!iaps.GetIAPCurrencyReward(product.tuningKey, 0).empty());
    popup->m_adjacentArrows->SetListWithIAP(product.tuningKey, currencyType);
}

void Popup::ShowCoin(Key key)
{
    ShowConversion(key)->SetListWithCoins(key);
}

void Popup::ShowEventTokens(Key key)
{
    ShowConversion(key)->SetListWithEventTokens(key);
}

void Popup::ShowPremiumTokens(Key key)
{
    ShowConversion(key)->SetListWithPremiumTokens(key);
}

Ref<PurchasePopupScreenAdjacentArrows> Popup::ShowConversion(Key key)
{
    const Ref<Popup> popup = OpenFor(PurchaseType::COIN, key);
    const StoreFunctions store = gamestate()->Store();
    const auto& visual = Tuning::storeVisual()->GetVisual(store.GetCurrencyConversionItemVisualKey(key));
    popup->ShowTexts(visual.titleLoc, "");
    popup->m_showcase->ShowCoins(visual.icon, store.GetCurrencyConversionItemRewards(key));
    popup->m_adjacentArrows->Owner()->SetActive(true);
    return popup->m_adjacentArrows;
}

void Popup::ShowCrate(Key key)
{
    OpenFor(PurchaseType::CRATE, key)->PopulateCrate();
}

void Popup::ShowBats(Key key, int optionIndex)
{
    const Ref<Popup> popup = OpenFor(PurchaseType::BATS, key, optionIndex);
    const auto& visual = BatDisplay::VisualOf(key);
    const int count = gamestate()->Store().GetBatsMultipleOptions(key).at(optionIndex);
    popup->ShowTexts(visual.titleLoc, "");
    popup->m_showcase->ShowItem(visual.iconName(), CountText("BAT_COUNT_TEXT", count));
}

void Popup::ShowJerseys(Key key, int optionIndex)
{
    const Ref<Popup> popup = OpenFor(PurchaseType::JERSEYS, key, optionIndex);
    const auto& jersey = Tuning::equipmentTuning()->GetEquipmentById(key);
    const int count = gamestate()->Store().GetJerseysMultipleOptions(key).at(optionIndex);
    popup->ShowTexts(jersey.Name, "");
    popup->m_showcase->ShowItem(jersey.cardSpriteSmall, CountText("JERSEY_COUNT_TEXT", count));
}

void Popup::ShowCosmetics(CosmeticType type, Key key, int optionIndex)
{
    EnsureInstance()->m_cosmeticType = type;
    OpenFor(PurchaseType::COSMETICS, key, optionIndex)->PopulateCosmetic();
}

Ref<Popup> Popup::OpenFor(PurchaseType type, Key key, int optionIndex)
{
    const Ref<Popup> popup = Open();
    popup->m_purchaseType = type;
    popup->m_iapProduct = {.tuningKey = key};
    popup->m_optionIndex = optionIndex;
    popup->Populate();
    return popup;
}

// What all kinds share. Each entry point then shows its own.
void Popup::Populate()
{
    m_closing.Stop();

    const bool isCrate = m_purchaseType == PurchaseType::CRATE;
    m_crateDisplay->SetActive(isCrate);
    m_showcase->Owner()->SetActive(!isCrate);
    m_ballTrailEffectDisplay->Owner()->SetActive(false);
    // Switched off and on again, an arrow would lose its next quick tap.
    m_adjacentArrows->Owner()->SetActive(isCrate || m_purchaseType == PurchaseType::IAP ||
                                         m_purchaseType == PurchaseType::COIN);
    m_buyButtonFace->SetColor(m_purchaseType == PurchaseType::IAP ? m_moneyColor : m_currencyColor);
    m_buyButton->SetDisabled(false);
    OnUpdate();
    if (!isCrate)
        PanelMotion::PopIn(m_dialogPanel);
    UpdateCallout();
}

void Popup::ShowTexts(const std::string& titleLoc, const std::string& descriptionLoc)
{
    m_titleText->SetText(Localization::Get(titleLoc));
    m_descriptionText->Owner()->SetActive(!descriptionLoc.empty());
    if (!descriptionLoc.empty())
        m_descriptionText->SetText(Localization::Get(descriptionLoc));
}

void Popup::PopulateCrate()
{
    const CrateFunctions crates = gamestate()->Crates();
    const std::string crateKey = gamestate()->Store().GetCrateItemCrateKey(m_iapProduct.tuningKey);
    ShowTexts("CARD_PACK_DETAILS_TITLE", "");
    m_packImage->SetData(gamestate(), crateKey);
    m_cardPackContents->Populate(gamestate(), crateKey, 0);
    m_perksInfoWidget->SetCrateKey(crateKey);
    m_tokenContainer->SetActive(PopulateTokens(*m_guaranteedTokens, *m_chanceOfTokens, crateKey));
    m_guaranteeLegendaryContainer->SetActive(crates.GetCrateBonusType(crateKey) == "WildCard");
    m_guaranteeLegendaryCountText->SetText(
        Format("{0}/{1}", crates.GetGuaranteeLegenedaryCount(), crates.GetGuaranteeLegenedaryMax()));
    m_adjacentArrows->SetListWithCrates(m_iapProduct.tuningKey);
}

void Popup::PopulateCosmetic()
{
    const auto show = [this](const auto& effect) {
        ShowTexts(effect.NameLoc, "");
        m_showcase->ShowItem(effect.effectIcon, "");
    };
    const std::string visualKey = gamestate()->Cosmetics().GetVisualKey(m_cosmeticType, m_iapProduct.tuningKey);
    if (m_cosmeticType != CosmeticType::BallTrails)
        return show(Tuning::homeRunEffectTuning()->GetHomeRunEffect(visualKey));

    show(Tuning::ballTrailEffectTuning()->GetEffect(visualKey));
    m_ballTrailEffectDisplay->Owner()->SetActive(true);
    m_ballTrailEffectDisplay->StartDisplay(gamestate(), m_iapProduct.tuningKey);
}

void Popup::UpdateCallout()
{
    const bool isFirstBat = m_purchaseType == PurchaseType::BATS && CalloutManager::BuyBatsCheck() &&
                            gamestate()->Store().IsFTUEFreeBat(m_iapProduct.tuningKey);
    if (isFirstBat)
        CalloutScreen::Show(CalloutItemOrientation::BOTTOM_LEFT, m_calloutLocation, "BuyBats", 0.5f);
    else
        CalloutScreen::Hide();
}

// Price and balance may change while the popup is open.
void Popup::OnUpdate()
{
    if (m_purchaseType == PurchaseType::IAP)
        return;
    const CurrencyDict cost = ItemCost();
    if (cost.RemoveZeros().empty())
        return m_buyButton->SetIAPPrice(Localization::Get("FREE_TEXT"));
    m_buyButton->ShowCurrencySprite(true, false);
    m_buyButton->SetPrice(cost, gamestate()->Currency().CanAfford(cost), false);
}

CurrencyDict Popup::ItemCost() const
{
    const std::string& key = m_iapProduct.tuningKey;
    switch (m_purchaseType) {
    case PurchaseType::COIN:
        return gamestate()->Store().GetCurrencyConversionItemCost(key);
    case PurchaseType::CRATE:
        return gamestate()->Store().GetCrateItemCost(key);
    case PurchaseType::BATS:
        return gamestate()->Store().IsFTUEFreeBat(key) ? CurrencyDict()
                                                       : gamestate()->Bats().GetCostForIndex(key, m_optionIndex);
    case PurchaseType::JERSEYS:
        return gamestate()->Equipment().GetCostForIndex(key, m_optionIndex);
    case PurchaseType::COSMETICS:
        return gamestate()->Store().GetCosmeticOfferPriceForIndex(m_cosmeticType, m_optionIndex);
    case PurchaseType::IAP:
        break;
    }
    return {};
}

void Popup::OnBuyButtonPressed()
{
    if (m_closing.IsRunning())
        return;
    if (const CurrencyDict cost = ItemCost(); !gamestate()->Currency().CanAfford(cost)) {
        audioEvents()->buttonLocked.Play();
        const bool lacksGems = !gamestate()->Currency().CanAfford("Premium", cost.ValueOr("Premium", 0));
        return lacksGems ? PremiumCurrencyOfferPopupScreen::Show(cost) : Purchases::ShowNotEnough(cost);
    }
    OnGameStorePurchase();
    audioEvents()->buttonSpendGems.Play();
}

void Popup::OnGameStorePurchase()
{
    const std::string key = m_iapProduct.tuningKey;
    switch (m_purchaseType) {
    case PurchaseType::IAP:
        return BuyForMoney();
    case PurchaseType::COIN:
        return BuyConversion();
    case PurchaseType::CRATE:
        return BuyCrate();
    case PurchaseType::BATS:
        return Finish(
            gamestate()->ExecuteCommand(CommandApi::Store::PurchaseBats{.batId = key, .selectionIndex = m_optionIndex}),
            Analytics::purchaseBats, m_batsCallback);
    case PurchaseType::JERSEYS: {
        const auto result = gamestate()->ExecuteCommand(CommandApi::Store::PurchaseEquipment{._equipmentId = key});
        return Finish({result.Reward, result.Cost}, Analytics::purchaseJerseys, m_jerseysCallback);
    }
    case PurchaseType::COSMETICS:
        return Finish(
            gamestate()->ExecuteCommand(CommandApi::Store::PurchaseCosmetics{
                .cosmeticType = EnumName(m_cosmeticType), .cosmeticId = key, .selectionIndex = m_optionIndex}),
            Analytics::PurchaseStoreCosmeticOffer, m_cosmeticsCallback);
    }
}

void Popup::BuyForMoney()
{
    const auto onPaid = [this](Key key, const Purchases::IAPResult& result) {
        const Vector3 position = m_buyButton->GetTransform()->Position();
        OnBackPressed();
        m_iapCallback(key, result, position);
    };
    Purchases::Pay(m_iapProduct, {this, onPaid}, {this, &Popup::OnBackPressed});
}

void Popup::BuyConversion()
{
    const std::string key = m_iapProduct.tuningKey;
    const auto result =
        gamestate()->ExecuteCommand(CommandApi::Store::PurchaseCurrencyConversionItem{.storeItemId = key});
    if (!result.reward)
        return Purchases::ShowRefusal();
    const Vector3 position = m_buyButton->GetTransform()->Position();
    OnBackPressed();
    m_coinCallback(key, result, position);
}

void Popup::BuyCrate()
{
    const std::string key = m_iapProduct.tuningKey;
    const auto onGranted = [=, this](const Purchases::Rewards& rewards) {
        if (!rewards || rewards->Empty())
            return Purchases::ShowRefusal();
        OnBackPressed();
        m_crateCallback(key, rewards);
    };
    gamestate()->ExecuteCommand(CommandApi::Store::PurchaseStoreCrate{.storeItemId = key});
    RewardClaims::AwaitRewards("PurchaseStoreCrate", {this, onGranted});
}

void Popup::Finish(const Purchase& purchase, void (*report)(const Purchase&), const OptionCallback& callback)
{
    if (!purchase.reward)
        return Purchases::ShowRefusal();
    report(purchase);
    OnBackPressed();
    callback(std::string(m_iapProduct.tuningKey), m_optionIndex, purchase);
}

void Popup::OnBackPressed()
{
    if (m_closing.IsRunning())
        return;
    if (m_ballTrailEffectDisplay->Owner()->IsActiveSelf())
        m_closing = StartRoutine(CloseAfterPreview());
    else
        CloseIfOpen();
}

Routine Popup::CloseAfterPreview()
{
    co_await m_ballTrailEffectDisplay->UnloadDisplay();
    Close();
}

void Popup::OnClose()
{
    GamePopup::OnClose();
    CalloutScreen::Hide();
}

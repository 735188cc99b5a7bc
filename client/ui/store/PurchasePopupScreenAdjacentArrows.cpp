#include "client/ui/store/PurchasePopupScreenAdjacentArrows.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/store/BallTrailEffectPurchaseScreen.h"
#include "client/ui/store/BatPurchasePopupScreen.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(PurchasePopupScreenAdjacentArrows);

using namespace GameServer;
using Arrows = PurchasePopupScreenAdjacentArrows;
using Popup = ConfirmPurchasePopupScreen;

void Arrows::SetListWithIAP(const std::string& id, std::optional<CurrencyType> currencyType)
{
    std::vector<std::string> ids = m_purchaseIdList;
    if (currencyType.value_or(CurrencyType::Premium) == CurrencyType::Premium)
        ids = gamestate()->Store().GetIAPsOnDisplay();
    else if (currencyType == CurrencyType::PremiumToken)
        ids = gamestate()->Store().GetPremiumTokensOnDisplay();
    SetList(ids, id,
            [=](const std::string& key) { Popup::ShowIAP(gamestate()->IAPs().GetIAPProduct(key), currencyType); });
}

void Arrows::SetListWithCoins(const std::string& id)
{
    SetList(gamestate()->Store().GetCurrencyConversionOnDisplay(), id, Popup::ShowCoin);
}

void Arrows::SetListWithEventTokens(const std::string& id)
{
    SetList(gamestate()->Store().GetEventTokensOnDisplay(), id, Popup::ShowEventTokens);
}

void Arrows::SetListWithPremiumTokens(const std::string& id)
{
    SetList(gamestate()->Store().GetPremiumTokensOnDisplay(), id, Popup::ShowPremiumTokens);
}

void Arrows::SetListWithCrates(const std::string& id)
{
    SetList(gamestate()->Store().GetCratesOnDisplay(gamestate()->Trophies().GetCurrentWorldIndex()), id,
            Popup::ShowCrate);
}

void Arrows::SetListWithCosmetics(const std::string& id)
{
    constexpr auto kTrails = CosmeticsFunctions::CosmeticType::BallTrails;
    std::vector<std::string> ids;
    for (int slot = 0; slot < StoreFunctions::kBallTrailOffers; ++slot)
        ids.push_back(gamestate()->Store().GetCosmeticOfferIdForIndex(kTrails, slot));
    SetList(ids, id, [this](const std::string& key) {
        m_popupInstance->UnloadAndOpen(kTrails, key, ReturnPositionFromString(key).value_or(0));
    });
}

void Arrows::SetListWithBats(const std::string& id)
{
    SetList(gamestate()->Store().GetBatsOnDisplay(true), id, BatPurchasePopupScreen::Show);
}

void Arrows::SetListWithItems(const std::string& id, GachaItemType type)
{
    SetList(StoreScreen::ItemsOnDisplay(type), id,
            [type](const std::string& key) { StoreScreen::ShowItemPurchasePopup(key, type); });
}

void Arrows::SetInstance(Ref<BallTrailEffectPurchaseScreen> screen)
{
    m_popupInstance = screen;
}

void Arrows::SetList(std::vector<std::string> ids, const std::string& id, Opener open)
{
    m_purchaseIdList = std::move(ids);
    m_open = std::move(open);
    const std::optional<int> position = ReturnPositionFromString(id);
    m_position = position.value_or(0);
    Owner()->SetActive(position && m_purchaseIdList.size() > 1);
    m_LeftArrow->SetInteractable(m_position > 0);
    m_RightArrow->SetInteractable(position && m_position + 1 < std::ssize(m_purchaseIdList));
}

std::optional<int> Arrows::ReturnPositionFromString(const std::string& id) const
{
    const auto found = std::ranges::find(m_purchaseIdList, id);
    return found == m_purchaseIdList.end() ? std::nullopt : std::optional<int>(found - m_purchaseIdList.begin());
}

void Arrows::Step(int places)
{
    Tuning::menuAudio()->buttonMed.Play();
    // Copies, because the popup sets the list anew.
    const Opener open = m_open;
    open(std::string(m_purchaseIdList.at(m_position + places)));
}

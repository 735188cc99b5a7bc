#include "client/ui/store/page/StoreItems.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/BoostCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(CardOffersTimer);

using namespace GameServer;
namespace StoreCommands = CommandApi::Store;

namespace StoreItems {
namespace {

bool IsGranted(const Rewards& rewards)
{
    if (!rewards)
        Purchases::ShowRefusal();
    return rewards.has_value();
}

} // namespace

void ShowGems()
{
    StoreScreen::Show(false, StoreScreen::StoreSection::PremiumOffers, false);
}

void AskToBuy(const CurrencyDict& cost, const Callback<>& purchase, const Callback<>& getMore)
{
    if (gamestate()->Currency().CanAfford(cost)) {
        ShowConfirmation(cost, purchase);
    } else {
        Purchases::ShowNotEnough(cost);
        GenericPopupScreen::SetOnConfirmAction(getMore);
    }
    GenericPopupScreen::SetBackgroundType(GenericPopupScreen::BackgroundType::Black);
    HeaderPanelWidget::MoveToTopOrder();
}

void ShowConfirmation(const CurrencyDict& cost, const Callback<>& purchase)
{
    GenericPopupScreen::OkCancelDialog("SHOP_DIALOG_CONFIRM_PURCHASE_TITLE", Purchases::ConfirmationText(cost),
                                       purchase, {});
    GenericPopupScreen::SetOnConfirmButtonText("EMOTE_YES");
    GenericPopupScreen::SetOnCancelButtonText("SHOP_DIALOG_BUTTON_CANCEL");
}

void ShowOfferUnavailable()
{
    GenericPopupScreen::Show("TAPJOY_ERROR_TITLE", "STORE_POPUP_OFFER_NOT_AVAILABLE", false, false);
}

void ShowStock(Ref<Text> text, int amount)
{
    using enum StoreVisualTuning::ColorKey;
    const auto& colors = Tuning::storeVisual()->ColorByID();
    text->SetText(Replace(Localization::Get("SHOP_ITEMS_BANNER_INSTOCK"), "{X}", std::to_string(amount)));
    text->SetColor(amount < 1 ? colors.ValueOr(InsufficientStock, Colors::kRed) : colors.ValueOr(InStock, Color{}));
}

Rewards BuyCard(const std::string& cardId)
{
    StoreCommands::PurchaseCardOffer::Result result;
    try {
        result = gamestate()->ExecuteCommand(StoreCommands::PurchaseCardOffer{.cardId = cardId});
    } catch (const InvalidCommandException&) {
        // This command's way of refusing.
    }
    if (IsGranted(result.rewards))
        Analytics::PurchaseStorePlayerCardOffer(result);
    return result.rewards;
}

Rewards BuyEquipment(const std::string& equipmentId)
{
    const auto result = gamestate()->ExecuteCommand(StoreCommands::PurchaseEquipment{._equipmentId = equipmentId});
    if (IsGranted(result.Reward))
        Analytics::PurchaseStoreEquipmentCardOffer(result);
    return result.Reward;
}

Rewards BuyBat(const std::string& batId, bool isAimBat)
{
    const Purchase result =
        gamestate()->ExecuteCommand(StoreCommands::PurchaseBats{.batId = batId, .isCardOffer = !isAimBat});
    if (IsGranted(result.reward))
        Analytics::PurchaseStoreBatOffer(result);
    return result.reward;
}

Rewards BuyBoost(const std::string& boostId, int amount)
{
    const auto result = gamestate()->ExecuteCommand(
        CommandApi::Boost::PurchaseBoost{._boostID = boostId, ._amount = amount, ._isCardOffer = true});
    if (IsGranted(result.reward))
        Analytics::PurchaseStoreBoostOffer(result);
    return result.reward;
}

Rewards BuyCosmetic(CosmeticType type, const std::string& cosmeticId, int index)
{
    const Purchase result = gamestate()->ExecuteCommand(StoreCommands::PurchaseCosmetics{
        .cosmeticType = EnumName(type), .cosmeticId = cosmeticId, .selectionIndex = index});
    if (IsGranted(result.reward)) {
        Analytics::PurchaseStoreCosmeticOffer(result);
        Analytics::cratePurchase(cosmeticId, result.cost);
    }
    return result.reward;
}

void CelebrateBats(const std::string& batId, const Rewards& bats, const RevealCallback& onClosed)
{
    Tuning::menuAudio()->salesagentVO.purchasesuccessBats.Play();
    OfferDisplay::Reveal(bats, gamestate()->Bats().GetCrateVisualKey(batId), onClosed);
}

bool ClaimFreeItem(bool isRewardVideo)
{
    const Rewards item =
        gamestate()->ExecuteCommand(StoreCommands::ClaimFreeItemOffer{._isRewardVideo = isRewardVideo}).Reward;
    if (!item) {
        StoreScreen::RefreshItemsPanel();
        ShowOfferUnavailable();
        return false;
    }
    Tuning::menuAudio()->salesagentVO.purchasesuccessCards.Play();
    OfferDisplay::Reveal(item, item->crateVisualKey,
                         [](const auto&, const GrantedRewards&) { StoreScreen::RefreshItemsPanel(); });
    return true;
}

} // namespace StoreItems

Routine CardOffersTimer::UpdateRefreshTimer()
{
    while (GameServerManager::IsReady()) {
        const StoreFunctions store = gamestate()->Store();
        const TimeSpan left = std::max(store.GetCardOffersTimeRemaining(ServerTime::UtcNow()), TimeSpan());
        m_timerText->SetTime(left);
        onTick(left);
        co_await Seconds{1};
    }
}

#include "client/ui/store/StoreItemPurchasePopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/CardStatItem.h"
#include "client/ui/collection/CardStatPanels.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/PurchasePopupScreenAdjacentArrows.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/page/StoreItems.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(StoreItemPurchasePopupScreen);

using namespace GameServer;
using enum StoreCardItem::StoreItemType;

void StoreItemPurchasePopupScreen::Show(const std::string& cardId, const OfferData& data, StoreItemType type,
                                        bool isFreeItem)
{
    Show({.id = cardId, .offer = data, .type = type, .isFree = isFreeItem});
}

void StoreItemPurchasePopupScreen::ShowAimBat(const std::string& batId, const RevealCallback& OverridePurchaseCallback)
{
    const std::optional<OfferData> offer = gamestate()->Store().GetAimBatOfferData();
    if (!offer)
        return StoreItems::ShowOfferUnavailable();
    Show({.id = batId, .offer = *offer, .type = Bat, .isAimBat = true, .onPurchased = OverridePurchaseCallback});
}

void StoreItemPurchasePopupScreen::Show(Item item)
{
    const Ref<StoreItemPurchasePopupScreen> popup = Open();
    if (!popup)
        return;
    popup->m_item = std::move(item);
    popup->PopulateStats();
    PanelMotion::PopIn(popup->m_dialogPanel);
}

void StoreItemPurchasePopupScreen::ShowAgain(Item item)
{
    // The offers may have turned over behind a reveal.
    const auto offer = gamestate()->Store().GetCardOfferData(item.id, StoreCardItem::GroupOf(item.type));
    if (!offer)
        return;
    item.offer = *offer;
    Show(std::move(item));
}

void StoreItemPurchasePopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    PopulateStats();
    CalloutScreen::Hide();
}

void StoreItemPurchasePopupScreen::PopulateStats()
{
    const StoreItemType type = m_item.type;
    m_cardStatsContainer->SetActive(type == PlayerCard);
    m_batStatInfoList->Owner()->SetActive(type == Bat);
    m_jerseyStatInfoList->Owner()->SetActive(type == Jersey);
    m_helmetGloveStatsPanel->Owner()->SetActive(type == Glove || type == Helmet);

    if (type == PlayerCard)
        ShowPlayerCard();
    else if (type == Bat)
        ShowBat();
    else if (StoreCardItem::IsEquipment(type))
        ShowEquipment();
    m_card->SetOnCardClickCallback({});
    m_card->ShowPurchaseButton(false);
    ShowPurchaseArea();
    m_arrowButtons->SetListWithItems(m_item.id, m_card->GetGachaItemType());
}

void StoreItemPurchasePopupScreen::ShowPlayerCard()
{
    const std::string& id = m_item.id;
    const CardFunctions cards = gamestate()->Cards();
    const bool isUpgradable = cards.CanAffordUpgrade(id);
    const bool bats = cards.GetCardFieldPosition(id) != CardFieldPosition::Pitcher;

    m_titleText->SetText(Localization::Get("SHOP_ITEMS_TITLE_PLAYER_CARDS"));
    m_noBonusesDisplayContainer->SetActive(false);
    m_specialAbilityPanel->SetCardId(id, isUpgradable);
    m_playerStatsPanel->Populate(Tuning::cards()->GetCardUpgrades(id),
                                 CardDetailsWidget::getAddUpgradeItemFunc(gamestate(), id, isUpgradable));
    m_hitPossibilities->SetActive(bats);
    if (bats)
        HitPossibilityWidget::Populate(m_hitPossiblityPanel, Tuning::cards()->GetDoorChanceList(id));
    m_card->SetupPlayerCard(id, m_item.offer, true, m_item.isFree);
}

void StoreItemPurchasePopupScreen::ShowBat()
{
    m_titleText->SetText(Localization::Get("SHOP_ITEMS_TITLE_BATS"));
    BatStatWidget::Populate(m_batStatInfoList, m_item.id, m_noBonusesDisplayContainer);
    m_card->SetupBatCard(m_item.id, m_item.offer, m_item.isFree, m_item.isAimBat);
}

void StoreItemPurchasePopupScreen::ShowEquipment()
{
    const std::string& id = m_item.id;
    const auto& equipment = Tuning::equipmentTuning()->GetEquipmentById(id);
    const std::vector<EquipmentStat> stats =
        equipment.equipmentData->GetStatDetails(equipment, gamestate()->Equipment().GetEquipmentData(id).value());

    m_titleText->SetText(Localization::Get("SHOP_ITEMS_TITLE_GEAR_CARDS"));
    m_noBonusesDisplayContainer->SetActive(stats.empty());
    if (m_item.type == Jersey)
        m_jerseyStatInfoList->Populate(stats, [&](const EquipmentStat& stat, Ref<SceneObject> row) {
            row->GetComponent<JerseyStatWidget>()->SetData(id, stat);
        });
    else
        m_helmetGloveStatsPanel->Populate(stats, DescribeEquipmentStat);
    m_card->SetupEquipmentCard(id, m_item.offer, m_item.type, m_item.isFree);
}

void StoreItemPurchasePopupScreen::ShowPurchaseArea()
{
    const bool isInStock = m_item.offer.CurrentStock > 0 || m_item.isAimBat;
    StoreItems::ShowStock(m_inStockText, m_item.offer.CurrentStock);
    // The tile of a free item also counts those for videos, which only the tile gives.
    m_inStockText->Owner()->Parent()->SetActive(!m_item.isAimBat && !m_item.isFree);
    m_claimButton->SetActive(m_item.isFree && isInStock);
    m_freeItemTimerContainer->SetActive(m_item.isFree && !isInStock);
    m_priceOverrideShader->Owner()->SetActive(!m_item.isFree);
    m_priceOverrideShader->ApplyOverride(!isInStock);
    m_priceText->SetPrice(m_item.offer.Cost, {}, false);
}

void StoreItemPurchasePopupScreen::OnPurchaseButtonClicked()
{
    if (!m_item.isAimBat && (m_item.offer.CurrentStock < 1 || m_card->MaxDuplicates()))
        return;
    if (m_item.type == BallTrail || m_item.type == Boost)
        return Log::Error("Invalid item for this popup");
    if (CloseIfUnavailable())
        return;
    StoreItems::AskToBuy(m_item.offer.Cost, {this, &StoreItemPurchasePopupScreen::Purchase}, [] {
        Close();
        StoreItems::ShowGems();
    });
}

bool StoreItemPurchasePopupScreen::CloseIfUnavailable()
{
    const StoreFunctions store = gamestate()->Store();
    const auto isStillFree = [&] {
        const std::optional<StoreFunctions::OfferGroup> free = store.GetFreeOfferData();
        return free && free->Offers.Find(m_item.id);
    };
    if (m_item.isAimBat || (m_item.isFree ? isStillFree() : store.IsOfferAvailable(m_item.id)))
        return false;
    OnCloseButtonClicked();
    StoreItems::ShowOfferUnavailable();
    return true;
}

void StoreItemPurchasePopupScreen::Purchase()
{
    if (CloseIfUnavailable())
        return;
    if (m_item.type == Bat)
        return PurchaseBat();
    StoreItems::Rewards rewards =
        (m_item.type == PlayerCard ? StoreItems::BuyCard : StoreItems::BuyEquipment)(m_item.id);
    if (!rewards)
        return;
    // The popup counts the copies up itself.
    RewardClaims::ConfirmSeen(*rewards);
    audioEvents()->salesagentVO.purchasesuccessCards.Play();
    StoreScreen::RefreshItemsPanel();
    ShowAgain(m_item);
}

void StoreItemPurchasePopupScreen::PurchaseBat()
{
    const Item item = m_item;
    const StoreItems::Rewards bats = StoreItems::BuyBat(item.id, item.isAimBat);
    if (!bats)
        return;
    Close();
    const RevealCallback reopen = [item](const auto&, const GrantedRewards&) { ShowAgain(item); };
    StoreItems::CelebrateBats(item.id, bats, item.isAimBat ? item.onPurchased : reopen);
}

void StoreItemPurchasePopupScreen::OnClaimButtonClicked()
{
    // A second tap of the same frame finds it closed.
    if (!IsActiveAndEnabled() || CloseIfUnavailable())
        return;
    Close();
    StoreItems::ClaimFreeItem(false);
}

void StoreItemPurchasePopupScreen::OnCloseButtonClicked()
{
    StoreScreen::RefreshItemsPanel();
    Close();
}

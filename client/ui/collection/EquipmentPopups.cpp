#include "client/ui/collection/EquipmentPopups.h"

#include "client/common/Localization.h"
#include "client/match/engine/cards/EquipmentStat.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardStatItem.h"
#include "client/ui/collection/DetailsPopups.h"
#include "client/ui/collection/EquipmentPanelWidget.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/collection/UpgradeResultsScreens.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(EquipmentDetailsPopupScreen);
REGISTER_CLASS(EquipmentComparePopupScreen);

using namespace GameServer;

namespace {

void ShowItem(const std::string& cardId, Ref<EquipmentWidget> tile, Ref<ItemPanel> statList)
{
    const auto state = gamestate();
    state->ExecuteCommand(CommandApi::SetEquipmentViewed{.cardId = cardId});
    tile->Setup(state, cardId, EquipmentWidget::Action(),
                [state](const std::string& id) { EquipmentDetailsPopupScreen::UpgradeClicked(state, id); });
    statList->Populate(tile->Stats(), DescribeEquipmentStat);
}

} // namespace

void EquipmentDetailsPopupScreen::Show(const std::string& cardId)
{
    if (Instance() && MenuManager::GetTopMenu() == Instance())
        return;
    if (const Ref<EquipmentDetailsPopupScreen> popup = Open())
        popup->SetupScreen(cardId, true);
}

void EquipmentDetailsPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen(m_cardId, false);
}

void EquipmentDetailsPopupScreen::SetupScreen(std::string cardId, bool animate)
{
    m_cardId = std::move(cardId);
    titleText->SetText(Localization::Get("EQUIPMENT_DETAILS_VIEW_SELECTED_TITLE"));
    ShowItem(m_cardId, cardDetailsWidget, statList);
    if (animate)
        DetailsPopups::AnimateIn(dialogPanel, dimmerPanel);
}

void EquipmentDetailsPopupScreen::UpgradeClicked(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate,
                                                 const std::string& cardId)
{
    const EquipmentFunctions equipment = gamestate->Equipment();
    const auto [hasCurrency, hasDuplicates] = equipment.CanAffordUpgrade(cardId);
    if (!hasCurrency)
        CurrencyConversionDynamicOfferPopupScreen::Show(
            equipment.GetCurrencyNeededForLevel(cardId, equipment.GetEquipmentLevel(cardId)),
            [gamestate, cardId] { UpgradeClicked(gamestate, cardId); });
    else if (!hasDuplicates)
        GenericPopupScreen::Show("", Localization::Get("CARDS_UPGRADE_NOT_ENOUGH_CARDS"), false, false);
    else
        EquipmentUpgradeResultsScreen::Show(cardId);
}

void EquipmentComparePopupScreen::Show(const std::string& cardIdSelected, const std::string& cardIdSwapIn)
{
    if (const Ref<EquipmentComparePopupScreen> popup = Open())
        popup->SetupScreen(cardIdSelected, cardIdSwapIn);
}

void EquipmentComparePopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen(m_cardIdSelected, m_cardIdSwapIn);
}

void EquipmentComparePopupScreen::SetupScreen(std::string cardIdSelected, std::string cardIdSwapIn)
{
    m_cardIdSelected = std::move(cardIdSelected);
    m_cardIdSwapIn = std::move(cardIdSwapIn);
    m_titleText->SetText(Localization::Get("EQUIPMENT_COMPARE_CARDS_TITLE"));
    ShowItem(m_cardIdSelected, m_selectedCardDetailsWidget, m_selectedStats);
    ShowItem(m_cardIdSwapIn, m_swapInCardDetailsWidget, m_swapInStats);
    CalloutScreen::Hide();
    m_swapButton->SetInteractable(!gamestate()->Equipment().GetEquipmentData(m_cardIdSwapIn).value().Locked);
}

void EquipmentComparePopupScreen::OnSwapPlayerButtonClicked()
{
    gamestate()->ExecuteCommand(CommandApi::SetActiveEquipment{.cardId = m_cardIdSwapIn});
    Close();
    EquipmentPanelWidget::PresentSwapEquipment();
    Analytics::AssignEquipment(m_cardIdSwapIn, m_cardIdSelected);
}

#include "client/ui/collection/EquipmentPanelWidget.h"

#include "client/common/Localization.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/EquipmentPopups.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/collection/SalaryCapWidget.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "engine/text/Text.h"

REGISTER_CLASS(EquipmentPanelWidget);

namespace CommandApi = GameServer::CommandApi;

void EquipmentPanelWidget::MarkFields(Marks<EquipmentPanelWidget>& marks)
{
    marks[&EquipmentPanelWidget::shoesWidget].EmptyByDefault();
}

void EquipmentPanelWidget::PresentSwapEquipment()
{
    if (const Ref<EquipmentPanelWidget> panel = Scenes::FindComponent<EquipmentPanelWidget>())
        panel->ShowChange();
}

void EquipmentPanelWidget::OnDisable()
{
    CalloutScreen::Hide();
}

void EquipmentPanelWidget::PopulateCards(bool populateDefault, EquipmentType listed)
{
    const auto state = gamestate();
    for (const auto& [slot, type] : {std::pair{helmetWidget, EquipmentType::Helmet},
                                     {gloveWidget, EquipmentType::Glove},
                                     {shoesWidget, EquipmentType::Shoes},
                                     {jerseyWidget, EquipmentType::Jersey}}) {
        if (slot)
            slot->Setup(state, state->Equipment().GetEquipmentByType(type), type,
                        {this, [this, type = type](const std::string&) { ShowPopupPanel(type); }});
    }
    if (populateDefault && Owner()->IsActiveInHierarchy())
        ShowPopupPanel(listed);
}

void EquipmentPanelWidget::ShowPopupPanel(EquipmentType type)
{
    const auto state = gamestate();
    const EquipmentWidget::Action select{this,
                                         [this, type](const std::string& id) { EquipmentPopupSelected(id, type); }};
    m_currentPopupEquipmentType = type;
    popupCategoryTitle->SetText(Localization::Get("EQUIPMENT_CATEGORY_" + ToUpper(EnumName(type))));
    popupEquipmentList->Populate(state->Equipment().GetAllEquipmentOfType(type),
                                 [&](const std::string& id, Ref<SceneObject> tile) {
                                     tile->GetComponent<EquipmentWidget>()->Setup(state, id, type, select);
                                 });
}

void EquipmentPanelWidget::EquipmentPopupSelected(const std::string& selected, EquipmentType type)
{
    const auto state = gamestate();
    const std::string worn = state->Equipment().GetEquipmentByType(type);
    if (selected.empty() && worn.empty())
        return;
    if (selected.empty()) {
        state->ExecuteCommand(CommandApi::UnsetActiveEquipment{.equipmentType = type});
        ShowChange();
        return Analytics::UnassignEquipment(worn);
    }
    if (selected == worn)
        return EquipmentDetailsPopupScreen::Show(selected);
    if (state->Equipment().GetEquipmentData(selected).value().Locked)
        return;
    if (!worn.empty())
        return EquipmentComparePopupScreen::Show(worn, selected);

    state->ExecuteCommand(CommandApi::SetActiveEquipment{.cardId = selected});
    ShowChange();
    Analytics::AssignEquipment(selected, "");
}

// Gear counts against the salary cap, which both screens show.
void EquipmentPanelWidget::ShowChange()
{
    RefreshPanel();
    const Ref<Menu> screen = Owner()->GetComponentInParents<Menu>();
    for (const Ref<SalaryCapWidget>& cap : screen->Owner()->GetComponentsInChildren<SalaryCapWidget>(Inactive::Include))
        cap->Refresh();
}

void EquipmentPanelWidget::NeedsMoreCardsPressed()
{
    GenericPopupScreen::Show(Localization::Get("EQUIPMENT_NEED_MORE_CARDS_BUTTON"),
                             Localization::Get("EQUIPMENT_NEED_MORE_CARDS_POPUP"), false, false);
    GenericPopupScreen::SetOnConfirmAction(
        [] { StoreScreen::AttemptShow(false, StoreScreen::StoreSection::EquipmentOffers); });
}

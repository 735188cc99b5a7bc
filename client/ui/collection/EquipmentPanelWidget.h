#pragma once

#include "client/Prelude.h"
#include "client/rules/core/EquipmentType.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

namespace engine {
class Text;
}

class EquipmentWidget;
class ItemPanel;

// The gear tab of the roster and of the line-up, the template EquipmentPanel: what is worn, above all items of one
// kind.
class EquipmentPanelWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using EquipmentType = GameServer::EquipmentType;

    static void MarkFields(Marks<EquipmentPanelWidget>&);
    // After a swap in the comparison, for the panel that shows.
    static void PresentSwapEquipment();

    // Begins at the helmets.
    void TabOpened() { PopulateCards(true, EquipmentType::Helmet); }
    // Only what is worn.
    void Refresh() { PopulateCards(false, EquipmentType::Helmet); }
    void RefreshPanel() { PopulateCards(true, m_currentPopupEquipmentType); }

    void NeedsMoreCardsPressed();

    Ref<EquipmentWidget> helmetWidget;
    Ref<EquipmentWidget> gloveWidget;
    Ref<EquipmentWidget> shoesWidget;
    Ref<EquipmentWidget> jerseyWidget;
    Ref<ItemPanel> popupEquipmentList;
    Ref<Text> popupCategoryTitle;

private:
    void OnEnable() override { RefreshPanel(); }
    void OnDisable() override;

    void PopulateCards(bool populateDefault, EquipmentType);
    void ShowPopupPanel(EquipmentType);
    void EquipmentPopupSelected(const std::string& selected, EquipmentType);
    void ShowChange();

    EquipmentType m_currentPopupEquipmentType = EquipmentType::Helmet;

    BOOST_DESCRIBE_CLASS(EquipmentPanelWidget, (Component),
                         (helmetWidget, gloveWidget, shoesWidget, jerseyWidget, popupEquipmentList, popupCategoryTitle,
                          NeedsMoreCardsPressed),
                         (), ())
};

#pragma once

#include "client/ui/framework/GameMenu.h"

#include <string>

class EquipmentWidget;
class ItemPanel;

// All about one item, and the way to its upgrade.
class EquipmentDetailsPopupScreen : public GamePopup<EquipmentDetailsPopupScreen> {
public:
    // Does nothing while it is the top screen.
    static void Show(const std::string& cardId);
    // Leads to the upgrade, or to what the player lacks for it.
    static void UpgradeClicked(const std::shared_ptr<GameServerManager::GameStateApi>&, const std::string& cardId);

    Ref<Text> titleText;
    Ref<EquipmentWidget> cardDetailsWidget;
    // What it does, in words.
    Ref<ItemPanel> statList;
    Ref<Graphic> dimmerPanel;
    Ref<Transform> dialogPanel;

private:
    void OnRefresh() override;

    void SetupScreen(std::string cardId, bool animate);

    std::string m_cardId;

    BOOST_DESCRIBE_CLASS(EquipmentDetailsPopupScreen, (GamePopup),
                         (titleText, cardDetailsWidget, statList, dimmerPanel, dialogPanel), (), ())
};

// The item that is worn beside one that could take its place.
class EquipmentComparePopupScreen : public GamePopup<EquipmentComparePopupScreen> {
public:
    static void Show(const std::string& cardIdSelected, const std::string& cardIdSwapIn);

    void OnSwapPlayerButtonClicked();

private:
    void OnRefresh() override;

    void SetupScreen(std::string cardIdSelected, std::string cardIdSwapIn);

    Ref<Text> m_titleText;
    Ref<EquipmentWidget> m_selectedCardDetailsWidget;
    Ref<EquipmentWidget> m_swapInCardDetailsWidget;
    Ref<ItemPanel> m_selectedStats;
    Ref<ItemPanel> m_swapInStats;
    Ref<Button> m_swapButton;

    std::string m_cardIdSelected;
    std::string m_cardIdSwapIn;

    BOOST_DESCRIBE_CLASS(EquipmentComparePopupScreen, (GamePopup), (OnSwapPlayerButtonClicked), (),
                         (m_titleText, m_selectedCardDetailsWidget, m_swapInCardDetailsWidget, m_selectedStats,
                          m_swapInStats, m_swapButton))
};

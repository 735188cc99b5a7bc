#pragma once

#include "client/ui/collection/BenchSorting.h"
#include "client/ui/collection/lineup/LineupCards.h"
#include "client/ui/framework/GameMenu.h"

namespace engine {
class DropDown;
class ScrollView;
class Toggle;
} // namespace engine

class DynamicFillTemplatePool;
class DynamicLoadScrollViewItem;
class EquipmentPanelWidget;
class ItemPanel;
class PipWidget;
class SortingOrderButton;
class TabSystem;
enum class RosterBadgeState;

// The player's team on the field, its gear, the bench of all cards, and the way to the cosmetics.
class RosterScreen : public GameMenu<RosterScreen> {
public:
    static void Show();
    // True for a team over its salary cap, which is then sent to the roster and told why.
    static bool CheckSalaryCap(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate);
    static void ExplainSalaryCap();
    static RosterBadgeState ShouldShowBadge();
    // Empty while the screen does not exist.
    static Ref<RectTransform> GetBlockingArea(int index);

    // A reveal has brought some since the roster was last opened.
    static inline bool HasNewCardsFlag = false;

    // The swap has been made.
    void SetCardSwap(const std::string& benchCardId, const std::string& deckCardId);
    void RefreshBenchPlayers();
    void GlobalBlockerToggle(bool active) { globalBlocker->SetActive(active); }
    static void ClosePopupPanel();

    static void MarkFields(Marks<RosterScreen>&);

    void OnBackPressed() override;
    void OnPopupCloseButtonClosed();
    void OnTapTeamCost();
    void OpenSeasonPassPurchaseScreen();
    // With a number of CosmeticType.
    void OnCosmeticPressed(int type);
    void OnChangeOrderRarity() { ChangeOrder(BenchSorting::Key::Rarity); }
    void OnChangeOrderDivision() { ChangeOrder(BenchSorting::Key::Division); }
    void OnChangeOrderCost() { ChangeOrder(BenchSorting::Key::Cost); }
    void OnChangeOrderLevel() { ChangeOrder(BenchSorting::Key::Level); }
    void OnChangeOrderName() { ChangeOrder(BenchSorting::Key::Name); }
    void OnChangeOrderUpgrades() { ChangeOrder(BenchSorting::Key::Upgrades); }

    Ref<TabSystem> tabSystem;
    // On for the team, off for the bench.
    Ref<Toggle> toggleButton;
    Ref<Button> equipmentTab;
    Ref<Text> equipmentTabText;
    Ref<SceneObject> newCardBadge, newEquipmentBadge;
    Ref<PipWidget> newCustomizePip, newEmotePip, newHomeRunEffectPip, newBallTrailEffectPip;

    // Both have the same rectangle. The children of the second are named after the field positions.
    Ref<ItemPanel> ActiveDeckItemPanel;
    Ref<SceneObject> positionsTransform;
    Ref<SceneObject> batSwapButton;
    Ref<EquipmentPanelWidget> equipmentPanel;

    Ref<ItemPanel> benchPlayersPanel;
    Ref<DynamicFillTemplatePool> benchPool;
    Ref<ScrollView> dugoutScrollRect;
    // Its options are terms.
    Ref<DropDown> sortingButtonDropdown;
    Ref<SortingOrderButton> levelButton, upgradesButton, rarityButton, costButton, nameButton;

    Ref<Transform> calloutParent;
    Ref<SceneObject> globalBlocker;
    std::vector<Ref<RectTransform>> blockingAreas;

private:
    enum TabIndex { RosterTab, EquipmentTab, DugoutTab, CustomizeTab };

    void OnEnable() override;
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void SetupScreen();
    void Redraw();
    void TakeItsPage();
    void ShowBadges();
    void ShowEquipmentTab();
    void OnTabSwitched(int tab, int previous);
    void CalloutCheck();
    Routine ClosePopup();

    void FillDeck();
    void AddDeckItem(const std::string& cardId, Ref<SceneObject> item);
    Routine FillBench();

    void ChangeOrder(BenchSorting::Key);
    void SetOrderButtonAndRect();

    BenchSorting m_sortingMethod;
    LineupCards::Icons m_deckCardsToWidget;
    LineupCards::Icons m_benchCardsToWidget;
    std::vector<Ref<DynamicLoadScrollViewItem>> m_benchItems;
    RoutineHandle m_benchFill;

    BOOST_DESCRIBE_CLASS(RosterScreen, (GameMenu),
                         (tabSystem, toggleButton, equipmentTab, equipmentTabText, newCardBadge, newEquipmentBadge,
                          newCustomizePip, newEmotePip, newHomeRunEffectPip, newBallTrailEffectPip, ActiveDeckItemPanel,
                          positionsTransform, batSwapButton, equipmentPanel, benchPlayersPanel, benchPool,
                          dugoutScrollRect, sortingButtonDropdown, levelButton, upgradesButton, rarityButton,
                          costButton, nameButton, calloutParent, globalBlocker, blockingAreas, OnPopupCloseButtonClosed,
                          OnTapTeamCost, OpenSeasonPassPurchaseScreen, OnCosmeticPressed, OnChangeOrderRarity,
                          OnChangeOrderDivision, OnChangeOrderCost, OnChangeOrderLevel, OnChangeOrderName,
                          OnChangeOrderUpgrades),
                         (), ())
};

/*
 * Declares the menu that stands between the choice of a match and its start. Show takes the world,
 * the match type and the versus flag, and the class holds members for the same three values. The
 * icons on the field and on the bench are kept in two maps by card id, and the Present methods are
 * called once a swap has been made, to show it. Animations are coroutines handed to Present, while
 * m_globalBlocker is the object that keeps taps out.
 */
#pragma once

#include "client/rules/core/OpsTuningType.h"
#include "client/ui/collection/BenchSorting.h"
#include "client/ui/collection/lineup/PositionPanel.h"
#include "client/ui/crates/reveal/RevealCallback.h"
#include "client/ui/framework/GameMenu.h"

namespace engine {
class ScrollView;
}

// A scoped enum without a named type is an int underneath, so it can be declared here and returned
// by value without its enumerators.
enum class RosterBadgeState;
class BatCardWidget;
class DynamicFillTemplatePool;
class EquipmentPanelWidget;
class ItemPanel;
class SalaryCapWidget;
class SortingOrderButton;
class TabSystem;

// The line-up before a match: the ten cards on their field, the bench, gear, batting order and bat, and the way from
// here into the match.
class MatchSetupScreen : public GameMenu<MatchSetupScreen> {
public:
    static constexpr auto SEEN_NEW_TABS = "viewedNewTabs";
    static constexpr auto SEEN_UNLOCKED_EQUIPMENT = "viewedNewEquipmentTab";

    static void Show(int worldIndex, GameServer::OpsTuningType matchType, bool isVersusMatch);
    // True for a team over its salary cap, which is then sent here and told why.
    static bool CheckSalaryCap(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate);
    // Static like Show, so a caller needs no instance of the screen in order to ask.
    static RosterBadgeState ShouldShowBadge();
    // For the first-time guides. Empty while the screen does not exist.
    static Ref<RectTransform> GetBlockingArea(int index);

    // The swap has been made.
    void PresentSwapCard(const std::string& benchCardId, const std::string& deckCardId);
    // Takes no ids, unlike the card swap, so what has changed must be read from elsewhere than the
    // call.
    void PresentSwapEquipment();
    Ref<EquipmentPanelWidget> EquipmentPanel() const { return m_equipmentPanel; }
    void RefreshSalaryCapWidget();
    // A plain switch and not a count: after two calls with true, a single call with false lets
    // taps through again. Callers whose blocks overlap have to keep this in mind.
    void GlobalBlockerToggle(bool blocks) { m_globalBlocker->SetActive(blocks); }
    void SwapToBat(const std::string& batId);

    // The play button.
    void OnWorldButtonClicked();
    void OnBatButtonPressed();
    void OnTapTeamCost();
    void OpenSeasonPassPurchaseScreen();
    void OnPopupCloseButtonClosed();
    // Back goes straight to Close and does not look at m_isPopupPanelOpen first.
    void OnBackPressed() override { Close(); }

    // Each turns its order round when it is chosen again, except the upgrades'.
    void OnChangeOrderPosition() { ToggleOrder(BenchSorting::Key::Position); }
    void OnChangeOrderCost() { ToggleOrder(BenchSorting::Key::Cost); }
    void OnChangeOrderRarity() { ToggleOrder(BenchSorting::Key::Rarity); }
    void OnChangeOrderDivision() { ToggleOrder(BenchSorting::Key::Division); }
    void OnChangeOrderUpgrades();

private:
    // Unscoped, so that the names compare directly with the int OnTabSwitched receives: LineUpTab
    // is 0, EquipmentTab 1, BattingOrderTab 2 and BenchTab 3. Moving a name changes these numbers.
    enum TabIndex { LineUpTab, EquipmentTab, BattingOrderTab, BenchTab };

    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    // The last two parameters stand the other way round than in Show. A mix-up does not compile,
    // because a bool does not convert to the enum by itself.
    void SetupScreen(int worldIndex, bool isVersusMatch, GameServer::OpsTuningType matchType);
    void Arrive();
    void ShowEntryFee();
    void BatButtonSetup();
    void EquipmentButtonSetup();
    Routine DelayedShow();
    void FillDeck();
    void AddDeckItem(const std::string& cardId, Ref<SceneObject> item);
    void OnTabSwitched(int tab, int previousTab);

    // The position comes along with the icon because PositionPanel::Show needs both: the card id
    // for the large card, and the position to list the candidates.
    void OnInventoryIconClicked(Ref<TestInventoryIcon> icon, GameServer::CardFieldPosition position);
    // One at a time, and no tap gets through meanwhile.
    void Present(Routine presentation);
    // Takes the routine by value, so the wrapping coroutine holds it in its own frame for as long
    // as it runs.
    Routine WhileBlocked(Routine presentation);
    Routine ShowPopupPanel(Ref<TestInventoryIcon> icon);
    Routine ClosePopupPanelAsync();
    void ClosePopupPanel();
    void PutPopupAway();
    // Answers the tween, so that a routine can wait for the end of the slide while another caller
    // may just let it run.
    Tween SlidePopup(bool open, float seconds);
    // The ids are taken by value on purpose. A coroutine keeps its parameters in its frame, and a
    // reference could point at a dead string once the caller has gone on after the first co_await.
    Routine PresentSwapCardTweenForPopupPanel(std::string benchId, std::string deckId);
    Routine PresentSwapCardTweenForDugoutPanel(std::string benchId, std::string deckId);

    void CheckCallouts();
    void PointAtBeginners();
    bool PointAtReplacement();
    Routine BattingOrderTutorial();

    void ToggleOrder(BenchSorting::Key);
    // From its top, in the present order.
    void ShowBench();

    // MatchSetupPlay.cpp
    void OfferEntryFee(const Callback<>& onBought);
    // Answers whether it asked the player.
    bool OfferAimAssistBat(const Callback<>& onDeclined);
    void WatchPreGameAdOffer(const std::string& batId);
    RevealCallback SwapAfterReveal(const std::string& batId);
    void ShowNextScreen(const std::string& metagameId);

    Ref<TabSystem> m_tabSystem;
    Ref<ItemPanel> m_activeDeckItemPanel;
    // Its children are named after the positions.
    Ref<SceneObject> m_positionsTransform;
    Ref<SceneObject> m_costBar;
    Ref<SalaryCapWidget> m_salaryCapWidget;
    Ref<RectTransform> m_bottomBar;
    Ref<BatCardWidget> m_batCardWidget;
    Ref<Text> m_playLabel;

    Ref<PositionPanel> m_positionPanel;
    Ref<SceneObject> m_positionPopup;
    Ref<RectTransform> m_popupTopPanel;
    Ref<RectTransform> m_popupBottomPanel;
    Ref<Transform> m_contextMenuContainer;
    // Relative to the card's own size: at 1.375 a card 200 units wide would measure 275.
    float m_contextMenuCardFinalScale = 1.375f;
    Ref<SceneObject> m_globalBlocker;

    Ref<ItemPanel> m_benchPlayersPanel;
    Ref<ScrollView> m_dugoutScrollRect;
    Ref<DynamicFillTemplatePool> m_dynamicFillTemplatePool;
    Ref<SortingOrderButton> m_positionButton, m_costButton, m_rarityButton, m_divisionButton, m_upgradesButton;

    Ref<Button> m_equipmentTab;
    Ref<Text> m_equipmentTabText;
    Ref<SceneObject> m_equipmentLocked;
    Ref<EquipmentPanelWidget> m_equipmentPanel;
    Ref<SceneObject> m_equipmentTabPip, m_rosterTabPip, m_battingOrderTabPip;

    std::vector<Ref<RectTransform>> m_blockingAreas;

    // These three hold their defaults until a match is set up; Invalid stands for no match type
    // chosen yet.
    int m_worldIndex = 0;
    GameServer::OpsTuningType m_matchType = GameServer::OpsTuningType::Invalid;
    bool m_isVersusMatch = false;
    bool m_isBenchShown = false;
    // The bench starts out by position, ascending, with owned cards not put first. Designated
    // initialisers must follow the order in which BenchSorting declares its fields, so a
    // reordering there has to be repeated here.
    BenchSorting m_sortingMethod{
        .key = BenchSorting::Key::Position, .isDescending = false, .isOwnedFirst = false, .announcesCards = true};
    // Field and bench have separate maps because a swap names one card from each side, and the id
    // alone does not tell which side it was on.
    LineupCards::Icons m_deckCardsToWidget;
    LineupCards::Icons m_benchCardsToWidget;
    bool m_isPopupPanelOpen = false;
    RoutineHandle m_presentation;
    // Has a handle of its own, so the tutorial can be followed or stopped apart from
    // m_presentation.
    RoutineHandle m_battingOrderTutorial;

    // The lists after the base class are the public, protected and private members that reflection
    // can find by name. Running state such as m_worldIndex and the icon maps is left out. A
    // renamed member must be renamed here too, or the class no longer compiles.
    BOOST_DESCRIBE_CLASS(MatchSetupScreen, (GameMenu),
                         (OnWorldButtonClicked, OnBatButtonPressed, OnTapTeamCost, OpenSeasonPassPurchaseScreen,
                          OnPopupCloseButtonClosed, RefreshSalaryCapWidget, OnChangeOrderPosition, OnChangeOrderCost,
                          OnChangeOrderRarity, OnChangeOrderDivision, OnChangeOrderUpgrades),
                         (),
                         (m_tabSystem, m_activeDeckItemPanel, m_positionsTransform, m_costBar, m_salaryCapWidget,
                          m_bottomBar, m_batCardWidget, m_playLabel, m_positionPanel, m_positionPopup, m_popupTopPanel,
                          m_popupBottomPanel, m_contextMenuContainer, m_contextMenuCardFinalScale, m_globalBlocker,
                          m_benchPlayersPanel, m_dugoutScrollRect, m_dynamicFillTemplatePool, m_positionButton,
                          m_costButton, m_rarityButton, m_divisionButton, m_upgradesButton, m_equipmentTab,
                          m_equipmentTabText, m_equipmentLocked, m_equipmentPanel, m_equipmentTabPip, m_rosterTabPip,
                          m_battingOrderTabPip, m_blockingAreas))
};

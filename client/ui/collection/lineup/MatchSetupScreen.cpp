#include "client/ui/collection/lineup/MatchSetupScreen.h"

#include "client/common/Localization.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardIconHosts.h"
#include "client/ui/collection/EquipmentPanelWidget.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/SalaryCapWidget.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/collection/lineup/BatSwapPopupScreen.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/BottomPanelWidget.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/DynamicFillTemplatePool.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/SortingOrderButton.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/callouts/AreaBlockingScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "engine/base/Finally.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(MatchSetupScreen);

using GameServer::CardFieldPosition;
using LineupCards::kSlideInSeconds;
using LineupCards::kSlideOutSeconds;
namespace CalloutState = GameServer::CommandApi::CalloutState;

namespace {

constexpr float kBottomBarOffsetY = -450;
// By tab.
constexpr const char* kClickIds[] = {"RosterButton", "EquipmentButton", "DugoutButton", "CustomizeButton"};

bool IsFirstTime(std::string_view preference)
{
    if (Preferences::GetInt(preference) != 0)
        return false;
    Preferences::SetInt(preference, 1);
    return true;
}

bool StandsAtTheBottom(const std::string& cardId)
{
    const CardFieldPosition position = gamestate()->Cards().GetCardFieldPosition(cardId);
    return position == CardFieldPosition::Catcher || position == CardFieldPosition::DesignatedHitter;
}

void Highlight(Ref<TestInventoryIcon> icon, float delay, bool useSecond)
{
    CalloutScreen::ShowHighlight(icon->GetHighlightTransform().As<RectTransform>(), delay, CalloutScreen::kTapToDismiss,
                                 useSecond);
}

} // namespace

void MatchSetupScreen::Show(int worldIndex, GameServer::OpsTuningType matchType, bool isVersusMatch)
{
    Open()->SetupScreen(worldIndex, isVersusMatch, matchType);
}

RosterBadgeState MatchSetupScreen::ShouldShowBadge()
{
    return RosterScreen::ShouldShowBadge();
}

Ref<RectTransform> MatchSetupScreen::GetBlockingArea(int index)
{
    return Instance() ? At(Instance()->m_blockingAreas, index) : nullptr;
}

void MatchSetupScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    m_tabSystem->onTabSwitched.Add(this, &MatchSetupScreen::OnTabSwitched);
}

void MatchSetupScreen::OnOpen()
{
    GameMenu::OnOpen();
    ClosePopupPanel();
    Arrive();
}

void MatchSetupScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    Arrive();
    if (!m_deckCardsToWidget.empty())
        FillDeck();
    LineupCards::Refresh(m_benchCardsToWidget);
    m_positionPanel->Refresh();
    m_equipmentPanel->RefreshPanel();
    // A swap or an upgrade moves a card to another group.
    if (m_sortingMethod.key == BenchSorting::Key::Upgrades)
        ShowBench();
}

void MatchSetupScreen::OnClose()
{
    GameMenu::OnClose();
    m_battingOrderTutorial.Stop();
    // An open position stays open under whatever covers the screen, such as an upgrade of its card.
    CalloutScreen::Hide();
}

void MatchSetupScreen::Arrive()
{
    MainPanel::Highlight(MainPanel::Roster);
    MainPanel::SnapToMenu(this);
    BatButtonSetup();
    EquipmentButtonSetup();
}

void MatchSetupScreen::SetupScreen(int worldIndex, bool isVersusMatch, GameServer::OpsTuningType matchType)
{
    m_worldIndex = worldIndex;
    m_isVersusMatch = isVersusMatch;
    m_matchType = matchType;

    ClosePopupPanel();
    m_tabSystem->SetTab(LineUpTab);
    m_isBenchShown = false;
    ShowEntryFee();
    StartRoutine(DelayedShow());
}

void MatchSetupScreen::ShowEntryFee()
{
    const GameServer::MatchFunctions match = gamestate()->Match();
    const int fee = match.GetEntryFee(m_worldIndex);
    m_playLabel->SetText(fee > 0 ? Format(Localization::Get("LINEUP_PLAY_FOR"), match.GetEntryFeeCurrencyType(), fee)
                                 : Localization::Get("LINEUP_PLAY"));
}

void MatchSetupScreen::BatButtonSetup()
{
    const GameServer::BatFunctions bats = gamestate()->Bats();
    m_batCardWidget->Owner()->SetActive(bats.CanEquipSpecialBats());
    m_batCardWidget->Setup(bats.GetActiveBat());
    m_batCardWidget->Pip->Setup(bats.GetEquipPipCount());
}

void MatchSetupScreen::EquipmentButtonSetup()
{
    const int unlockLevel = gamestate()->Equipment().GetEquipmentUnlockLevel();
    const bool isUnlocked = gamestate()->Cards().GetTeamLevel() >= unlockLevel;
    m_equipmentTab->SetInteractable(isUnlocked);
    m_equipmentTabText->SetText(isUnlocked ? Localization::Get("LINEUP_TAB_GEAR")
                                           : Format(Localization::Get("LINEUP_TAB_GEAR_LOCKED"), unlockLevel));
    m_equipmentLocked->SetActive(!isUnlocked);
    if (isUnlocked && IsFirstTime(SEEN_UNLOCKED_EQUIPMENT))
        m_equipmentTabPip->SetActive(true);
}

Routine MatchSetupScreen::DelayedShow()
{
    co_await NextFrame{};
    FillDeck();
    CheckCallouts();
}

void MatchSetupScreen::FillDeck()
{
    m_deckCardsToWidget.Clear();
    m_activeDeckItemPanel->Populate(gamestate()->Cards().ActiveDeckCards(),
                                    [&](const std::string& id, Ref<SceneObject> item) { AddDeckItem(id, item); });
}

void MatchSetupScreen::AddDeckItem(const std::string& cardId, Ref<SceneObject> item)
{
    const CardFieldPosition position = gamestate()->Cards().GetCardFieldPosition(cardId);
    const auto icon = item->GetComponent<TestInventoryIcon>();
    LineupCards::ShowOnField(icon, cardId, m_positionsTransform);
    icon->Selectable()->onClick.Clear();
    icon->Selectable()->onClick.Add(this, [this, icon, position] { OnInventoryIconClicked(icon, position); });
    m_deckCardsToWidget.Set(cardId, icon);
}

void MatchSetupScreen::OnTabSwitched(int tab, int /*previousTab*/)
{
    if (tab < 0 || tab >= std::ssize(kClickIds))
        throw ArgumentError(Format("Unhandled tab index switch, {0} on RosterScreen!", tab));
    Analytics::RecordUIClick("RosterScreen", kClickIds[tab]);
    ClosePopupPanel();
    const Ref<SceneObject> pips[] = {nullptr, m_equipmentTabPip, m_battingOrderTabPip, m_rosterTabPip};
    if (pips[tab])
        pips[tab]->SetActive(false);
    if (tab == EquipmentTab)
        m_equipmentPanel->TabOpened();
    // Not earlier, as it lists every card of the game, and those in its sight count as seen.
    if (tab == BenchTab && !std::exchange(m_isBenchShown, true))
        ShowBench();
    CheckCallouts();
}

void MatchSetupScreen::OnBatButtonPressed()
{
    BatSwapPopupScreen::Show();
}

void MatchSetupScreen::OnTapTeamCost()
{
    TeamLevelScreen::Show();
}

void MatchSetupScreen::OpenSeasonPassPurchaseScreen()
{
    SeasonPassScreen::OpenSeasonPassPurchaseScreen(gamestate());
}

void MatchSetupScreen::RefreshSalaryCapWidget()
{
    m_salaryCapWidget->Refresh();
}

void MatchSetupScreen::PresentSwapEquipment()
{
    EquipmentPanelWidget::PresentSwapEquipment();
}

void MatchSetupScreen::OnInventoryIconClicked(Ref<TestInventoryIcon> icon, CardFieldPosition position)
{
    if (AreaBlockingScreen::isVisible || m_isPopupPanelOpen)
        return;
    m_isPopupPanelOpen = true;
    m_positionPopup->SetActive(true);
    m_contextMenuContainer->SetPosition(icon->GetTransform()->Position());
    m_contextMenuContainer->SetLocalScale({1, 1, 1});
    m_positionPanel->Show(icon->GetCardId(), position, true);
    Present(ShowPopupPanel(icon));
}

void MatchSetupScreen::Present(Routine presentation)
{
    m_presentation.Stop();
    m_presentation = StartRoutine(WhileBlocked(std::move(presentation)));
}

Routine MatchSetupScreen::WhileBlocked(Routine presentation)
{
    GlobalBlockerToggle(true);
    const Finally unblock([blocker = m_globalBlocker] {
        if (blocker)
            blocker->SetActive(false);
    });
    co_await std::move(presentation);
}

Tween MatchSetupScreen::SlidePopup(bool open, float seconds)
{
    const auto slide = [&](Ref<RectTransform> part, float y) {
        Tweens::KillAll(part);
        return Tweens::MoveAnchored(part, Axes::Y(y), seconds);
    };
    m_bottomBar->Owner()->SetActive(true);
    slide(m_bottomBar, open ? kBottomBarOffsetY : 0);
    slide(m_popupTopPanel, open ? 0 : m_popupTopPanel->Size().y);
    return slide(m_popupBottomPanel, open ? 0 : -m_popupBottomPanel->Size().y);
}

Routine MatchSetupScreen::ShowPopupPanel(Ref<TestInventoryIcon> icon)
{
    CalloutScreen::Hide();
    m_costBar->SetActive(false);
    icon->Owner()->SetActive(false);
    const Finally showAgain([&] {
        if (icon)
            icon->Owner()->SetActive(true);
    });
    Tweens::MoveLocal(m_contextMenuContainer, Vector3{}, kSlideInSeconds);
    Tweens::Scale(m_contextMenuContainer, m_contextMenuCardFinalScale, kSlideInSeconds);
    co_await SlidePopup(true, kSlideInSeconds);
    m_bottomBar->Owner()->SetActive(false);
    CheckCallouts();
}

void MatchSetupScreen::OnPopupCloseButtonClosed()
{
    // The back key works while its taps are blocked.
    if (m_isPopupPanelOpen && !m_presentation.IsRunning())
        Present(ClosePopupPanelAsync());
}

Routine MatchSetupScreen::ClosePopupPanelAsync()
{
    CalloutScreen::Hide();
    const CardFieldPosition position = gamestate()->Cards().GetCardFieldPosition(m_positionPanel->ContextCardId());
    const Ref<SceneObject> deckCard = m_activeDeckItemPanel->GetSpawnedItemAtIndex(static_cast<int>(position));
    const Ref<RectTransform> copy = m_positionPanel->LiftContextCard();
    const Finally discard([&] {
        if (copy)
            copy->Owner()->Destroy();
    });
    LineupCards::FlyOnto(copy, deckCard->GetRectTransform(), kSlideOutSeconds);
    co_await SlidePopup(false, kSlideOutSeconds);
    PutPopupAway();
}

void MatchSetupScreen::ClosePopupPanel()
{
    CalloutScreen::Hide();
    m_presentation.Stop();
    Tweens::KillAll(m_contextMenuContainer);
    SlidePopup(false, 0);
    PutPopupAway();
}

void MatchSetupScreen::PutPopupAway()
{
    m_isPopupPanelOpen = false;
    m_positionPanel->contextMenuWidget->Hide();
    m_positionPopup->SetActive(false);
    m_costBar->SetActive(true);
}

void MatchSetupScreen::PresentSwapCard(const std::string& benchCardId, const std::string& deckCardId)
{
    if (!MenuManager::IsActive(this))
        return;
    OnRefresh();
    if (m_tabSystem->CurrentTabIndex() != LineUpTab)
        Present(PresentSwapCardTweenForDugoutPanel(benchCardId, deckCardId));
    else if (m_isPopupPanelOpen && m_positionPanel->CanPresentSwap(benchCardId, deckCardId))
        Present(PresentSwapCardTweenForPopupPanel(benchCardId, deckCardId));
}

Routine MatchSetupScreen::PresentSwapCardTweenForPopupPanel(std::string benchId, std::string deckId)
{
    co_await m_positionPanel->PresentSwap(benchId, deckId);
    co_await ClosePopupPanelAsync();
}

Routine MatchSetupScreen::PresentSwapCardTweenForDugoutPanel(std::string benchId, std::string deckId)
{
    const std::array cardIds{deckId, benchId};
    for (const std::string& cardId : cardIds) {
        // Looked up each time, because a list that still scrolls lends its icons to other cards.
        const Ref<TestInventoryIcon> icon = m_benchCardsToWidget.ValueOr(cardId, {});
        if (!icon)
            continue;
        icon->SetRosterPlayer(cardId == benchId, true);
        co_await Tweens::PunchScale(icon->GetTransform(), Vector3{0.5f, 0.5f, 1}, 0.2f);
    }
}

void MatchSetupScreen::ToggleOrder(BenchSorting::Key key)
{
    m_sortingMethod.Toggle(key);
    ShowBench();
}

void MatchSetupScreen::OnChangeOrderUpgrades()
{
    m_sortingMethod.key = BenchSorting::Key::Upgrades;
    m_sortingMethod.isDescending = false;
    ShowBench();
}

void MatchSetupScreen::ShowBench()
{
    using enum BenchSorting::Key;
    for (const auto& [key, button] : {std::pair{Position, m_positionButton},
                                      {Cost, m_costButton},
                                      {Rarity, m_rarityButton},
                                      {Division, m_divisionButton},
                                      {Upgrades, m_upgradesButton}})
        m_sortingMethod.ShowOn(button, key);
    LineupCards::ScrollToTop(m_dugoutScrollRect);
    LineupCards::FillBench(this, m_benchCardsToWidget, m_benchPlayersPanel, m_dynamicFillTemplatePool, m_sortingMethod,
                           true);
}

void MatchSetupScreen::CheckCallouts()
{
    if (!Tutorial::IsActive())
        return;
    const int tab = m_tabSystem->CurrentTabIndex();
    m_battingOrderTutorial.Stop();
    if (tab == BattingOrderTab && CalloutManager::MatchFlowBattingOrderCheck())
        m_battingOrderTutorial = StartRoutine(BattingOrderTutorial());
    else if (tab != LineUpTab)
        CalloutScreen::Hide();
    else if (!m_isPopupPanelOpen && CalloutManager::MatchFlowLineUpPanelClosedCheck())
        PointAtBeginners();
    else if (m_isPopupPanelOpen && CalloutManager::MatchFlowLineUpPanelOpenCheck() && PointAtReplacement())
        return;

    if (IsFirstTime(SEEN_NEW_TABS)) {
        m_battingOrderTabPip->SetActive(true);
        m_rosterTabPip->SetActive(true);
    }
}

void MatchSetupScreen::PointAtBeginners()
{
    std::vector<Ref<TestInventoryIcon>> beginners, beginnersBelow;
    for (const auto& [cardId, icon] : m_deckCardsToWidget)
        if (icon->SwapIconActive())
            (StandsAtTheBottom(cardId) ? beginnersBelow : beginners).push_back(icon);
    // The mascot would cover those below. If there are no others, he speaks from the top.
    const bool areAllBelow = beginners.empty();
    CalloutScreen::ShowMascot(areAllBelow ? CalloutItemOrientation::MASCOT_TOP_LEFT
                                          : CalloutItemOrientation::MASCOT_BOTTOM_RIGHT,
                              "MatchFlowLineUpPanelClosed", 0, true);
    int highlights = 0;
    for (const Ref<TestInventoryIcon>& icon : areAllBelow ? beginnersBelow : beginners)
        if (highlights < 2)
            Highlight(icon, 0, ++highlights == 2);
    gamestate()->ExecuteCommand(CalloutState::SkipMatchFlowLineUpPanelClosed{});
}

bool MatchSetupScreen::PointAtReplacement()
{
    for (const auto& [cardId, icon] : m_positionPanel->Icons()) {
        if (!icon->SwapIconActive())
            continue;
        Highlight(icon, 0.2f, false);
        gamestate()->ExecuteCommand(CalloutState::SkipMatchFlowLineUpPanelOpen{});
        return true;
    }
    return false;
}

Routine MatchSetupScreen::BattingOrderTutorial()
{
    constexpr auto kCorner = CalloutItemOrientation::MASCOT_BOTTOM_LEFT;
    // Shared, because the tap may come after this routine was stopped.
    const auto isTapped = std::make_shared<bool>(false);
    CalloutScreen::ShowMascot(kCorner, "VisitedMatchFlowBattingOrder", 0.5f, true);
    CalloutScreen::Instance()->OnCalloutTapped = [isTapped] { *isTapped = true; };
    co_await Until([&] { return *isTapped; });
    CalloutScreen::ShowMascot(kCorner, "VisitedMatchFlowBattingOrder2", 0, true);
    gamestate()->ExecuteCommand(CalloutState::VisitedMatchFlowBattingOrder{});
}

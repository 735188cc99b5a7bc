#include "client/ui/collection/RosterScreen.h"

#include "client/common/BehaviourExtensions.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/EquipmentPanelWidget.h"
#include "client/ui/collection/RosterBadges.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/collection/cosmetics/CustomizationScreen.h"
#include "client/ui/collection/lineup/PlayerSelectPopup.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/DynamicFillTemplatePool.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/SortingOrderButton.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/AreaBlockingScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(RosterScreen);

using namespace GameServer;

namespace {

using SortKey = BenchSorting::Key;

constexpr SortKey kKeysByOption[] = {SortKey::Level, SortKey::Upgrades, SortKey::Rarity, SortKey::Cost, SortKey::Name};
constexpr std::string_view kClicksByTab[] = {"RosterButton", "EquipmentButton", "DugoutButton", "CustomizeButton"};

bool HasPassExpired(const SeasonPassFunctions& pass)
{
    return pass.ShowRosterSalaryCapDrop() && pass.CanAdvertiseSalaryCap() && !pass.HasPurchasedSeasonPass() &&
           pass.IsEnabled(ServerTime::UtcNow()) && pass.GetMatchesRequiredForSeasonPassScreen() < 1;
}

// The bubble opens toward the middle, and away from its card.
CalloutItemOrientation CornerFor(const TestInventoryIcon& icon)
{
    using enum CalloutItemOrientation;
    const bool isOnRight = icon.GetRectTransform()->AnchorMin().x > 0.5f;
    if (icon.GetCalloutLocation()->Position().y < icon.GetTransform()->Position().y)
        return isOnRight ? TOP_RIGHT : TOP_LEFT;
    return isOnRight ? BOTTOM_RIGHT : BOTTOM_LEFT;
}

} // namespace

void RosterScreen::Show()
{
    if (const Ref<RosterScreen> screen = Open())
        screen->SetupScreen();
}

bool RosterScreen::CheckSalaryCap(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    if (!gamestate->Cards().HasExceededSalaryCap())
        return false;
    Show();
    ExplainSalaryCap();
    return true;
}

void RosterScreen::ExplainSalaryCap()
{
    if (HasPassExpired(gamestate()->SeasonPass()))
        SeasonPassExpiredPopupScreen::Show();
    else
        GenericPopupScreen::Show(Localization::Get("DIALOG_SALARY CAP_EXCEEDED_TITLE"),
                                 Localization::Get("DIALOG_SALARY_CAP_EXCEEDED_MESSAGE"), false, false);
}

RosterBadgeState RosterScreen::ShouldShowBadge()
{
    const CardFunctions cards = gamestate()->Cards();
    if (cards.HasNewCards())
        return RosterBadgeState::New;
    if (cards.AnyBeginnersToSwap())
        return RosterBadgeState::Swap;
    return cards.CanAffordAnyUpgradesOnActiveDeck() ? RosterBadgeState::Upgrade : RosterBadgeState::None;
}

Ref<RectTransform> RosterScreen::GetBlockingArea(int index)
{
    return Instance() ? At(Instance()->blockingAreas, index) : nullptr;
}

void RosterScreen::MarkFields(Marks<RosterScreen>& marks)
{
    marks[&RosterScreen::toggleButton].EmptyByDefault();
}

void RosterScreen::OnEnable()
{
    MenuManager::EnableTouchBlocker(true);
}

void RosterScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    tabSystem->onTabSwitched.Add(this, &RosterScreen::OnTabSwitched);

    if (toggleButton)
        toggleButton->onValueChanged.Add(this, [this](bool isOn) { tabSystem->SetTab(isOn ? RosterTab : DugoutTab); });

    std::vector<DropDownOption> options = sortingButtonDropdown->Options();
    for (DropDownOption& option : options)
        option.text = Localization::Get(option.text);
    sortingButtonDropdown->SetOptions(std::move(options));
    sortingButtonDropdown->onValueChanged.Add(this, [this](int option) { ChangeOrder(kKeysByOption[option]); });
}

void RosterScreen::OnOpen()
{
    GameMenu::OnOpen();
    HasNewCardsFlag = false;
    TakeItsPage();
    ShowEquipmentTab();
}

void RosterScreen::OnRefresh()
{
    MenuManager::EnableTouchBlocker(true);
    GameMenu::OnRefresh();
    TakeItsPage();
    Redraw();
}

void RosterScreen::OnClose()
{
    m_benchFill.Stop();
    m_benchItems.clear();
    // A callout hangs inside the screen, and would be switched off with it.
    CalloutScreen::Hide();
    GameMenu::OnClose();
}

void RosterScreen::OnBackPressed()
{
    HubScreen::Show();
}

void RosterScreen::TakeItsPage()
{
    MainPanel::Highlight(MainPanel::Roster);
    MainPanel::SnapToMenu(this);
}

void RosterScreen::SetupScreen()
{
    CalloutScreen::Hide();
    SetOrderButtonAndRect();
    ShowBadges();
    RefreshBenchPlayers();
    FillDeck();
    BehaviourExtensions::Yield(this, [this] { CalloutCheck(); }, 0.5f);
}

// Anything may have happened on top of the roster: a swap, an upgrade, a reward.
void RosterScreen::Redraw()
{
    FillDeck();
    RefreshBenchPlayers();
    ShowBadges();
    ShowEquipmentTab();
    equipmentPanel->RefreshPanel();
    CalloutCheck();
}

void RosterScreen::SetCardSwap(const std::string& benchCardId, const std::string& deckCardId)
{
    for (const std::string& cardId : {benchCardId, deckCardId})
        if (m_benchCardsToWidget.Contains(cardId))
            gamestate()->ExecuteCommand(CommandApi::IncrementCardViewedCount{.cardId = cardId});
    // Hidden, it is redrawn when it comes back.
    if (MenuManager::IsActive(this))
        Redraw();
}

void RosterScreen::ShowBadges()
{
    newCardBadge->SetActive(gamestate()->Cards().HasNewCards());
    newEquipmentBadge->SetActive(gamestate()->Equipment().GetNewCount() > 0);

    int64_t total = 0;
    for (const auto& [pip, type] : {std::pair{newEmotePip, CosmeticType::Emotes},
                                    {newHomeRunEffectPip, CosmeticType::HomeRunCelebrations},
                                    {newBallTrailEffectPip, CosmeticType::BallTrails}}) {
        const int64_t count = gamestate()->Cosmetics().GetNewCount(type);
        pip->Setup(count);
        total += count;
    }
    newCustomizePip->Setup(total);
}

void RosterScreen::ShowEquipmentTab()
{
    const int unlockLevel = gamestate()->Equipment().GetEquipmentUnlockLevel();
    const bool isOpen = gamestate()->Cards().GetTeamLevel() >= unlockLevel;
    equipmentTab->SetInteractable(isOpen);
    equipmentTabText->SetText(isOpen ? Localization::Get("EQUIPMENT_TAB_TITLE")
                                     : Format(Localization::Get("UNLOCKED_AT_LEVEL_TEXT"), unlockLevel));
}

void RosterScreen::OnTabSwitched(int tab, int)
{
    if (tab < 0 || tab >= std::ssize(kClicksByTab))
        throw LookupError(Format("Unhandled tab index switch, {0} on RosterScreen!", tab));
    CalloutScreen::Hide();
    m_benchFill.Stop();
    Analytics::RecordUIClick("RosterScreen", kClicksByTab[tab]);
    if (tab == EquipmentTab)
        equipmentPanel->TabOpened();
    if (tab == DugoutTab)
        m_benchFill = StartRoutine(FillBench());
    CalloutCheck();
    ShowBadges();
}

void RosterScreen::CalloutCheck()
{
    if (MenuManager::GetTopMenu() != this)
        return;
    if (tabSystem->CurrentTabIndex() != RosterTab)
        return CalloutScreen::Hide();

    if (CalloutManager::ChangeTeamCheck() && !AreaBlockingScreen::isVisible) {
        for (const auto& [cardId, icon] : m_deckCardsToWidget)
            if (icon->SwapIconActive())
                return CalloutScreen::Show(CornerFor(*icon), icon->GetCalloutLocation(), "ChangeTeam", 0);
    } else if (CalloutManager::SwapBatsCheck()) {
        CalloutScreen::Show(CalloutItemOrientation::BOTTOM_LEFT, batSwapButton->GetTransform(), "SwapBats", 0.5f);
        CalloutScreen::SetParent(calloutParent);
    } else {
        CalloutScreen::Hide();
    }
}

void RosterScreen::ClosePopupPanel()
{
    CalloutScreen::Hide();
}

void RosterScreen::OnPopupCloseButtonClosed()
{
    StartRoutine(ClosePopup());
}

Routine RosterScreen::ClosePopup()
{
    GlobalBlockerToggle(true);
    ClosePopupPanel();
    co_await NextFrame{};
    CalloutCheck();
    GlobalBlockerToggle(false);
}

void RosterScreen::FillDeck()
{
    m_deckCardsToWidget.Clear();
    ActiveDeckItemPanel->Populate(gamestate()->Cards().ActiveDeckCards(),
                                  [this](const std::string& id, Ref<SceneObject> item) { AddDeckItem(id, item); });
}

void RosterScreen::AddDeckItem(const std::string& cardId, Ref<SceneObject> item)
{
    const CardFieldPosition position = gamestate()->Cards().GetCardFieldPosition(cardId);
    const auto icon = item->GetComponent<TestInventoryIcon>();
    LineupCards::ShowOnField(icon, cardId, positionsTransform);
    icon->Selectable()->onClick.Clear();
    icon->Selectable()->onClick.Add(this, [icon, position] {
        if (!AreaBlockingScreen::isVisible)
            PlayerSelectPopup::Show(icon, position);
    });
    m_deckCardsToWidget.Set(cardId, icon);
}

void RosterScreen::RefreshBenchPlayers()
{
    m_benchFill.Stop();
    m_benchItems =
        LineupCards::FillBench(this, m_benchCardsToWidget, benchPlayersPanel, benchPool, m_sortingMethod, false);
}

Routine RosterScreen::FillBench()
{
    for (const Ref<DynamicLoadScrollViewItem>& item : m_benchItems) {
        co_await NextFrame{};
        item->Fill(false);
    }
}

void RosterScreen::ChangeOrder(SortKey key)
{
    m_sortingMethod.Toggle(key);
    SetOrderButtonAndRect();
    RefreshBenchPlayers();
    CalloutCheck();
}

void RosterScreen::SetOrderButtonAndRect()
{
    const Ref<SortingOrderButton> buttons[] = {levelButton, upgradesButton, rarityButton, costButton, nameButton};
    for (size_t option = 0; option < std::size(buttons); ++option)
        m_sortingMethod.ShowOn(buttons[option], kKeysByOption[option]);
    LineupCards::ScrollToTop(dugoutScrollRect);
}

void RosterScreen::OnTapTeamCost()
{
    TeamLevelScreen::Show();
}

void RosterScreen::OpenSeasonPassPurchaseScreen()
{
    SeasonPassScreen::OpenSeasonPassPurchaseScreen(gamestate());
}

void RosterScreen::OnCosmeticPressed(int type)
{
    CustomizationScreen::Show(static_cast<GameServer::CosmeticType>(type));
}

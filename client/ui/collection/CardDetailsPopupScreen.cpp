/*
 * Fills and runs two popups, one that shows a single card and one that sets two cards side by side
 * and can swap them. The static Show of each opens the popup and hands the ids to SetupScreen,
 * which keeps them so that OnRefresh can fill the same view again. The comparison changes the game
 * state through commands and then passes the result on to the line-up screens that exist. Filling
 * a popup counts its owned cards as viewed.
 */
#include "client/ui/collection/CardDetailsPopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/CardStatPanels.h"
#include "client/ui/collection/DetailsPopups.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/collection/lineup/PlayerSelectPopup.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CardDetailsPopupScreen);
REGISTER_CLASS(CardComparePopupScreen);

using namespace GameServer;

namespace {

// A card that the player does not have sends no command, so looking at it leaves the game state
// alone.
void MarkViewed(const std::string& cardId)
{
    const auto state = gamestate();
    if (state->Cards().IsCardFound(cardId))
        state->ExecuteCommand(CommandApi::IncrementCardViewedCount{.cardId = cardId});
}

void RefreshRosterBench()
{
    if (const Ref<RosterScreen> roster = RosterScreen::Instance(); MenuManager::IsActive(roster))
        roster->RefreshBenchPlayers();
}

} // namespace

void CardDetailsPopupScreen::Show(const std::string& cardId)
{
    // Opening again while it is on top would replay the entrance and count another view, so even a
    // call for another card is dropped. The first test keeps two empty refs from comparing equal
    // when there is neither a popup nor a top menu.
    if (Instance() && MenuManager::GetTopMenu() == Instance())
        return;
    if (const Ref<CardDetailsPopupScreen> popup = Open())
        popup->SetupScreen(cardId, true);
}

void CardDetailsPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen(m_cardId, false);
}

void CardDetailsPopupScreen::SetupScreen(std::string cardId, bool animate)
{
    // The parameter is a copy, so OnRefresh may pass m_cardId itself and the id still arrives
    // whole after this move.
    m_cardId = std::move(cardId);
    titleText->SetText(Localization::Get("CARD_DETAILS_VIEW_SELECTED_TITLE"));
    cardDetailsWidget->SetupWidget(m_cardId);
    if (animate)
        DetailsPopups::AnimateIn(dialogPanel, dimmerPanel);
    MarkViewed(m_cardId);
    CalloutScreen::Hide();
}

void CardComparePopupScreen::Show(const std::string& selectedId, const std::string& swapInId)
{
    if (const Ref<CardComparePopupScreen> popup = Open())
        popup->SetupScreen(selectedId, swapInId);
}

Ref<RectTransform> CardComparePopupScreen::GetBlockingArea(int index)
{
    return Instance() ? At(Instance()->blockingAreas, index) : nullptr;
}

void CardComparePopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen(m_cardIdSelected, m_cardIdSwapIn);
    RefreshRosterBench();
}

void CardComparePopupScreen::OnClose()
{
    // It hangs at the swap button.
    CalloutScreen::Hide();
    GamePopup::OnClose();
    RefreshRosterBench();
}

void CardComparePopupScreen::SetupScreen(std::string selectedId, std::string swapInId)
{
    m_cardIdSelected = std::move(selectedId);
    m_cardIdSwapIn = std::move(swapInId);
    const CardFunctions cards = gamestate()->Cards();

    titleText->SetText(Localization::Get("CARD_COMPARE_PLAYERS_TITLE"));
    // The selected card alone decides. When it is a pitcher the panel hides, whatever position the
    // other card has.
    hitPossibilityPanel->SetActive(cards.GetCardFieldPosition(m_cardIdSelected) != CardFieldPosition::Pitcher);
    selectedCardDetailsWidget->SetupWidget(m_cardIdSelected);
    swapInCardDetailsWidget->SetupWidget(m_cardIdSwapIn);
    compareStatsPanelWidget->SetupWidget(m_cardIdSelected, m_cardIdSwapIn);
    // Asked after both SetupWidget calls, since these decide whether the progress shows.
    const bool showsUpgrade = selectedCardDetailsWidget->ShowsProgress() || swapInCardDetailsWidget->ShowsProgress();
    for (const Ref<SceneObject>& area : upgradeAreas)
        area->SetActive(showsUpgrade);
    swapButton->SetInteractable(cards.IsCardFound(m_cardIdSwapIn));

    DetailsPopups::AnimateIn(dialogPanel, nullptr);
    MarkViewed(m_cardIdSelected);
    MarkViewed(m_cardIdSwapIn);
    CalloutCheck();
}

void CardComparePopupScreen::OnSwapPlayerButtonClicked()
{
    // Copies, because the screens that are told may open the comparison again.
    const std::string out = m_cardIdSelected;
    const std::string in = m_cardIdSwapIn;
    Log::Info("Swap " + out + " " + in);
    gamestate()->ExecuteCommand(CommandApi::SwapActiveDeckCard{.cardIdIn = in, .cardIdOut = out});
    // The command may leave the deck as it was, so the deck itself is asked. Without the new card
    // in it, the batting order must keep the old one, and no sound, presentation or analytics
    // event follows.
    if (!gamestate()->Cards().IsInActiveDeck(in))
        return Close();
    gamestate()->ExecuteCommand(CommandApi::SwapBattingOrderCard{.oldCardName = out, .cardName = in});
    // Closes before the other screens hear of the swap, so that one of them may open the
    // comparison anew without this call closing it.
    Close();

    audioEvents()->rosterScreen.swapCards.Play();
    if (const Ref<PlayerSelectPopup> popup = PlayerSelectPopup::Instance())
        popup->PresentSwapCard(in, out);
    if (const Ref<MatchSetupScreen> lineup = MatchSetupScreen::Instance())
        lineup->PresentSwapCard(in, out);
    Analytics::swapCards(in, out);
}

void CardComparePopupScreen::CalloutCheck()
{
    // Both conditions must hold, since the callout points at a button that SetupScreen leaves
    // disabled for a card the player lacks.
    if (!CalloutManager::ChangeTeamCheck() || !gamestate()->Cards().IsCardFound(m_cardIdSwapIn))
        return CalloutScreen::Hide();
    CalloutScreen::Show(CalloutItemOrientation::BOTTOM_RIGHT, calloutLocation, "ChangeTeam", 0.5f);
    CalloutScreen::SetParent(calloutLocation);
}

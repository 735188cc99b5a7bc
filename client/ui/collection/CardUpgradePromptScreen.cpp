/*
 * Lists the cards that can go into the line-up or be upgraded, and leads from there to a details
 * popup, a comparison or the bonus crate. Show and OnRefresh both end in SetupScreen, which
 * gathers candidates, filters them and spawns an item for each card kept. The filter also rewrites
 * m_cached, which AddItem and the callout test read, so it has to run before the panel is
 * populated.
 */
#include "client/ui/collection/CardUpgradePromptScreen.h"

#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/videos/AdBonusCrateScreen.h"
#include "engine/base/Lists.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(CardUpgradePromptButton);
REGISTER_CLASS(CardUpgradeSwapButton);
REGISTER_CLASS(CardUpgradePromptScreen);

using GameServer::CardFunctions;

namespace {

bool FitsUnderCap(const CardFunctions& cards, const std::string& cardId)
{
    return !cards.CanCardAffordSwap(cardId);
}

// Asked twice: when owned cards are put into groups, and again by the filter, so that a remembered
// card drops out once this no longer holds.
bool ReplacesBeginner(const CardFunctions& cards, const std::string& cardId)
{
    return cards.ShouldSwapBeginner(cardId) && FitsUnderCap(cards, cardId);
}

} // namespace

void CardUpgradePromptButton::SetCardId(std::string cardId)
{
    m_cardId = std::move(cardId);
    // Looks at copies alone. A card that has them but lacks the currency still gets the upgrade
    // button, and exactly one of the two is active.
    const bool hasCopies = gamestate()->Cards().CanAffordCardsForUpgrade(m_cardId);
    upgradeButton->SetActive(hasCopies);
    detailsButton->SetActive(!hasCopies);
}

// Only opens the details; no upgrade is started here.
void CardUpgradePromptButton::OnUpgradeButtonClicked()
{
    CardDetailsPopupScreen::Show(m_cardId);
}

void CardUpgradeSwapButton::MarkFields(Marks<CardUpgradeSwapButton>& marks)
{
    marks[&CardUpgradeSwapButton::calloutLocation].EmptyByDefault();
}

// The parameter hides the global gamestate() inside this method. The button shares ownership of
// the state and needs this call before its first click, as m_gamestate is null until then.
void CardUpgradeSwapButton::SetCardIdAndGameState(std::string cardId,
                                                  std::shared_ptr<GameServerManager::GameStateApi> gamestate,
                                                  bool isNew)
{
    m_cardId = std::move(cardId);
    m_gamestate = std::move(gamestate);
    newCardBadge->SetActive(isNew);
}

void CardUpgradeSwapButton::OnSwapButtonClicked()
{
    // The rival is looked up at the click, not when the item is built, so a line-up changed in
    // between is respected. It goes in first, the listed card second.
    const CardFunctions cards = m_gamestate->Cards();
    CardComparePopupScreen::Show(cards.GetActiveCardByPosition(cards.GetCardFieldPosition(m_cardId)), m_cardId);
}

void CardUpgradePromptScreen::Show(CardIds newCardIds, CardIds swapCardIds, CardIds upgradeCardIds)
{
    if (const Ref<CardUpgradePromptScreen> screen = Open())
        screen->SetupScreen({std::move(newCardIds), std::move(swapCardIds), std::move(upgradeCardIds)});
}

Ref<RectTransform> CardUpgradePromptScreen::GetBlockingArea(int index)
{
    return Instance() && index != -1 ? At(Instance()->blockingAreas, index) : nullptr;
}

void CardUpgradePromptScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    // Passed by value, so the groups stay whole while the filter rewrites m_cached. A card that an
    // earlier pass dropped is no longer in there and can return only through AddOwnedCards.
    SetupScreen(m_cached);
}

void CardUpgradePromptScreen::OnClose()
{
    // The callout hangs on a swap button of this screen, so it goes before the screen does.
    CalloutScreen::Hide();
    GameMenu::OnClose();
}

void CardUpgradePromptScreen::SetupScreen(Groups groups)
{
    if (ShowAllCards)
        AddOwnedCards(groups);
    const CardIds ids = SortedAndFilteredCardIds(groups);
    itemPanel->Populate(ids, [this](const std::string& id, Ref<SceneObject> item) { AddItem(id, item); });
    // Returns before the callout, which needs an item at index 0.
    if (ids.empty())
        return OnSkipButton();
    // The swaps come first, and only the top of the list is sure to be in view.
    if (!m_cached.newCardIds.empty() || !m_cached.swapCardIds.empty())
        StartRoutine(DelayCalloutCheck(itemPanel->GetSpawnedItemAtIndex(0)));
}

// Appends behind the caller's ids, so those keep their place at the front of each group. Repeats
// do no harm, as the filter lists a card once. The new cards are left alone, so only cards handed
// in as new can get the badge.
void CardUpgradePromptScreen::AddOwnedCards(Groups& groups) const
{
    const CardFunctions cards = gamestate()->Cards();
    for (const std::string& id : cards.OwnedCards().Keys())
        if (cards.GetCardRarity(id) != GameServer::CardRarities::BEGINNER)
            (ReplacesBeginner(cards, id) ? groups.swapCardIds : groups.upgradeCardIds).push_back(id);
}

// Copies are a must; a lack of currency is forgiven when ShowCardsInsufficientFunds is set.
bool CardUpgradePromptScreen::IsUpgradeReady(const std::string& cardId) const
{
    const auto [hasCurrency, hasDuplicates] = gamestate()->Cards().CanAffordUpgrade(cardId);
    return hasDuplicates && (hasCurrency || ShowCardsInsufficientFunds);
}

CardUpgradePromptScreen::CardIds CardUpgradePromptScreen::SortedAndFilteredCardIds(const Groups& groups)
{
    const CardFunctions cards = gamestate()->Cards();
    CardIds listed;
    const auto keep = [&](const CardIds& group, const auto& qualifies) {
        // An index and not an iterator, because push_back may move the storage.
        const size_t start = listed.size();
        for (const std::string& id : group)
            if (IndexOf(listed, id) < 0 && qualifies(id))
                listed.push_back(id);
        return CardIds(listed.begin() + start, listed.end());
    };
    // Braced initialisers run from left to right, so the order of these lines is the priority of
    // the groups and the order on screen. If new holds A and B, swap holds B and C, and all
    // qualify, the list is A, B, C and the groups become {A, B} and {C}. A card refused by one
    // group can still enter by a later one.
    m_cached = {
        keep(groups.newCardIds, [&](auto& id) { return !cards.IsInActiveDeck(id) && FitsUnderCap(cards, id); }),
        keep(groups.swapCardIds, [&](auto& id) { return ReplacesBeginner(cards, id); }),
        keep(groups.upgradeCardIds, [&](auto& id) { return IsUpgradeReady(id); }),
    };
    return listed;
}

void CardUpgradePromptScreen::AddItem(const std::string& cardId, Ref<SceneObject> item)
{
    item->GetComponentInChildren<CardUpgradePromptButton>(Inactive::Include)->SetCardId(cardId);
    item->GetComponentInChildren<CardDetailsWidget>(Inactive::Include)->SetupWidget(cardId);

    const bool isNew = IndexOf(m_cached.newCardIds, cardId) >= 0;
    // New cards are offered for a swap as well; the badge alone tells them apart.
    const bool isForSwap = isNew || IndexOf(m_cached.swapCardIds, cardId) >= 0;
    const auto swapButton = item->GetComponentInChildren<CardUpgradeSwapButton>(Inactive::Include);
    swapButton->Owner()->SetActive(isForSwap);
    swapButton->SetCardIdAndGameState(cardId, gamestate(), isNew);
}

Routine CardUpgradePromptScreen::DelayCalloutCheck(Ref<SceneObject> item)
{
    co_await Seconds{0.5f};
    // Tested after the wait, since another menu may have come on top in the meantime.
    if (MenuManager::GetTopMenu() != this || !CalloutManager::ChangeTeamCheck())
        co_return;
    const auto swapButton = item->GetComponentInChildren<CardUpgradeSwapButton>(Inactive::Include);
    const bool isOnRight = item->GetTransform()->LocalPosition().x > 0;
    CalloutScreen::Show(isOnRight ? CalloutItemOrientation::TOP_RIGHT : CalloutItemOrientation::TOP_LEFT,
                        swapButton->GetCalloutLocation(), "ChangeTeam", 0.5f);
    CalloutScreen::SetParent(swapButton->GetTransform());
}

void CardUpgradePromptScreen::AttemptShowAdBonus(RevealCallback onScreenClosed, GameServer::GrantedRewards rewards)
{
    // Stored before the test below, because OfferAdBonus reads all three. While the screen is
    // still in the stack, the offer waits for OnSkipButton.
    m_onScreenClosed = onScreenClosed;
    m_result = std::move(rewards);
    m_attemptShowAdBonus = true;
    // Without a card to list it has closed by itself.
    if (!MenuManager::IsInStack(this))
        OfferAdBonus();
}

void CardUpgradePromptScreen::OnSkipButton()
{
    // Closes first, so that the bonus screen does not open on top of this one.
    Close();
    OfferAdBonus();
}

// The exchange stands first in the condition, so the flag is cleared on each call, even when the
// rewards or the crates then rule the offer out.
void CardUpgradePromptScreen::OfferAdBonus()
{
    // One that was declined stays available, and must not come again after each later crate.
    if (!std::exchange(m_attemptShowAdBonus, false) || !m_result.canShowAdBonus ||
        !gamestate()->Crates().IsAdBonusCrateAvailable())
        return;
    AdBonusCrateScreen::Show(m_onScreenClosed, gamestate(), m_result);
}

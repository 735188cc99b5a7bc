/*
 * Sells bats in packs and lets the player switch to a bat already held; a second class slides in a
 * button that advertises a bat with its tournament bonus. Populate fills the popup for one bat,
 * and UpdateDisplay redraws whatever a purchase can change. A tap on a pack opens the
 * confirmation, whose success comes back through OnPurchased. Each redraw ends in CalloutCheck,
 * which depends on the free row and the swap button set up just before it.
 */
#include "client/ui/store/BatPurchasePopupScreen.h"

#include "client/common/Localization.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "client/ui/store/PurchasePopupScreenAdjacentArrows.h"
#include "client/ui/store/StorePurchaseItemButton.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "client/ui/store/page/StoreItems.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(BatPurchasePopupScreen);
REGISTER_CLASS(BatOfferButton);

using namespace GameServer;

namespace {

// The callout hangs two levels above its target, so the target needs at least a parent and a
// grandparent.
void PointAt(Ref<Component> target, const std::string& calloutId)
{
    CalloutScreen::Show(CalloutItemOrientation::BOTTOM_LEFT, CalloutLocation::Of(target), calloutId, 0.5f);
    CalloutScreen::SetParent(target->Owner()->Parent()->Parent()->GetTransform());
}

} // namespace

void BatPurchasePopupScreen::Show(const std::string& batId)
{
    if (const Ref<BatPurchasePopupScreen> popup = Open()) {
        popup->m_batId = batId;
        popup->Populate();
    }
}

void BatPurchasePopupScreen::ShowFeatured(const std::string& batId)
{
    // A bat with a special offer of its own is sold on the store screen; an empty id means there
    // is none, and the ordinary popup opens.
    const std::string offerId = gamestate()->Store().GetBatIAPOffer(batId);
    if (offerId.empty())
        Show(batId);
    else
        StoreScreen::OpenToSpecialOffer(true, offerId, SalesOfferData::kPrimaryIndex);
}

void BatPurchasePopupScreen::Populate()
{
    // Cleared before UpdateDisplay, which ends by passing this flag to the callout check.
    m_justMadePurchase = false;
    BatStatWidget::Populate(statInfoList, m_batId, noBonusesDisplayContainer);
    UpdateDisplay();
    batBonusDisplay->Setup(ServerTime::UtcNow(), m_batId, "");
    arrowButtons->SetListWithBats(m_batId);
}

void BatPurchasePopupScreen::UpdateDisplay()
{
    const BatFunctions bats = gamestate()->Bats();
    BatDisplay::Show(m_batId, titleText, batImage);
    totalText->SetText(Format(Localization::Get("TOTAL_TEXT"), bats.GetBatCount(m_batId)));

    // Cleared before the rows are filled, since FillOption sets it again only for a free bat.
    // Otherwise the callout could point at a row of the previous bat.
    m_freeBat = nullptr;
    const std::vector<float> factors = gamestate()->Store().GetBatsMultipleDiscount(m_batId);
    // A free bat gets no best value badge. An empty result equals no index, so no row is marked.
    const std::optional<int> best =
        gamestate()->Store().IsFTUEFreeBat(m_batId) ? std::nullopt : BestDiscountIndex(factors);
    optionInfoList->PopulateCount(static_cast<int>(factors.size()), [&](int index, Ref<SceneObject> row) {
        FillOption(row->GetComponent<StorePurchaseItemButton>(), index, index == best);
    });
    eventBonusBadge->SetActive(bats.GetBatGivesEventBonus(m_batId));
    UpdateSwapButtonDisplay();
}

// The smallest factor is the best deal, but only if no other option shares it: {1, 0.9, 0.8} gives
// 2, while {1, 0.8, 0.8} gives nothing. An empty list also gives nothing, and is caught before the
// iterator is read.
std::optional<int> BatPurchasePopupScreen::BestDiscountIndex(const std::vector<float>& factors)
{
    const auto smallest = std::ranges::min_element(factors);
    if (smallest == factors.end() || std::ranges::count(factors, *smallest) > 1)
        return std::nullopt;
    return static_cast<int>(smallest - factors.begin());
}

void BatPurchasePopupScreen::FillOption(Ref<StorePurchaseItemButton> row, int index, bool isBestValue)
{
    const StoreFunctions store = gamestate()->Store();
    const BatVisualTuning::BatVisual& visual = BatDisplay::VisualOf(m_batId);
    // The number of rows comes from the discounts, so there must be at least as many options: at()
    // throws for an index beyond them.
    const int count = store.GetBatsMultipleOptions(m_batId).at(index);
    row->SetTitleText(Localization::Get(visual.titleLoc));
    row->SetBatIcon(visual.iconName());
    row->SetBadgeTextId(isBestValue ? "STORE_BADGE_BEST_VALUE" : "");
    row->SetRewardAmount(Format(BatDisplay::CountSyntax(count), count), Colors::kWhite);

    const bool isFree = store.IsFTUEFreeBat(m_batId);
    row->ShowCurrencyImage(!isFree);
    if (isFree) {
        m_freeBat = row;
        row->SetIAPPriceText(Localization::Get("FREE_TEXT"));
    } else {
        row->SetPriceText(gamestate()->Bats().GetCostForIndex(m_batId, index));
    }
    // The index is captured by value because the tap comes long after this method has returned.
    // The success callback is set on each tap, once the confirmation has been shown.
    row->SetOnClickCallback(
        {this, [this, index] {
             ConfirmPurchasePopupScreen::ShowBats(m_batId, index);
             ConfirmPurchasePopupScreen::SetSucessfullBatsCallback(
                 {this, [this](const std::string&, int, const Purchase& made) { OnPurchased(made); }});
         }});
}

void BatPurchasePopupScreen::OnPurchased(const Purchase& purchase)
{
    // Set before the redraw, so that the callout for swapping already knows of the purchase.
    m_justMadePurchase = true;
    UpdateDisplay();
    StoreItems::CelebrateBats(m_batId, purchase.reward, {});
}

// The swap button and the text take turns. With no bats held the text says unavailable, with some
// held and this bat active it says active, and with some held and another bat active the button
// replaces it.
void BatPurchasePopupScreen::UpdateSwapButtonDisplay()
{
    const BatFunctions bats = gamestate()->Bats();
    const bool isHeld = bats.GetBatCount(m_batId) > 0;
    const bool canSwap = isHeld && bats.GetActiveBat() != m_batId;
    swapButton->Owner()->SetActive(canSwap);
    availableText->Owner()->SetActive(!canSwap);
    availableText->SetText(Localization::Get(isHeld ? "ACTIVE_TEXT" : "UNAVAILABLE_TEXT"));
    availableText->SetColor(isHeld ? activeTextColor : unavailableTextColor);
    CalloutCheck();
}

void BatPurchasePopupScreen::OnSwapClicked()
{
    m_justMadePurchase = false;
    // The command has to come before the redraw, which asks again for the active bat.
    gamestate()->ExecuteCommand(CommandApi::SwapActiveBat{.batId = m_batId});
    UpdateSwapButtonDisplay();
}

// At most one callout is asked for, and the free bat goes before the swap. The button's active
// state is read here, so it must be up to date before this call.
void BatPurchasePopupScreen::CalloutCheck()
{
    if (m_freeBat && CalloutManager::BuyBatsCheck())
        PointAt(m_freeBat, "BuyBats");
    else if (swapButton->Owner()->IsActiveSelf() && CalloutManager::StoreSwapBatsCheck(m_justMadePurchase))
        PointAt(swapButton, "SwapBats");
    else
        CalloutScreen::Hide();
}

void BatPurchasePopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    CalloutCheck();
}

void BatPurchasePopupScreen::OnClose()
{
    GamePopup::OnClose();
    CalloutScreen::Hide();
}

// Remembers the resting place before ShowOffer moves the panel. With a width of 300 and a resting
// x of 40, the first offer hides at -560 and any other at 640, so they come in from opposite
// sides.
void BatOfferButton::OnFirstOpen()
{
    const float away = 2 * GetRectTransform()->Size().x;
    m_startPos = GetRectTransform()->AnchoredPosition();
    m_hidePos = m_startPos + Vector2{offerIndex == 0 ? -away : away, 0};
}

void BatOfferButton::ShowOffer(bool show, const std::string& batId, const std::string& tournamentKey)
{
    Owner()->SetActive(show);
    if (!show)
        return;
    Analytics::RecordUIView("BatOfferButton_" + batId);
    m_batId = batId;
    BatDisplay::Show(batId, titleText, batImage);

    const BatTournamentFunctions tournament = gamestate()->BatTournament();
    // The bonuses are fractions shown as whole percentages, rounded down: 0.125 becomes 12.
    badgeText->SetText(Format(Localization::Get("BAT_OFFER_BONUS_TEXT"),
                              RoundDown(tournament.GetBatBonusCoinsMin(tournamentKey, batId) * 100),
                              RoundDown(tournament.GetBatBonusCoinsMax(tournamentKey, batId) * 100)));
    const int count = gamestate()->Bats().GetBatCount(batId);
    countText->SetText(count == 0 ? Localization::Get("GET_MORE_TEXT") : Format(BatDisplay::CountSyntax(count), count));

    const Ref<RectTransform> panel = GetRectTransform();
    // A slide still running from an earlier call would fight over the position. The panel is then
    // put at its hidden place at once, waits there half a second, and runs slightly past its
    // resting place before it settles.
    Tweens::KillAll(panel);
    panel->SetAnchoredPosition(m_hidePos);
    Tweens::MoveAnchored(panel, Axes::X(m_startPos.x), 0.3f).With(Ease::OutBack, 1.2f).Delay(0.5f);
}

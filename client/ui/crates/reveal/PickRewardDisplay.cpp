#include "client/ui/crates/reveal/PickRewardDisplay.h"

#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(PickRewardItemWidget);
REGISTER_CLASS(PickRewardDisplay);

void PickRewardItemWidget::SetupCard(const GameState& gamestate, const std::string& pendingRewardId,
                                     const std::string& cardId, int amount, const OnPickRewardCallback& callback)
{
    Offer(gamestate, pendingRewardId, cardId, callback);
    const GameServer::CardFunctions cards = gamestate->Cards();
    const auto [duplicates, required] = cards.GetCardLevelProgress(cardId);
    m_cardItem->Owner()->SetActive(true);
    m_cardItem->SetupWidget(cardId);
    m_cardItem->SetCardCount(amount);
    m_cardItem->SetUpgradeIconAndMessage(cards.CanAffordCardsForUpgrade(cardId));
    m_cardItem->ShowProgressBar(true);
    m_cardItem->SetNewBadge(!cards.IsCardFound(cardId));
    m_cardItem->SetLockedState(false, false);
    m_cardItem->SetCardLevelProgress(duplicates, required);
}

void PickRewardItemWidget::SetupBat(const GameState& gamestate, const std::string& pendingRewardId,
                                    const std::string& batId, int amount, const OnPickRewardCallback& callback)
{
    Offer(gamestate, pendingRewardId, batId, callback);
    m_batItem->Owner()->SetActive(true);
    m_batItem->Setup(batId, amount, "+{0}");
}

void PickRewardItemWidget::Offer(const GameState& gamestate, const std::string& pendingRewardId,
                                 const std::string& selectionId, const OnPickRewardCallback& callback)
{
    ResetDisplay();
    m_gamestate = gamestate;
    m_pendingRewardId = pendingRewardId;
    m_selectionId = selectionId;
    m_callback = callback;
    m_disableChoice = false;
}

void PickRewardItemWidget::ShowChoice(const std::string& selection)
{
    m_disableChoice = true;
    const float size = selection == m_selectionId ? 1.1f : 0;
    Tweens::Scale(GetTransform(), size, PickRewardDisplay::kChoiceSeconds / 2);
}

void PickRewardItemWidget::ResetDisplay()
{
    Tweens::KillAll(GetTransform());
    GetTransform()->SetLocalScale({1, 1, 1});
    m_cardItem->Owner()->SetActive(false);
    m_batItem->Owner()->SetActive(false);
}

void PickRewardItemWidget::OnSelect()
{
    if (std::exchange(m_disableChoice, true))
        return;
    m_callback(std::string(m_selectionId), m_gamestate->ClaimPendingChoiceReward(m_pendingRewardId, m_selectionId));
}

void PickRewardDisplay::SetupCards(const GameState& gamestate, const std::string& pendingRewardId,
                                   const std::string& card1, const std::string& card2, int amount,
                                   const OnPickRewardCallback& callback)
{
    Begin(callback);
    m_option1->SetupCard(gamestate, pendingRewardId, card1, amount, {this, &PickRewardDisplay::OnChoiceSelected});
    m_option2->SetupCard(gamestate, pendingRewardId, card2, amount, {this, &PickRewardDisplay::OnChoiceSelected});
}

void PickRewardDisplay::SetupBats(const GameState& gamestate, const std::string& pendingRewardId,
                                  const std::string& bat1, const std::string& bat2, int amount,
                                  const OnPickRewardCallback& callback)
{
    Begin(callback);
    m_option1->SetupBat(gamestate, pendingRewardId, bat1, amount, {this, &PickRewardDisplay::OnChoiceSelected});
    m_option2->SetupBat(gamestate, pendingRewardId, bat2, amount, {this, &PickRewardDisplay::OnChoiceSelected});
}

void PickRewardDisplay::Begin(const OnPickRewardCallback& callback)
{
    m_callback = callback;
    m_separator->SetActive(true);
}

void PickRewardDisplay::OnChoiceSelected(const std::string& selection,
                                         const GameServer::CommandApi::ClaimPendingReward::Result& result)
{
    m_option1->ShowChoice(selection);
    m_option2->ShowChoice(selection);
    m_separator->SetActive(false);
    m_callback(selection, result);
}

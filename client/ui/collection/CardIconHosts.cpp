/*
 * Lays a copy of a card tile over the card that was pressed, with a button that leads to its
 * details, and in a second widget pairs a tile with a count. The menu needs its tile, as set by
 * SetInventoryIcon, before Show or Hide, which use it unchecked. Show keeps its arguments so that
 * Refresh can repeat the call and bring the button up to date.
 */
#include "client/ui/collection/CardIconHosts.h"

#include "client/common/Localization.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CardIconContextMenuWidget);
REGISTER_CLASS(CardImageDisplayWidget);

void CardIconContextMenuWidget::MarkFields(Marks<CardIconContextMenuWidget>& marks)
{
    marks[&CardIconContextMenuWidget::inventoryIcon].EmptyByDefault();
}

void CardIconContextMenuWidget::OnStart()
{
    button->onClick.Add(this, &CardIconContextMenuWidget::OnUpgradeButtonClicked);
}

void CardIconContextMenuWidget::SetInventoryIcon(Ref<TestInventoryIcon> tile)
{
    inventoryIcon = tile;
    tile->Owner()->SetParent(Owner(), Placement::KeepLocal);
    const Ref<RectTransform> rect = tile->GetRectTransform();
    rect->SetLocalPosition({});
    rect->SetLocalRotation({});
    rect->SetLocalScale({1, 1, 1});
    // Anchors at opposite corners with no offset and no size delta make the tile as large as its
    // parent: in a parent of 200 by 300 it is 200 by 300.
    rect->SetAnchorMin({0, 0});
    rect->SetAnchorMax({1, 1});
    rect->SetPivot({0.5f, 0.5f});
    rect->SetAnchoredPosition({});
    rect->SetSizeDelta({});
}

void CardIconContextMenuWidget::Show(std::shared_ptr<GameServerManager::GameStateApi> gamestate, std::string cardId,
                                     Ref<Transform> target)
{
    Owner()->SetActive(true);
    m_gamestate = std::move(gamestate);
    m_cardId = std::move(cardId);
    m_targetTransform = target;
    UpdateContextButton();

    inventoryIcon->Owner()->SetActive(true);
    // Taken over once, so the copy does not follow a target that moves. Refresh lines it up again.
    inventoryIcon->GetTransform()->SetPosition(target->Position());
    inventoryIcon->GetTransform()->SetRotation(target->Rotation());
    inventoryIcon->SetCardId(m_gamestate, m_cardId);
}

void CardIconContextMenuWidget::Refresh()
{
    if (m_gamestate)
        Show(m_gamestate, m_cardId, m_targetTransform);
}

void CardIconContextMenuWidget::Hide()
{
    Owner()->SetActive(false);
    inventoryIcon->Owner()->SetActive(false);
}

void CardIconContextMenuWidget::UpdateContextButton()
{
    // Asks about the cards alone. A player who lacks the currency still gets the button and learns
    // of it in the details.
    const bool hasCards = m_gamestate->Cards().CanAffordCardsForUpgrade(m_cardId);
    button->Owner()->SetActive(hasCards);
    if (!hasCards)
        return;
    buttonLabelText->SetText(Localization::Get("CARD_CONTEXT_UPGRADE_BUTTON_TEXT"));
    // The tile may have become a child later than the button and would then cover it.
    button->Owner()->MoveToLast();
}

void CardIconContextMenuWidget::OnUpgradeButtonClicked()
{
    CardDetailsPopupScreen::Show(m_cardId);
}

void CardImageDisplayWidget::SetData(std::shared_ptr<GameServerManager::GameStateApi> gamestate,
                                     const std::string& cardId, int64_t count)
{
    m_inventoryIcon->SetCardId(std::move(gamestate), cardId);
    m_countText->SetText(ToText(count));
}

#include "client/ui/collection/lineup/BattingOrderScreen.h"

#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/CardStatPanels.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/collection/lineup/BatterDragHandler.h"
#include "client/ui/collection/lineup/PlayerGameStatPanel.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(BattingPosition);
REGISTER_CLASS(Slot);
REGISTER_CLASS(BattingOrderScreen);

void BattingPosition::MarkFields(Marks<BattingPosition>& marks)
{
    marks[&BattingPosition::m_description].EmptyByDefault();
}

void BattingPosition::SetUp(const std::string& cardName)
{
    const auto state = gamestate();
    m_cardName = cardName;
    m_icon->SetCardId(state, cardName);

    const Ref<AbilityData> ability = Tuning::cards()->GetAbilityData(cardName);
    m_abilityPanel->SetActive(static_cast<bool>(ability));
    m_noAbilityDescription->SetActive(!ability);
    if (!ability)
        return;
    m_ability->SetSprite(ability->abilityIcon);
    m_abilityName->SetText(ability->abilityName());
    if (m_description)
        m_description->SetText(ability->abilityDescription());
    const int level = state->Cards().GetCardLevel(cardName);
    m_progressBar->SetProgress(RoundTowardZero(Tuning::cards()->GetAbilityUpgrades(cardName).GetUpgradeValue(level)),
                               100);
}

void BattingPosition::UpdatePosition(int pos)
{
    m_positionText->SetText(ToText(pos));
}

void BattingPosition::ShowPlayerDetails()
{
    // Letting go of a row that was lifted and not moved is a click, too.
    if (!GetComponent<BatterDragHandler>()->IsDragged())
        CardDetailsPopupScreen::Show(m_cardName);
}

void BattingPosition::ShowStats()
{
    Owner()->GetComponentInParents<BattingOrderScreen>()->ShowBatterStats(m_cardName);
}

Ref<BattingPosition> Slot::Batter() const
{
    return containedObject->GetComponent<BattingPosition>();
}

void Slot::Take(Ref<BatterDragHandler> row)
{
    containedObject = row;
    row->CurrentSlot = this;
    row->Owner()->SetParent(Owner(), Placement::KeepLocal);
    row->GetTransform()->SetLocalPosition({});
    row->GetTransform()->SetLocalScale({1, 1, 1});
    Batter()->UpdatePosition(Position + 1);
}

void BattingOrderScreen::OnEnable()
{
    HideBatterStats();
    GetBatters();
}

void BattingOrderScreen::GetBatters()
{
    ReleaseAllDrag();
    m_battingOrder = gamestate()->Cards().BattingOrder();
    std::vector<Ref<Slot>> filledSlots = m_slots;
    filledSlots.resize(std::min(m_slots.size(), m_battingOrder.size()));

    for (const Ref<Slot>& slot : m_slots)
        slot->Owner()->SetActive(IndexOf(filledSlots, slot) >= 0);
    for (const Ref<Slot>& slot : filledSlots) {
        const Ref<BatterDragHandler> row = slot->containedObject;
        row->Slots = filledSlots;
        row->ScrollRect = m_scrollRect;
        row->DragParent = m_dragParent;
        row->UpdateBattingOrderList = {this, &BattingOrderScreen::SwapBattingOrder};
        slot->Take(row);
        slot->Batter()->SetUp(At(m_battingOrder, slot->Position));
    }
}

void BattingOrderScreen::SwapBattingOrder(int positionOne, int positionTwo)
{
    std::swap(At(m_battingOrder, positionOne), At(m_battingOrder, positionTwo));
    gamestate()->ExecuteCommand(GameServer::CommandApi::SaveBattingOrder{.order = m_battingOrder});
}

void BattingOrderScreen::ReleaseAllDrag()
{
    for (const Ref<Slot>& slot : m_slots)
        slot->containedObject->Release();
}

void BattingOrderScreen::ShowBatterStats(const std::string& cardName)
{
    m_batterStatsScreen->SetActive(true);
    m_battingStatsIcon->SetCardId(gamestate(), cardName);
    m_statPanel->SetCardId(cardName);
    HitPossibilityWidget::Populate(m_hitPossiblityPanel, Tuning::cards()->GetDoorChanceList(cardName));
}

/*
 * Fills a drawer with one side's equipment and slides it in and out on each press of its tab.
 * Setup picks whose equipment is read and also the direction of the slide, so it belongs before
 * the first SlideOut. The moves share one sequence, and each new one replaces the last.
 */
#include "client/match/presentation/hud/EquipmentHudTab.h"

#include "client/common/Localization.h"
#include "client/match/engine/cards/EquipmentTuning.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(EquipmentHudTab);

void EquipmentHudTab::OnWake()
{
    // Taken once, before any slide, as the place to which SlideIn returns.
    m_initialX = Owner()->Parent()->GetRectTransform()->AnchoredPosition().x;
}

void EquipmentHudTab::Setup(int playerIndex)
{
    m_playerIndex = playerIndex;
    const auto state = gamestate();
    std::vector<std::string> equipment =
        playerIndex == 0 ? state->Equipment().GetAllEquipment() : state->Opponent()->Equipment().GetAllEquipment();
    // Pads with empty names or drops the surplus, so one index fits both lists. Two items for four
    // slots leave the last two empty.
    equipment.resize(slots.size());

    nothingPanel->SetActive(std::ranges::all_of(equipment, &std::string::empty));
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i].panel->SetActive(!equipment[i].empty());
        if (equipment[i].empty())
            continue;
        const auto& item = Tuning::equipmentTuning()->GetEquipmentById(equipment[i]);
        slots[i].sprite->SetSpriteName(item.cardSpriteSmall);
        slots[i].description->SetText(Localization::Get(item.Name));
    }
}

void EquipmentHudTab::TabPressed()
{
    if (m_isOut)
        SlideIn();
    else
        SlideOut();
}

void EquipmentHudTab::SlideOut()
{
    // Set as the slide starts, so a press in mid-slide turns the drawer round.
    m_isOut = true;
    const float width = GetRectTransform()->Size().x;
    // Player 0's drawer moves right and the other one left. From -300 with a width of 300, player
    // 0's ends at 0.
    Slide(m_initialX + (m_playerIndex == 0 ? width : -width), Ease::OutQuart, 180);
}

void EquipmentHudTab::SlideIn()
{
    m_isOut = false;
    Slide(m_initialX, Ease::InQuart, 0);
}

void EquipmentHudTab::Slide(float x, Ease ease, float arrowAngle)
{
    // Two sequences would fight over the same position. The new one sets off from wherever the
    // drawer is.
    m_slide.Kill();
    // The arrow turns only once the drawer has arrived: 0.6 seconds, then 0.25.
    m_slide = Tweens::NewSequence()
                  .Append(Tweens::MoveAnchored(Owner()->Parent()->GetRectTransform(), Axes::X(x), 0.6f).With(ease))
                  .Append(Tweens::RotateLocal(tabArrow, {0, 0, arrowAngle}, 0.25f).With(Ease::OutExpo));
}

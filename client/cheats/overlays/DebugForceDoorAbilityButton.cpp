/*
 * Shows a door ability's icon and passes that ability to the callback on a click; before Setup, a
 * click does nothing.
 */
#include "client/cheats/overlays/DebugForceDoorAbilityButton.h"

#include "client/match/engine/abilities/AbilityData.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(DebugForceDoorAbilityButton);

void DebugForceDoorAbilityButton::Setup(const BossHuntMatchData::DoorAbilityData& doorAbility, OnClickCallback callback)
{
    // Keeps the address, so the match data must outlive its use here.
    m_ability = &doorAbility;
    m_onClickCallback = callback;
    abilityIcon->SetSprite(doorAbility.Data->abilityIcon);
}

void DebugForceDoorAbilityButton::OnClick()
{
    if (m_ability)
        m_onClickCallback(*m_ability);
}

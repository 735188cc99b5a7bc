#include "client/match/presentation/hud/AbilityHud.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(AbilitySpinner);
REGISTER_CLASS(AbilityHud);

void AbilitySpinner::Show(bool)
{
    NotYetBuilt("AbilitySpinner.Show");
}

void AbilitySpinner::SetAbilityIcon(Ref<Sprite>)
{
    NotYetBuilt("AbilitySpinner.SetAbilityIcon");
}

void AbilitySpinner::SetPositiveOutcomePercentage(float)
{
    NotYetBuilt("AbilitySpinner.SetPositiveOutcomePercentage");
}

void AbilitySpinner::SpinArrow(bool)
{
    NotYetBuilt("AbilitySpinner.SpinArrow");
}

void AbilitySpinner::AnimateOut()
{
    NotYetBuilt("AbilitySpinner.AnimateOut");
}

void AbilityHud::DisplayAbility(Ref<AbilityData>, int, Ref<MatchHud>, bool)
{
    NotYetBuilt("AbilityHud.DisplayAbility");
}

#include "client/match/presentation/hud/BoostHUD.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BoostHUD);

void BoostHUD::SetInteractable(bool)
{
    NotYetBuilt("BoostHUD.SetInteractable");
}

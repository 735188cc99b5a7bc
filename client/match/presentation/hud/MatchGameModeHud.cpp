#include "client/match/presentation/hud/MatchGameModeHud.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(MatchGameModeHud);

void MatchGameModeHud::SetActive(bool)
{
    NotYetBuilt("MatchGameModeHud.SetActive");
}

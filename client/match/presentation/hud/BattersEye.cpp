#include "client/match/presentation/hud/BattersEye.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BattersEye);

void BattersEye::SetPitcher(Ref<Pitcher>)
{
    NotYetBuilt("BattersEye.SetPitcher");
}

void BattersEye::SetIcon()
{
    NotYetBuilt("BattersEye.SetIcon");
}

void BattersEye::PresentPitchSelection()
{
    NotYetBuilt("BattersEye.PresentPitchSelection");
    presentationComplete = true;
}

void BattersEye::ClearSprite()
{
    NotYetBuilt("BattersEye.ClearSprite");
}

#include "client/match/presentation/hud/CardVersusHud.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(CardVersusHud);

void CardVersusHud::ForceHide()
{
    NotYetBuilt("CardVersusHud.ForceHide");
}

Routine CardVersusHud::I_DoVsPresentation(Ref<RectTransform>, Ref<RectTransform>)
{
    NotYetBuilt("CardVersusHud.I_DoVsPresentation");
    co_return;
}

Routine CardVersusHud::I_DoExitVsPresentation()
{
    NotYetBuilt("CardVersusHud.I_DoExitVsPresentation");
    co_return;
}

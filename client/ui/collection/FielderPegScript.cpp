#include "client/ui/collection/FielderPegScript.h"

#include "client/match/engine/players/BaseballPlayer.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(FielderPegScript);

void FielderPegScript::Setup(const std::string& cardId, float initialScale)
{
    baseballPlayer->SetMeshes(cardId);
    baseballPlayer->ShowGlove(false);
    baseballPlayer->ShowHelmet(false);
    Tweens::KillAll(mainFielderDisplay);
    mainFielderDisplay->SetLocalScale({initialScale, initialScale, initialScale});
}

Tween FielderPegScript::StartPresentation(float targetScale, float dur)
{
    return Tweens::Scale(mainFielderDisplay, targetScale, dur).With(Ease::OutBounce);
}

#include "client/ui/collection/DetailsPopups.h"

#include "engine/tween/Tweens.h"
#include "engine/ui/Graphic.h"

void DetailsPopups::AnimateIn(Ref<Transform> dialogPanel, Ref<Graphic> dimmerPanel)
{
    Tweens::CompleteAll(dialogPanel);
    Tweens::Scale(dialogPanel, 0.2f, 0.4f).From().With(Ease::OutBack);
    if (!dimmerPanel)
        return;
    Tweens::CompleteAll(dimmerPanel);
    Tweens::Fade(dimmerPanel, 0, 0.2f).From();
}

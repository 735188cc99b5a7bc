#include "engine/motion/SeenFirst.h"

#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

REGISTER_CLASS(SeenFirst);

namespace {

constexpr float kAsleepAlpha = 0.45f;

} // namespace

void SeenFirst::Sleep()
{
    const Ref<CanvasGroup> group = Owner()->GetOrAddComponent<CanvasGroup>();
    Tweens::KillAll(group);
    group->SetAlpha(kAsleepAlpha);
    group->SetTakesTouches(false);
    Tweens::Fade(group, 1, seconds).With(Ease::InCubic).Unscaled().OnComplete([group] {
        group->SetTakesTouches(true);
    });
}

} // namespace engine

#include "engine/controls/SeenFirst.h"

#include "engine/core/RegisterClass.h"
#include "engine/ui/CanvasGroup.h"

namespace engine {

REGISTER_CLASS(SeenFirst);

void SeenFirst::OnEnable()
{
    const Ref<CanvasGroup> group = Owner()->GetOrAddComponent<CanvasGroup>();
    group->SetTakesTouches(false);
    CancelAllCalls();
    CallLater(seconds, [group] { group->SetTakesTouches(true); });
}

} // namespace engine

/*
 * Passes a back request to the last ClosesOnBack found in a screen and tells whether there was
 * one.
 */
#include "engine/controls/ClosesOnBack.h"

#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(ClosesOnBack);

bool ClosesOnBack::CloseTopmostIn(const SceneObject& screen)
{
    const std::vector<Ref<ClosesOnBack>> open = screen.GetComponentsInChildren<ClosesOnBack>();
    if (open.empty())
        return false;
    open.back()->onBack();
    return true;
}

} // namespace engine

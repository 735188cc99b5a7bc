/*
 * Switches three groups of objects on or off from two flags. Show sets all the groups at each
 * call, so the result does not depend on the state before.
 */
#include "client/ui/framework/widgets/SortingOrderButton.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/SceneObject.h"

REGISTER_CLASS(SortingOrderButton);

namespace {

void SetAllActive(const std::vector<Ref<SceneObject>>& parts, bool active)
{
    for (const Ref<SceneObject>& part : parts)
        part->SetActive(active);
}

} // namespace

void SortingOrderButton::Show(bool ascending, bool descending) const
{
    SetAllActive(m_enableParts, ascending || descending);
    SetAllActive(m_ascendingParts, ascending);
    SetAllActive(m_descendingParts, descending);
}

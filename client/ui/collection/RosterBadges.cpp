#include "client/ui/collection/RosterBadges.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(RosterBadges);

using enum RosterBadgeState;

void RosterBadges::MarkFields(Marks<RosterBadges>& marks)
{
    for (const auto badge : {&RosterBadges::newBadge, &RosterBadges::upgradeBadge, &RosterBadges::swapBadge})
        marks[badge].EmptyByDefault();
}

void RosterBadges::SetBadgeState(RosterBadgeState state)
{
    m_badgeState = state;
    for (const RosterBadgeState flag : {New, Upgrade, Swap})
        if (const Ref<SceneObject> badge = BadgeOf(flag))
            badge->SetActive(HasFlags(state, flag));
}

bool RosterBadges::IsBadgeActive(RosterBadgeState flag) const
{
    const Ref<SceneObject> badge = BadgeOf(flag);
    return badge && badge->IsActiveSelf();
}

Ref<SceneObject> RosterBadges::BadgeOf(RosterBadgeState flag) const
{
    switch (flag) {
    case New:
        return newBadge;
    case Upgrade:
        return upgradeBadge;
    case Swap:
        return swapBadge;
    default:
        return nullptr;
    }
}

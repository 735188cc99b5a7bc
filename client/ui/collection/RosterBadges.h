#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

enum class RosterBadgeState { None = 0, New = 1, Upgrade = 2, Swap = 4 };
ENGINE_FLAG_SET(RosterBadgeState)

// The badges of a card or of the roster's button. A template may leave any of them out.
class RosterBadges : public Component {
public:
    static void MarkFields(Marks<RosterBadges>&);

    void Init() { SetBadgeState(RosterBadgeState::None); }
    void SetBadgeState(RosterBadgeState);
    void AddBadgeState(RosterBadgeState flags) { SetBadgeState(m_badgeState | flags); }
    void ClearBadgeState(RosterBadgeState flags) { SetBadgeState(m_badgeState & ~flags); }
    // Whether its object shows.
    bool IsBadgeActive(RosterBadgeState flag) const;

    Ref<SceneObject> newBadge;
    Ref<SceneObject> upgradeBadge;
    Ref<SceneObject> swapBadge;

private:
    Ref<SceneObject> BadgeOf(RosterBadgeState flag) const;

    RosterBadgeState m_badgeState = RosterBadgeState::None;

    BOOST_DESCRIBE_CLASS(RosterBadges, (Component), (newBadge, upgradeBadge, swapBadge), (), ())
};

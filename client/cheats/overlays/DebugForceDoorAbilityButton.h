#pragma once

#include "client/match/presentation/modes/boss/BossHuntMatchData.h"
#include "engine/core/Component.h"

namespace engine {
class Image;
}

// Puts one of a boss hunt's abilities on the doors.
class DebugForceDoorAbilityButton : public Component {
public:
    using OnClickCallback = Callback<const BossHuntMatchData::DoorAbilityData&>;

    // The ability stays the match data's, which tells its abilities apart by their places.
    void Setup(const BossHuntMatchData::DoorAbilityData&, OnClickCallback);
    void OnClick();

    Ref<Image> abilityIcon;

private:
    const BossHuntMatchData::DoorAbilityData* m_ability = nullptr;
    OnClickCallback m_onClickCallback;

    BOOST_DESCRIBE_CLASS(DebugForceDoorAbilityButton, (Component), (abilityIcon, OnClick), (), ())
};

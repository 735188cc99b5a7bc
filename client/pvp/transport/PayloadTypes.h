#pragma once

#include "client/Prelude.h"
#include "engine/base/TimeSpan.h"
#include "engine/math/Vector.h"

#include <optional>
#include <vector>

namespace Pvp::Net {

struct SelectPitchArgs {
    int32_t PitchIndex = 0;

    bool operator==(const SelectPitchArgs&) const = default;
};

struct HitResultArgs {
    // Where the ball was when the bat struck it.
    Vector3 HitPos;
    Vector3 ReturnDir;

    bool operator==(const HitResultArgs&) const = default;
};

struct SwingResultsArgs {
    // None when the ball passed the batter.
    std::optional<HitResultArgs> Hit;
    // The swings that missed, from the start of the pitch, oldest first.
    std::vector<TimeSpan> Events;

    bool operator==(const SwingResultsArgs&) const = default;
};

} // namespace Pvp::Net

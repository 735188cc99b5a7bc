#pragma once

#include "client/Prelude.h"

#include <boost/describe/enum.hpp>

namespace Haptic {

BOOST_DEFINE_ENUM_CLASS(FeedBackType, Selection, ImpactLight, ImpactMedium, ImpactHeavy, NortificationSuccess,
                        NortificationWarning, NortificationError)

struct VibrationSettings {
    // The player's switch, which the audio settings keep up to date.
    static inline bool IsEnabled = false;
};

namespace HapticPlugin {

// Only the impacts and the error can be felt.
void Generate(FeedBackType);

constexpr bool IsSupported()
{
    return true;
}

} // namespace HapticPlugin

} // namespace Haptic

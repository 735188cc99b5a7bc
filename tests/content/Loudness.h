#pragma once

#include <span>

// How loud stereo samples of the mixer are to the ear, in LUFS: as broadcasters measure it (ITU-R BS.1770), which
// leaves out pauses. Twice the gain is 6 more. Silence is -70.
double LoudnessOf(std::span<const float>);

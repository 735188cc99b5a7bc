#pragma once

#include "client/Prelude.h"

#include <string_view>

namespace GameServer {

// The player's counts in one race. Each kind of home run includes the stronger ones.
struct MetagameTierProgress {
    int Wins = 0;
    int HomeRuns = 0;
    int DoubleHomeRuns = 0;

    // By the name of a tier's challenge. Any other raises an ArgumentError.
    int& operator[](std::string_view name);
    int operator[](std::string_view name) const;
};

} // namespace GameServer

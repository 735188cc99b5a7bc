#pragma once

#include "client/Prelude.h"

#include <string>
#include <string_view>

namespace GameServer {

namespace BatStateDataUtil {

inline constexpr std::string_view DEFAULT_BAT = "default_bat";
inline constexpr std::string_view DEFAULT_BAT_OPP = "default_bat_opponent";

constexpr bool IsDefaultBat(std::string_view batId)
{
    return batId == DEFAULT_BAT;
}

// The opponent's default bat has a look of its own.
inline std::string GetVisualBat(std::string_view actualBat, bool isOpponent)
{
    return std::string(isOpponent && IsDefaultBat(actualBat) ? DEFAULT_BAT_OPP : actualBat);
}

} // namespace BatStateDataUtil

} // namespace GameServer

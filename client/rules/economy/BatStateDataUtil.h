#pragma once

#include "client/Prelude.h"

#include <string_view>

namespace GameServer {

namespace BatStateDataUtil {

inline constexpr std::string_view DEFAULT_BAT = "default_bat";
inline constexpr std::string_view DEFAULT_BAT_OPP = "default_bat_opponent";

constexpr bool IsDefaultBat(std::string_view batId)
{
    return batId == DEFAULT_BAT;
}

} // namespace BatStateDataUtil

} // namespace GameServer

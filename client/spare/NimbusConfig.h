#pragma once

#include "client/Prelude.h"
#include "client/common/AppInfo.h"

namespace NimbusConfig {

inline constexpr std::string_view sport = AppInfo::kShortGameName;
inline constexpr std::string_view gameID = "gameid";
inline constexpr std::string_view cdnHost = "hostid";

} // namespace NimbusConfig

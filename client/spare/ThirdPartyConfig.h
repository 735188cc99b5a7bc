#pragma once

#include "client/Prelude.h"
#include "client/spare/NimbusConfig.h"

// Fixed identifiers for outside services.
namespace ThirdPartyConfig {

inline constexpr std::string_view GameId = NimbusConfig::gameID;
inline constexpr std::string_view Vendor = "GooglePlay";
inline constexpr std::string_view FallbackFontResourcePath = "vantor/fonts/AVENGEANCE MIGHTIEST AVENGER_0 SDF";
inline constexpr std::string_view WINS_LEADERBOARD_ID = "wins";

inline std::string GetTeamId()
{
    return {};
}

} // namespace ThirdPartyConfig

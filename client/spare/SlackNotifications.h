#pragma once

#include "client/Prelude.h"
#include "client/common/CommonConfig.h"

// Where tools tell the team about a build. The game itself has no token and sends nothing.
namespace SlackNotifications {

inline constexpr std::string_view SlackToken = "";

inline Ref<CommonConfig> Config()
{
    return ConfigSystem::GetConfig<CommonConfig>();
}

inline void PostMessage(std::string_view /*pretext*/, std::string_view /*text*/) {}
inline void PostAttachement(std::string_view /*pretext*/, std::string_view /*content*/) {}

} // namespace SlackNotifications

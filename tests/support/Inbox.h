#pragma once

#include "client/backend_kit/Plugin.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/session/QSDKLocalCache.h"
#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "tests/support/Clubs.h"
#include "tests/support/GameStage.h"

namespace Inbox {

// From the backend. Its title and body are the terms that begin with `terms`; the parameters are JSON.
inline void Send(engine::Stage& stage, const std::string& category, const std::string& terms,
                 const std::string& parameters = "{}")
{
    Plugin::CallQSDKFunction("Debug_AddMessage", category, terms, parameters);
    QSDKLocalCache::ForceUpdate<GameServer::InboxStateData>(false);
    stage.Frame(2);
}

// The one club that invites lowers its demands to the player's league, and the player is free to join.
inline void GetInvited(GameStage& game)
{
    constexpr auto kFile = "tuning/kitrules.json";
    std::string rules = Files::ReadText(Folders::Packaged() / kFile);
    rules[rules.find_first_of("0123456789", rules.find("MinLevel", rules.find("club_summit")))] = '0';
    game.WriteContent(kFile, rules);
    Clubs::Leave(game);
    game.Restart();
}

} // namespace Inbox

#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchPlayer.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/session/GameServerManager.h"

namespace engine {
class Json;
}

// The two sides of a match, and the GameManager's record of it once the opponent is known.
namespace Prematch {

struct Terms {
    int worldIndex = 0;
    // The scheduled event that the match counts for; Invalid for none.
    GameServer::OpsTuningType matchType = GameServer::OpsTuningType::Invalid;
    bool isVersusMatch = false;
    std::string levelScene;
};

// Without emotes and boosts, and with the name in place of the team's id.
GameServer::MatchPlayer GetMatchPlayer(const GameServerManager::I_GameStateApi&, bool isOpponent);

// How the player describes themselves to a live opponent.
std::string GetMatchPlayerJson(const GameServerManager::GameStateApi&);
// An opponent's description, made safe to play against. Throws for a text that is no such record.
GameServer::MatchPlayer GetMatchPlayerFromJson(std::string_view text);
// False when the backend's answer lacks that team, or cannot be read.
bool TakeAsOpponent(const std::string& teamId, const Json& profiles);

// These two throw when the match is of another kind.
void SetPrematchDataForOnlinePvp(const Terms&, const GameServer::MatchPlayer& remoteMatchPlayer);
void SetPrematchDataForFTUE(const Terms&);
// A newcomer who keeps losing gets a gentler bot.
void SetPrematchDataForLossManagement(const Terms&);

} // namespace Prematch

#pragma once

#include "client/backend_kit/Plugin.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/session/QSDKLocalCache.h"
#include "tests/support/RulesStage.h"

// Changes the player's club behind the screens' back, and waits until the client knows. Player::Rich begins as a plain
// member of "club_willow"; Player::Calm has not reached the clubs yet.
namespace Clubs {

inline void Update(engine::Stage& stage, const std::string& action, const std::string& clubId = "",
                   const std::string& details = "{}")
{
    Plugin::CallQSDKFunction("UpdateClan", action, clubId, details);
    stage.Frame(2);
    QSDKLocalCache::ForceUpdate<GameServer::ClubStateData>(false);
    stage.Frame(2);
}

inline void Leave(engine::Stage& stage)
{
    if (GameServer::ClubStateData::IsCurrentPlayerInClub())
        Update(stage, "Leave", GameServer::ClubStateData::Instance->ClanId);
}

// One of the made-up clubs of kitrules.json that is open to the player.
inline void Join(engine::Stage& stage, const std::string& clubId)
{
    Leave(stage);
    Update(stage, "Join", clubId);
}

// The player owns it and is its only member, until applicants come with time.
inline void Found(engine::Stage& stage, const std::string& name = "Lemon Squad")
{
    Leave(stage);
    Update(stage, "Create", "", R"({"ClanName": ")" + name + R"(", "Description": "Squeeze play!", "Emblem": {
        "ForegroundId": "bolt", "BackgroundId": "plate", "ForegroundColor": "#FFC629FF",
        "BackgroundColor": "#2B8CFFFF", "OutlineColor": "#FFFFFFFF"}})");
}

// So many that a new club wins its week, which ends within seven days.
inline void WinMedals()
{
    for (int match = 0; match < 50; ++match)
        RulesStage::Do("Debug_PlayMatch", "", "", "", R"({"divisionIndex": 3, "shouldTrackMedals": true,
            "userMatchStats": {"score": 4}, "opponentMatchStats": {"score": 1}})");
}

} // namespace Clubs

#pragma once

#include "client/backend_kit/Plugin.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKNimbusRequest.h"
#include "client/ui/progression/leagues/WeeklyLeaderboardPopups.h"
#include "tests/support/RulesStage.h"

// Moves the player in the weekly league behind the screens' back.
namespace Leagues {

using Weekly = GameServer::TeamLeaderboardStateData;

// After it the standing is no news to the player.
inline void Look()
{
    const Param league = QSDKNimbusRequest::Call("GetTeamsLeagueLeaderboard", {}, {int64_t{0}});
    Weekly::SetLastViewed(ReadPolledDocument<Weekly>(league)->Current);
}

inline void Fetch(engine::Stage& stage)
{
    QSDKLocalCache::ForceUpdate<Weekly>(false);
    stage.Frame(2);
}

// From the lowest league up to that one, with so many more wins that count for the week.
inline void Play(engine::Stage& stage, int league, int wins)
{
    RulesStage::Do("Debug_OffsetWeeklyRank", league);
    for (int match = 0; match < wins; ++match)
        RulesStage::Do("Debug_PlayMatch", "", "", "", R"({"divisionIndex": 2, "shouldTrackTrophies": true,
            "userMatchStats": {"score": 4}, "opponentMatchStats": {"score": 1}})");
    Fetch(stage);
}

// Of the game modes' league.
inline void ShowEventResults()
{
    GameServer::GameModeLeaderboardStateData::Instance->Prev = Weekly::Instance->Current;
    GameServer::LeaderboardMessageData message;
    message.Payload.Parameters.EventId = Weekly::Instance->Current->eventId;
    GameModeLeaderboardResultsPopupScreen::Show(message);
}

} // namespace Leagues

// A live opponent is to be had only through the match service.

#include "kit/session/Session.h"
#include "kit/social/Profiles.h"

namespace kit {
namespace {

// Also while the line is broken: a search tries it once more, and the next attempt may be half a minute away.
json::object QueryLivePlay(Session& session)
{
    const bool isServed = session.live.GetState() != LiveService::State::NotInitialized;
    return {{"UsePVP", isServed}, {"UseVireo", isServed}};
}

// Friends may meet as often as they like, so the flag that allows a recent opponent is not read.
void RequestMatch(Session& session, const Game& game, Text matchType, int64_t world, Text playerData)
{
    session.live.Request(
        "Matchmake",
        {{"MatchType", matchType}, {"World", world}, {"PlayerData", playerData}, {"TeamInfo", OwnProfile(game)}});
}

const Module<"match_manager"> kManager{
    {"get_next_pvp_match_mode", [] { return false; }},
};

const Requests kRequests{
    {"QueryPVPActive", QueryLivePlay},
};

const Functions kFunctions{
    {"Vireo_Matchmake_Request", RequestMatch},
    // A server keeps recent opponents apart with these.
    {"CommandAddMatchmakerOpponent", [] {}},
    {"DebugCommandClearMatchmakerOpponents", [] {}},
};

} // namespace
} // namespace kit

// A live opponent is to be had only through the match service.

#include "kit/session/Session.h"

namespace kit {
namespace {

json::object QueryLivePlay(Session& session)
{
    const bool isServed = session.live.GetState() == LiveService::State::Authenticated;
    return {{"UsePVP", isServed}, {"UseVireo", isServed}};
}

const Module<"match_manager"> kManager{
    {"get_next_pvp_match_mode", [] { return false; }},
};

const Requests kRequests{
    {"QueryPVPActive", QueryLivePlay},
};

// A server keeps recent opponents apart with these.
const Functions kFunctions{
    {"CommandAddMatchmakerOpponent", [] {}},
    {"DebugCommandClearMatchmakerOpponents", [] {}},
};

} // namespace
} // namespace kit

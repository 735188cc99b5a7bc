// Nobody else plays on this machine, so each answer here makes the client build a bot.

#include "kit/core/Rule.h"

namespace kit {
namespace {

json::object FindNoOpponents()
{
    return {{"Payload", {{"Matches", json::array()}, {"MatchPoolSize", 0}, {"FullResults", true}}}};
}

const Module<"match_manager"> kManager{
    {"get_next_pvp_match_mode", [] { return false; }},
};

const Requests kRequests{
    {"QueryPVPActive",
     [] {
         return json::object{{"UsePVP", false}, {"UseVireo", false}};
     }},
    {"Matchmake", FindNoOpponents},
};

// A server keeps recent opponents apart with these.
const Functions kFunctions{
    {"CommandAddMatchmakerOpponent", [] {}},
    {"DebugCommandClearMatchmakerOpponents", [] {}},
};

} // namespace
} // namespace kit

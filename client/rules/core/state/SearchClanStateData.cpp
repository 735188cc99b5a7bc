/*
 * Keeps the text and filters of the club search in static members. PerformAdvancedSearch stores
 * them and fetches nothing itself. Reload, which is also registered as a Reset hook, puts the
 * defaults back.
 */
#include "client/rules/core/state/SearchClanStateData.h"

#include "engine/core/Engine.h"

namespace GameServer {

namespace {

const StartupHook kReload{StartupHook::Reset, &SearchClanStateData::Reload};

} // namespace

std::string SearchClanStateData::searchString;
SearchClanStateData::SearchParam SearchClanStateData::param;

void SearchClanStateData::PerformAdvancedSearch(std::string text, int64_t minLeague, bool fullClubs, bool inviteOnly,
                                                bool dontQualify, std::string location)
{
    searchString = std::move(text);
    // MaxResults is not among the arguments and keeps its value. The flags below turn from bool
    // into 1 or 0.
    param.MinLeague = minLeague;
    param.IncludeFullClubs = fullClubs;
    param.IncludeInviteOnly = inviteOnly;
    param.IncludeDontQualify = dontQualify;
    param.Location = std::move(location);
}

void SearchClanStateData::Reload()
{
    searchString.clear();
    // Brings back the defaults written in the struct, such as "ANY" and 50, not zeros.
    param = {};
}

} // namespace GameServer

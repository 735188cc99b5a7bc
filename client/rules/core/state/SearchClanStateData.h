/*
 * Pairs a table of found clubs with the request for the next search. The table belongs to an
 * object while the request is static, so replacing the table leaves the request as it was.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/ClubStateData.h"

namespace GameServer {

// The clubs that a search found, by id.
struct SearchClanStateData : vtDictionary<std::string, ClubStateData> {
    struct SearchParam {
        int64_t MinLeague = 0;
        std::string Location = "ANY";
        int MaxResults = 50;
        // The backend takes 1 and 0.
        int IncludeFullClubs = 1;
        int IncludeInviteOnly = 1;
        int IncludeDontQualify = 1;

        // Compares the six filters but not searchString, which lies outside the struct; to notice
        // a changed request, compare both.
        bool operator==(const SearchParam&) const = default;
    };

    // What the next fetch asks for.
    static std::string searchString;
    static SearchParam param;

    static void PerformAdvancedSearch(std::string text, int64_t minLeague, bool fullClubs, bool inviteOnly,
                                      bool dontQualify, std::string location);
    // Resets the request alone; clubs already found stay in their table.
    static void CancelAdvancedSearch() { Reload(); }
    static void Reload();
};
BOOST_DESCRIBE_STRUCT(SearchClanStateData::SearchParam, (),
                      (MinLeague, Location, MaxResults, IncludeFullClubs, IncludeInviteOnly, IncludeDontQualify))

} // namespace GameServer

/*
 * Holds the standings of clubs and of teams as plain records. Three lists share
 * ClanLeaderboardEntry, while the global team list has an entry type of its own that carries the
 * user's data by value. Only the Enabled switch belongs to the type, so Reload resets that and
 * leaves existing standings alone.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/TeamLeaderboardData.h"

namespace GameServer {

using ClanLeaderboardTuning = TeamLeaderboardTuning;

struct ClanLeaderboardEntry {
    std::string user_id;
    int64_t rank = 0;
    int64_t division = 0;
    int64_t score = 0;
    // Shared, so copies of an entry point to the same club. It is null until it is set.
    std::shared_ptr<ClubStateData> club_metadata;
};
BOOST_DESCRIBE_STRUCT(ClanLeaderboardEntry, (), (user_id, rank, division, score, club_metadata))

struct GlobalTeamLeaderboardUserData {
    std::string fbid;
    std::string name;
    int64_t leagueIndex = 0;
    std::string club_id;
    std::string ProfilePortrait;
    std::string ProfilePicture;
    bool SeasonPassPurchased = false;
};
BOOST_DESCRIBE_STRUCT(GlobalTeamLeaderboardUserData, (),
                      (fbid, name, leagueIndex, club_id, ProfilePortrait, ProfilePicture, SeasonPassPurchased))

struct GlobalTeamLeaderboardEntry {
    // The club's attributes by value, not the shared club state used above. No value means that
    // there are none.
    std::optional<ClubAttribute> club_metadata;
    float score = 0;
    std::string id;
    int64_t rank = 0;
    GlobalTeamLeaderboardUserData user_data;
};
BOOST_DESCRIBE_STRUCT(GlobalTeamLeaderboardEntry, (), (club_metadata, score, id, rank, user_data))

// The league of clubs.
struct ClanLeaderboardStateData {
    static bool Enabled;

    std::vector<ClanLeaderboardEntry> Leaderboard;
    int64_t StartTime = 0;
    int64_t EndTime = 0;
    int64_t BucketDemote = 0;
    int64_t BucketPromote = 0;
    // No value is distinct from a tuning whose fields have their defaults.
    std::optional<ClanLeaderboardTuning> Tuning;
    vtDictionary<std::string, int64_t> Contributions;
    std::vector<GlobalTeamLeaderboardEntry> GlobalTeamLeaderboard;
    std::vector<ClanLeaderboardEntry> CapstoneLeaderboard;
    std::vector<ClanLeaderboardEntry> PrevCapstone;

    // Static, so that the startup hook can take it as a plain function.
    static void Reload() { Enabled = true; }
};
BOOST_DESCRIBE_STRUCT(ClanLeaderboardStateData, (),
                      (Leaderboard, StartTime, EndTime, BucketDemote, BucketPromote, Tuning, Contributions,
                       GlobalTeamLeaderboard, CapstoneLeaderboard, PrevCapstone))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::ClanLeaderboardStateData>();

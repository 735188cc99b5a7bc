/*
 * Lays out a leaderboard of teams: the entries, the player's own entry, the time span and the
 * tuning. The game mode and metagame names are aliases of the same structs, so a change to one
 * reaches the others, and overloads cannot tell them apart.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/ClubEmblem.h"

namespace GameServer {

struct TeamMetaData {
    std::string Name;
    std::string Social_facebook;
    std::string ProfilePicture;
    std::string ProfilePortrait;
    bool HasSeasonPass = false;
    // GetCopy duplicates this list, so changing the scores of a copy leaves the original alone.
    std::vector<int> Scores;
    std::optional<ClubMetaData> club_metadata;

    TeamMetaData GetCopy() const { return *this; }
};
BOOST_DESCRIBE_STRUCT(TeamMetaData, (),
                      (Name, Social_facebook, ProfilePicture, ProfilePortrait, HasSeasonPass, Scores, club_metadata))

struct TeamLeaderboardEntry {
    std::string user_id;
    int64_t rank = 0;
    // The index of the league.
    int64_t division = 0;
    int64_t score = 0;
    // An entry can lack this, so check before using the name or picture; user_id, rank and score
    // do not depend on it.
    std::optional<TeamMetaData> team_metadata;

    TeamLeaderboardEntry GetCopy() const { return *this; }
};
BOOST_DESCRIBE_STRUCT(TeamLeaderboardEntry, (), (user_id, rank, division, score, team_metadata))

struct TeamLeaderboardTuning {
    int64_t bucket_size = 0;
    int64_t promote_rank = 0;
    int64_t demote_rank = 0;
    int64_t max_division = 0;
};
BOOST_DESCRIBE_STRUCT(TeamLeaderboardTuning, (), (bucket_size, promote_rank, demote_rank, max_division))

struct TeamLeaderboardData {
    std::vector<TeamLeaderboardEntry> Leaderboard;
    // None while the player is not on the board.
    std::optional<TeamLeaderboardEntry> MyTeam;
    // The start and end are raw numbers, not DateTime, and need a conversion before they are
    // compared with one.
    int64_t StartTime = 0;
    int64_t EndTime = 0;
    int64_t BucketDemote = 0;
    int64_t BucketPromote = 0;
    // Can be unset, while the two bucket numbers above are plain members that start at 0.
    std::optional<TeamLeaderboardTuning> Tuning;
    std::string eventId;
};
BOOST_DESCRIBE_STRUCT(TeamLeaderboardData, (),
                      (Leaderboard, MyTeam, StartTime, EndTime, BucketDemote, BucketPromote, Tuning, eventId))

// All boards of teams have one layout.
using GameModeLeaderboardEntry = TeamLeaderboardEntry;
using GameModeLeaderboardTuning = TeamLeaderboardTuning;
using GameModeLeaderboardData = TeamLeaderboardData;
using MetagameLeaderboardEntry = TeamLeaderboardEntry;
using MetagameLeaderboardTuning = TeamLeaderboardTuning;
using MetagameLeaderboardData = TeamLeaderboardData;

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::TeamLeaderboardData>();

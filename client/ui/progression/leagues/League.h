#pragma once

#include "client/rules/core/state/TeamLeaderboardData.h"
#include "client/ui/framework/lists/DividedList.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "engine/base/TimeSpan.h"

// One of the two ladders that teams climb, for the screens that show either.
struct League {
    using Board = std::shared_ptr<GameServer::TeamLeaderboardData>;

    static const League Weekly;
    static const League GameMode;

    // Negative once it is over. Leagues do not follow the cheats' time travel.
    static TimeSpan TimeLeft(const GameServer::TeamLeaderboardData&);

    bool (*IsEnabled)();
    // These three are null unless the player is on that board.
    Board (*Current)();
    Board (*Prev)();
    Board (*LastViewed)();
    void (*SetLastViewed)(Board);
    int (*Count)();
    const LeagueVisualTuning::Data& (*Visual)(int64_t leagueIndex);
};

// Ranks up to BucketPromote go up and those beyond BucketDemote go down, where there is a league to go to.
struct LeagueZones {
    static LeagueZones Of(const GameServer::TeamLeaderboardData&, int leagueCount);

    bool hasPromotion = false;
    bool hasDemotion = false;
};

// The teams of a board in their order, and where its two lines stand.
struct LeagueStandings {
    static LeagueStandings Of(const GameServer::TeamLeaderboardData&, int leagueCount, std::string_view teamId);

    std::vector<GameServer::TeamLeaderboardEntry> sortedTeams;
    std::optional<int> userLeagueIndex;
    DividedRows rows;
};

/*
 * Gives tournament tuning its data shape and describes it to the type tables. The root holds an
 * ordered list of leagues and several dictionaries with text keys, among them the schedules.
 * Within a Schedule, LeagueChangeThreshold and Difficulty are plain text, while the root members
 * of the same names are dictionaries.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/TeamArchetype.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// The weekly tournaments. Those of the game modes and of the season are tuned in the same shape.
struct TournamentTuningData {
    struct LeagueData {
        std::string Key;
        std::string clientId;
    };

    struct Schedule {
        int NumTeams = 0;
        int MaxGames = 0;
        float MinFirstGamePlayDelay = 0;
        TimeSpan Duration;
        DateTime StartTime;
        // The worst rank that earns each reward; -1 is any rank.
        std::vector<std::pair<int, std::string>> PlaceRewards;
        std::string LeagueChangeThreshold;
        std::string Difficulty;

        // Hooks in the custom node reader defined in the source file, which gives missing keys
        // their defaults and parses StartTime from text.
        static void MarkFields(Marks<Schedule>&);
    };

    struct Matchmaking {
        // Weight and archetype.
        std::vector<std::pair<int, std::string>> Seeding;
    };

    struct Reward {
        std::string crateId;
        std::string clientAsset;
    };

    std::vector<LeagueData> TournamentsByLeague;
    vtDictionary<std::string, SimUtil::TeamArchetype> TeamArchetypes;
    vtDictionary<std::string, SimUtil::TeamArchetype2> TeamArchetypes2;
    vtDictionary<std::string, Schedule> Tournaments;
    vtDictionary<std::string, Matchmaking> Difficulty;
    // The ranks of promotion and of demotion.
    vtDictionary<std::string, std::pair<int, int>> LeagueChangeThreshold;
    int AlwaysShowLeaderboard = 0;
    int TournamentSimFirstScoreAvg = 0;
    int TournamentSimFirstScoreDev = 0;
    int TournamentSimSecondScoreAvg = 0;
    int TournamentSimSecondScoreDev = 0;
};

// Boost.Describe knows only the members named in these lists, so a new member has to be added both
// to its struct and here. The macros must stand in the namespace that encloses the types.
BOOST_DESCRIBE_STRUCT(TournamentTuningData::LeagueData, (), (Key, clientId))
BOOST_DESCRIBE_STRUCT(TournamentTuningData::Schedule, (),
                      (NumTeams, MaxGames, MinFirstGamePlayDelay, Duration, StartTime, PlaceRewards,
                       LeagueChangeThreshold, Difficulty))
BOOST_DESCRIBE_STRUCT(TournamentTuningData::Matchmaking, (), (Seeding))
BOOST_DESCRIBE_STRUCT(TournamentTuningData::Reward, (), (crateId, clientAsset))
BOOST_DESCRIBE_STRUCT(TournamentTuningData, (),
                      (TournamentsByLeague, TeamArchetypes, TeamArchetypes2, Tournaments, Difficulty,
                       LeagueChangeThreshold, AlwaysShowLeaderboard, TournamentSimFirstScoreAvg,
                       TournamentSimFirstScoreDev, TournamentSimSecondScoreAvg, TournamentSimSecondScoreDev))

} // namespace GameServer

// Keeps the files that include this header from instantiating the table themselves; they link to
// an explicit instantiation in a source file.
extern template const engine::Type& engine::TypeOf<GameServer::TournamentTuningData>();

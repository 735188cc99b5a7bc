#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/state/BaseGameStateData.h"

namespace GameServer {

struct AchievementsStateData;
struct AdData;
struct ClubLeaderboardStateData;
struct CommandContext;
struct CrateStateData;
struct GameEventsStateData;
struct GameModesStateData;
struct PendingRewardsStateData;
struct SeasonTournamentStateData;
struct StoreStateData;
struct TeamInfoStateData;

// The typed form of "GameData" in the team's document. That of the live player stays in the kit, where the facades ask
// for what they need.
struct GameStateData : BaseGameStateData {
    // Both are in PendingRewardsStateData.h.
    struct PendingCratesData;
    struct SupportItemsData;

    int WeeklyLeagueIndex = 0;
    Section<AchievementsStateData> Achievements;
    Section<CrateStateData> Crates;
    Section<SeasonTournamentStateData> SeasonTournament;
    Section<GameModesStateData> GameModes;
    Section<GameEventsStateData> GameEventData;
    Section<AdData> Ad;
    Section<SupportItemsData> SupportItems;
    Section<StoreStateData> Store;
    Section<PendingRewardsStateData> PendingRewards;
    Section<TeamInfoStateData> TeamInfo;
    std::vector<std::string> IAPLog;
    vtDictionary<std::string, std::string> ProductIDToIAPTuningMap;
    double MaxIAPPurchase = 0;
    // By the name of the random pool.
    vtDictionary<std::string, int64_t> randSeeds;
    vtDictionary<std::string, int64_t> randSeedsCount;
    std::vector<std::string> randSeedsLog;
    int64_t debugTimeTravelOffset = 0;
    Section<ClubLeaderboardStateData> ClubLeaderboard;
    Section<PendingCratesData> PendingCrates;
    // Not stored.
    Section<SeasonTournamentStateData> unregisteredSeason;

    static GameStateData CreateEmpty() { return {}; }

    // Makes every missing section but MatchInput and SupportItems, and brings the others up to date with the tuning.
    void Init(const TuningData&);
    void Init(const CommandContext&);
    // The offset is the kit's to apply.
    void SetTimeTravelOffset() {}
};
BOOST_DESCRIBE_STRUCT(GameStateData, (BaseGameStateData),
                      (WeeklyLeagueIndex, Achievements, Crates, SeasonTournament, GameModes, GameEventData, Ad,
                       SupportItems, Store, PendingRewards, TeamInfo, IAPLog, ProductIDToIAPTuningMap, MaxIAPPurchase,
                       randSeeds, randSeedsCount, randSeedsLog, debugTimeTravelOffset, ClubLeaderboard, PendingCrates))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::GameStateData>();

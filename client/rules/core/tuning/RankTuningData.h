#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct RankTuningData {
    // Which rows the team level screen shows.
    struct TeamLevelScreenState {
        bool SalaryCap = false;
        bool FielderCount = false;
        bool Energy = false;
    };

    // Each list is by team level.
    struct TeamLevelState {
        Section<TeamLevelScreenState> TeamLevelScreenDisplay;
        std::vector<int> XPLevels;
        std::vector<std::string> CrateRewards;
        std::vector<int> SalaryCap;
        std::vector<int> FielderCount;
        int ClubFeatureUnlockRequiredXPLevel = 0;
    };

    std::vector<std::vector<std::pair<std::string, int>>> PlayerBlacklist;
    CurrencyDict StartingCurrency;
    std::vector<std::string> ActiveDivisions;
    std::vector<int> WinXP;
    std::vector<int> LossXP;
    std::vector<int> EntryFee;
    // Its length is the number of worlds.
    std::vector<int64_t> MaxTrophies;
    // By world: for a win, a draw and a loss.
    std::vector<std::vector<int>> TrophyRewards;
    // By division: the least rarity for each field position.
    std::vector<vtDictionary<std::string, int>> MinPlayerRankByPos;
    Section<TeamLevelState> TeamLevel;
};

BOOST_DESCRIBE_STRUCT(RankTuningData::TeamLevelScreenState, (), (SalaryCap, FielderCount, Energy))
BOOST_DESCRIBE_STRUCT(RankTuningData::TeamLevelState, (),
                      (TeamLevelScreenDisplay, XPLevels, CrateRewards, SalaryCap, FielderCount,
                       ClubFeatureUnlockRequiredXPLevel))
BOOST_DESCRIBE_STRUCT(RankTuningData, (),
                      (PlayerBlacklist, StartingCurrency, ActiveDivisions, WinXP, LossXP, EntryFee, MaxTrophies,
                       TrophyRewards, MinPlayerRankByPos, TeamLevel))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::RankTuningData>();

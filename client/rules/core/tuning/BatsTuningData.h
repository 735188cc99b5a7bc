/*
 * Holds the tuning of bats: unlock limits, default bats, consumables, boosts and the season
 * schedule. A bat id may be the placeholder "season_bat", so ids, lists and whole dictionaries go
 * through GetActualBat or GetActualBats before they are used as real ids. The schedule is asked
 * anew at each call, so a result kept for later can go stale.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/EventSchedule.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct BatsTuningData {
    struct BatUnlockRequirements {
        int MinStadium = 0;
        int MinMatchesPlayed = 0;
    };

    // Serves both sides: DefaultBat and DefaultOpponentBat are two separate Sections of this one
    // type, so a field added here reaches both.
    struct DefaultBatData {
        std::string Id;
        std::string VisualKey;
    };

    struct BatTuningData {
        std::string VisualKey;
        std::string CrateVisualKey;
        bool IsSpecialOffer = false;
        bool UseAimAssist = false;
        // Starts at 1, unlike the other numbers here, which start at 0.
        int Rank = 1;
        vtDictionary<std::string, int> StatLevels;
        CurrencyDict Cost;
        int Stock = 0;
        int Amount = 0;
    };

    // Level is stored in the entry itself, so the place in LevelData need not equal the level.
    struct BoostLevelData {
        int Level = 0;
        float Value = 0;
    };

    struct BoostsData {
        std::string VisualKey;
        std::vector<BoostLevelData> LevelData;
    };

    Section<BatUnlockRequirements> UnlockRequirements;
    Section<DefaultBatData> DefaultBat;
    Section<DefaultBatData> DefaultOpponentBat;
    vtDictionary<std::string, BatTuningData> BatConsumables;
    vtDictionary<std::string, BoostsData> BatBoosts;
    Section<EventSchedule> SeasonBatSchedule;

    // Empty when the schedule is over.
    std::string SeasonBat() const;
    // The id itself, or for "season_bat" the bat of the season.
    std::string GetActualBat(const std::string& batId) const;
    // An entry for the season bat turns into an empty string, not a gap, once the schedule is
    // over.
    std::vector<std::string> GetActualBats(const std::vector<std::string>& batIds) const;

    // Pairs, because the bat of the season may also be there under its own id.
    template<class Value>
    std::vector<std::pair<std::string, Value>> GetActualBats(const vtDictionary<std::string, Value>& valuesByBat) const
    {
        // With "gold" as the season bat, {"season_bat": 2, "gold": 5} gives two pairs named
        // "gold", with the values 2 and 5; adding them up or choosing one is left to the caller.
        std::vector<std::pair<std::string, Value>> pairs;
        for (const auto& [batId, value] : valuesByBat)
            pairs.emplace_back(GetActualBat(batId), value);
        return pairs;
    }
};

BOOST_DESCRIBE_STRUCT(BatsTuningData::BatUnlockRequirements, (), (MinStadium, MinMatchesPlayed))
BOOST_DESCRIBE_STRUCT(BatsTuningData::DefaultBatData, (), (Id, VisualKey))
BOOST_DESCRIBE_STRUCT(BatsTuningData::BatTuningData, (),
                      (VisualKey, CrateVisualKey, IsSpecialOffer, UseAimAssist, Rank, StatLevels, Cost, Stock, Amount))
BOOST_DESCRIBE_STRUCT(BatsTuningData::BoostLevelData, (), (Level, Value))
BOOST_DESCRIBE_STRUCT(BatsTuningData::BoostsData, (), (VisualKey, LevelData))
BOOST_DESCRIBE_STRUCT(BatsTuningData, (),
                      (UnlockRequirements, DefaultBat, DefaultOpponentBat, BatConsumables, BatBoosts,
                       SeasonBatSchedule))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::BatsTuningData>();

#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/StatKeys.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// What one side did in one match.
struct MatchStats {
    // One card's row. An index beyond the row raises a LookupError.
    struct BasePlayerStats {
        std::string cardId;
        std::vector<int> stats;

        void Init(int statsCount, std::string cardId);
        void SetCardId(std::string id) { cardId = std::move(id); }
        void IncrementStat(int statIndex, int value);
        int GetStatValue(int statIndex) const;
    };

    struct BatterStats : BasePlayerStats {
        using StatKey = BatterStatKey;

        BatterStats();
        explicit BatterStats(std::string cardId);
        BatterStats(std::string cardId, std::vector<int> serverStats);

        using BasePlayerStats::IncrementStat;
        void IncrementStat(StatKey key, int delta) { IncrementStat(static_cast<int>(key), delta); }
        int GetStat(StatKey key) const { return GetStatValue(static_cast<int>(key)); }

        int AtBatCount() const { return GetStat(StatKey::AtBatCount); }
        int RunsScored() const { return GetStat(StatKey::RunsScored); }
        int SinglesCount() const { return GetStat(StatKey::SinglesCount); }
        int DoublesCount() const { return GetStat(StatKey::DoublesCount); }
        int TriplesCount() const { return GetStat(StatKey::TriplesCount); }
        int HomerunsCount() const { return GetStat(StatKey::HomerunsCount); }
        int RBI() const { return GetStat(StatKey::RBI); }
        int StrikeOuts() const { return GetStat(StatKey::StrikeOuts); }
        int GrandSlams() const { return GetStat(StatKey::GrandSlams); }
        int Strikes() const { return GetStat(StatKey::Strikes); }
        int OutCount() const { return GetStat(StatKey::OutCount); }
        int FielderHitCount() const { return GetStat(StatKey::FielderHitCount); }

        int Hits() const { return SinglesCount() + DoublesCount() + TriplesCount() + HomerunsCount(); }
        // 0 before the first at-bat.
        float BattingAverage() const;
    };

    struct PitcherStats : BasePlayerStats {
        using StatKey = PitcherStatKey;

        PitcherStats();
        explicit PitcherStats(std::string cardId);
        PitcherStats(std::string cardId, std::vector<int> serverStats);

        using BasePlayerStats::IncrementStat;
        void IncrementStat(StatKey key, int delta) { IncrementStat(static_cast<int>(key), delta); }
        int GetStat(StatKey key) const { return GetStatValue(static_cast<int>(key)); }

        int Wins() const { return GetStat(StatKey::Wins); }
        int Losses() const { return GetStat(StatKey::Losses); }
        int PitchCount() const { return GetStat(StatKey::PitchCount); }
        int InningsPitchCount() const { return GetStat(StatKey::InningsPitchCount); }
        int StrikeOuts() const { return GetStat(StatKey::StrikeOuts); }
        int HomeRunsAllowed() const { return GetStat(StatKey::HomeRunsAllowed); }
        int RunsAllowed() const { return GetStat(StatKey::RunsAllowed); }

        int GamesPlayed() const { return Wins() + Losses(); }
        // Both are 0 before the first win or loss.
        float RunsPerGame() const;
        float WinPct() const;
    };

    int score = 0;
    int extraTurns = 0;
    std::vector<int> pointsPerTurn;
    int highestHitStreak = 0;
    PitcherStats pitcherStats;
    vtDictionary<std::string, BatterStats> battersStats;

    static MatchStats Create() { return {}; }
    // Leaves `extraTurns` and `highestHitStreak` as they are.
    void Reset();

    // Does nothing for an empty id, or one that has its row.
    void AddNewBatterStat(const std::string& batterCardId);
    // These two add the batter's row when it is missing. An empty id raises a LookupError.
    BatterStats& GetBatterStats(const std::string& cardId);
    void IncrementBatterStats(const std::string& cardId, BatterStats::StatKey, int delta);
    void IncrementPitcherStat(PitcherStats::StatKey key, int delta) { pitcherStats.IncrementStat(key, delta); }

    int GetBattersStatSum(BatterStats::StatKey) const;
    int Hits() const;
    int GetTurnTotalPoints() const;
    // Never below 0.
    int GetHighestTurnScore() const;

    // The names of a row's columns. The lists are good until Reload.
    static const std::vector<std::string>& BatterStats_GetStatKeyStrings();
    static const std::vector<std::string>& PitcherStats_GetStatKeyStrings();
    static void Reload();

    static void MarkFields(Marks<MatchStats>&);
};

BOOST_DESCRIBE_STRUCT(MatchStats::BasePlayerStats, (), (cardId, stats))
BOOST_DESCRIBE_STRUCT(MatchStats::BatterStats, (MatchStats::BasePlayerStats), ())
BOOST_DESCRIBE_STRUCT(MatchStats::PitcherStats, (MatchStats::BasePlayerStats), ())
BOOST_DESCRIBE_STRUCT(MatchStats, (), (score, extraTurns, pointsPerTurn, highestHitStreak, pitcherStats, battersStats))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::MatchStats>();

/*
 * Holds the crate queues by type, the progress towards a home run crate, the slots for match win
 * crates and the ad bonus crate. Create sizes the slots and then calls FixUp, which adds only the
 * queues that are absent. FixUp can therefore run again on loaded state without resetting the time
 * of a queue.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/base/DateTime.h"

namespace GameServer {

struct TuningData;

struct CrateStateData {
    enum class AdBonusCrateSourceType { Invalid, Free, MatchWin, ForceMatchWin, HomeRun, Debug };
    BOOST_DESCRIBE_NESTED_ENUM(AdBonusCrateSourceType, Invalid, Free, MatchWin, ForceMatchWin, HomeRun, Debug)

    // The queue of one type of crate.
    struct Crates {
        std::vector<std::string> crates;
        // For a new queue this lies in the past by one wait for each starting crate: with a wait
        // of 4 hours and 2 starting crates, it is 8 hours before now.
        DateTime prevTime;
        int openedCrateCount = 0;
    };

    struct HomeRunCrateState {
        int Progress = 0;
    };

    struct MatchWinCrateState {
        std::string UID;
        std::string Key;
        std::string PoolKey;
        DateTime TimeStarted;
        double SecondsReduced = 0;
        int ExtraCards = 0;
        CurrencyDict BaseSkipCost;
        TimeSpan BaseUnlockTime;
        int Division = 1;
    };

    static constexpr int NUM_SLOTS = 4;

    vtDictionary<std::string, Crates> CrateQueues;
    HomeRunCrateState HomeRunCrate;
    // Create makes NUM_SLOTS default entries. FixUp leaves the length alone.
    std::vector<MatchWinCrateState> MatchCrates;
    int MatchWinCratesReceived = 0;
    std::string AdBonusCrateKey;
    AdBonusCrateSourceType AdBonusCrateSourceKeyword = AdBonusCrateSourceType::Invalid;

    static CrateStateData Create(const TuningData&);
    // Gives each tuned type a queue. Those of types that are no longer tuned stay.
    void FixUp(const TuningData&);
};
BOOST_DESCRIBE_STRUCT(CrateStateData::Crates, (), (crates, prevTime, openedCrateCount))
BOOST_DESCRIBE_STRUCT(CrateStateData::HomeRunCrateState, (), (Progress))
BOOST_DESCRIBE_STRUCT(CrateStateData::MatchWinCrateState, (),
                      (UID, Key, PoolKey, TimeStarted, SecondsReduced, ExtraCards, BaseSkipCost, BaseUnlockTime,
                       Division))
BOOST_DESCRIBE_STRUCT(CrateStateData, (),
                      (CrateQueues, HomeRunCrate, MatchCrates, MatchWinCratesReceived, AdBonusCrateKey,
                       AdBonusCrateSourceKeyword))

} // namespace GameServer

/*
 * Describes what crates contain, how they are scheduled and what it takes to open them. The
 * dictionaries are mostly keyed by strings; a CrateTemplate leads on to CrateRewards, which mixes
 * fixed amounts, ranges and chances. These types only hold the numbers: drawing lots and adding up
 * is left to the code that reads them.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "client/rules/economy/CardRarities.h"
#include "engine/base/TimeSpan.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct CrateTuningData {
    struct CrateType {
        TimeSpan WaitTime;
        int StartCrates = 0;
        int QueueSize = 0;
        std::vector<std::string> ByDivision;
    };

    // Same shape as ChanceTokenData except that the name is a card id, so a change to one may
    // concern the other.
    struct ChanceCardsData {
        double Chance = 0;
        std::string CardId;
        std::vector<int> Grant;
    };

    struct ChanceTokenData {
        double Chance = 0;
        std::string Token;
        std::vector<int> Grant;
    };

    // Three ways to name cards stand side by side: by rarity, by id with a number, and by chance;
    // one crate may fill more than one.
    struct CardDrops {
        vtDictionary<CardRarities, int> Random;
        std::vector<std::pair<std::string, int>> ByCardId;
        std::vector<ChanceCardsData> ChanceCards;
    };

    struct CrateRewards {
        Section<CardDrops> Cards;
        // The least and the most of each currency.
        vtDictionary<std::string, std::pair<int, int>> CurrencyRandom;
        // Exact amounts, whereas CurrencyRandom holds ranges: {5, 10} there means at least 5 and
        // at most 10.
        CurrencyDict Currency;
        CurrencyDict Tokens;
        vtDictionary<std::string, int> BatRewards;
        std::vector<ChanceTokenData> ChanceTokens;
    };

    struct CrateTemplate {
        std::string IconAsset;
        int Division = 0;
        // Not an optional, so an override that is not given looks the same as one set to the
        // default TimeSpan.
        TimeSpan UnlockTimeOverride;
        CurrencyDict SkipCostOverride;
        Section<CrateRewards> Rewards;
        std::string OverrideLoc;
    };

    struct CardPool {
        std::optional<std::vector<std::pair<int, int>>> Probabilities;
        std::vector<std::vector<int>> RarityCount;

        // Tests that the list is absent, not that it is empty: a pool with an empty list of
        // probabilities is not guaranteed.
        bool IsGuaranteed() const { return !Probabilities; }
    };

    struct CrateRulesData {
        double NewCardDropChance = 0;
        std::vector<int> CardChunks;
        std::vector<std::pair<int, int>> DropProbabilityByRank;
        vtDictionary<std::string, std::vector<std::pair<int, int>>> ClubLeagueDropSchedule;
    };

    // The three dictionaries use the pool name from DropRates: after drawing {3, "gold"}, "gold"
    // is the key for the crates, the skip cost and the unlock time.
    struct MatchWinCrateData {
        bool Enabled = false;
        // Weight and pool.
        std::vector<std::pair<int, std::string>> DropRates;
        vtDictionary<std::string, std::vector<std::string>> CrateKeyByPool;
        vtDictionary<std::string, CurrencyDict> SkipCostByPool;
        vtDictionary<std::string, TimeSpan> UnlockTimeByPool;
    };

    struct WinTrackData {
        bool Enabled = false;
        int RewardThreshold = 0;
    };

    vtDictionary<std::string, CrateType> CrateTypes;
    vtDictionary<std::string, CrateTemplate> Crates;
    vtDictionary<std::string, std::vector<std::string>> CrateSchedule;
    Section<CrateRulesData> CrateRules;
    std::vector<double> LeagueCardBonus;
    int HomeRunCrateTarget = 10;
    // 1 is neutral, so 7 cards stay 7; a default of 0 would leave none.
    double CardMultiplier = 1;
    bool ApplyCardMultiplierToCardId = false;
    Section<MatchWinCrateData> MatchWin;
    Section<WinTrackData> WinTrack;
};

BOOST_DESCRIBE_STRUCT(CrateTuningData::CrateType, (), (WaitTime, StartCrates, QueueSize, ByDivision))
BOOST_DESCRIBE_STRUCT(CrateTuningData::ChanceCardsData, (), (Chance, CardId, Grant))
BOOST_DESCRIBE_STRUCT(CrateTuningData::ChanceTokenData, (), (Chance, Token, Grant))
BOOST_DESCRIBE_STRUCT(CrateTuningData::CardDrops, (), (Random, ByCardId, ChanceCards))
BOOST_DESCRIBE_STRUCT(CrateTuningData::CrateRewards, (),
                      (Cards, CurrencyRandom, Currency, Tokens, BatRewards, ChanceTokens))
BOOST_DESCRIBE_STRUCT(CrateTuningData::CrateTemplate, (),
                      (IconAsset, Division, UnlockTimeOverride, SkipCostOverride, Rewards, OverrideLoc))
BOOST_DESCRIBE_STRUCT(CrateTuningData::CardPool, (), (Probabilities, RarityCount))
BOOST_DESCRIBE_STRUCT(CrateTuningData::CrateRulesData, (),
                      (NewCardDropChance, CardChunks, DropProbabilityByRank, ClubLeagueDropSchedule))
BOOST_DESCRIBE_STRUCT(CrateTuningData::MatchWinCrateData, (),
                      (Enabled, DropRates, CrateKeyByPool, SkipCostByPool, UnlockTimeByPool))
BOOST_DESCRIBE_STRUCT(CrateTuningData::WinTrackData, (), (Enabled, RewardThreshold))
BOOST_DESCRIBE_STRUCT(CrateTuningData, (),
                      (CrateTypes, Crates, CrateSchedule, CrateRules, LeagueCardBonus, HomeRunCrateTarget,
                       CardMultiplier, ApplyCardMultiplierToCardId, MatchWin, WinTrack))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::CrateTuningData>();

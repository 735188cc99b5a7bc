/*
 * Gathers the tuning of adverts: rewards for watching, chained videos, a bonus after a game, and
 * the limits for banners and interstitials. AdsTuning holds the simple values itself and keeps the
 * four larger groups in Sections. The records carry numbers and switches only, and applying them
 * is left to the code that reads them.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "client/rules/economy/LoginRewardData.h"
#include "engine/base/TimeSpan.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct AdsTuning {
    // Both are plain doubles, not TimeSpans as the refresh timers are, so a reader has to convert
    // before mixing them.
    struct AdReduceSeconds {
        double Seconds = 0;
        double MaxAllowedSeconds = 0;
    };

    // Pairs a count with one reward; ChainDivisionGroup keeps a list of these beside its plain
    // rewards.
    struct RewardTrackData {
        int WatchRequirement = 0;
        LoginRewardData::LoginRewards Reward;
    };

    struct ChainDivisionGroup {
        std::vector<LoginRewardData::LoginRewards> Rewards;
        std::vector<RewardTrackData> RewardTrack;
    };

    // Items leads by string key to a group, and the group holds both reward lists, so one lookup
    // yields both.
    struct ChainVideoTuning {
        TimeSpan ItemRefreshTimer;
        std::vector<std::string> ItemsPerDivision;
        vtDictionary<std::string, ChainDivisionGroup> Items;
    };

    // Multiplier starts at 0, not at the neutral 1, so data that sets Enabled alone leaves 50
    // times the multiplier at 0.
    struct PostGameBonusAdOfferData {
        bool Enabled = false;
        double Multiplier = 0;
        int MinGP = 0;
    };

    struct BannerAdTuning {
        bool Active = false;
        double MinAge = 0;
        int MinGP = 0;
        int MaxIAP = 0;
        std::vector<std::string> ActivePlacements;
    };

    struct InterstitialAdTuning {
        bool Active = false;
        double InitialTime = 0;
        double BetweenTime = 0;
        int BetweenGameCount = 0;
    };

    bool ShouldShowIDFAPrompt = false;
    bool DayOneGoalOverrideVideoTab = false;
    float AdBonusCrateChance = 0;
    float AdViewMultiplier = 0;
    TimeSpan AdViewMultiplierRefreshTimer;
    vtDictionary<std::string, CurrencyDict> Rewards;
    vtDictionary<std::string, AdReduceSeconds> MatchWinCrateSecondsToReduce;
    Section<ChainVideoTuning> ChainVideoRewards;
    Section<PostGameBonusAdOfferData> PostGameBonusAdOffer;
    Section<BannerAdTuning> BannerAds;
    Section<InterstitialAdTuning> InterstitialAds;
    std::string TapJoyOfferwall;
    bool EnableEndMatchRewardMultiplier = false;
    std::string AdPassOfferID;
};

// A member left out of these lists still compiles but stays unseen by code that walks the
// description, so a new field belongs in both places.
BOOST_DESCRIBE_STRUCT(AdsTuning::AdReduceSeconds, (), (Seconds, MaxAllowedSeconds))
BOOST_DESCRIBE_STRUCT(AdsTuning::RewardTrackData, (), (WatchRequirement, Reward))
BOOST_DESCRIBE_STRUCT(AdsTuning::ChainDivisionGroup, (), (Rewards, RewardTrack))
BOOST_DESCRIBE_STRUCT(AdsTuning::ChainVideoTuning, (), (ItemRefreshTimer, ItemsPerDivision, Items))
BOOST_DESCRIBE_STRUCT(AdsTuning::PostGameBonusAdOfferData, (), (Enabled, Multiplier, MinGP))
BOOST_DESCRIBE_STRUCT(AdsTuning::BannerAdTuning, (), (Active, MinAge, MinGP, MaxIAP, ActivePlacements))
BOOST_DESCRIBE_STRUCT(AdsTuning::InterstitialAdTuning, (), (Active, InitialTime, BetweenTime, BetweenGameCount))
BOOST_DESCRIBE_STRUCT(AdsTuning, (),
                      (ShouldShowIDFAPrompt, DayOneGoalOverrideVideoTab, AdBonusCrateChance, AdViewMultiplier,
                       AdViewMultiplierRefreshTimer, Rewards, MatchWinCrateSecondsToReduce, ChainVideoRewards,
                       PostGameBonusAdOffer, BannerAds, InterstitialAds, TapJoyOfferwall,
                       EnableEndMatchRewardMultiplier, AdPassOfferID))

} // namespace GameServer

// Keeps including files from instantiating TypeOf themselves; the program needs one explicit
// instantiation to link against.
extern template const engine::Type& engine::TypeOf<GameServer::AdsTuning>();

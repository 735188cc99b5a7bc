#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// The purchase catalogue.
struct IAPTuningData {
    struct IAPBatData {
        int Count = 0;
        bool VisibleInOffer = false;
    };

    // What a purchase and one day of a multi-day purchase can both give.
    struct Contents {
        CurrencyDict CurrencyRewards;
        CurrencyDict TokenRewards;
        CurrencyDict TokenChanceRewards;
        std::string CrateKey;
        vtDictionary<std::string, IAPBatData> BatRewards;
        vtDictionary<std::string, int> Crates;
    };

    struct IAPMultiDayData : Contents {
        std::string DisplayItem;
    };

    struct IAPData : Contents {
        std::string Product;
        double Price = 0;
        std::string VisualKey;
        // Only a multi-day product has it.
        std::optional<std::vector<IAPMultiDayData>> DailyRewardsList;
        bool AdPass = false;
        vtDictionary<std::string, int> Boosts;
        bool NewPlayer = false;
    };

    vtDictionary<std::string, IAPData> Items;
};

BOOST_DESCRIBE_STRUCT(IAPTuningData::IAPBatData, (), (Count, VisibleInOffer))
BOOST_DESCRIBE_STRUCT(IAPTuningData::Contents, (),
                      (CurrencyRewards, TokenRewards, TokenChanceRewards, CrateKey, BatRewards, Crates))
BOOST_DESCRIBE_STRUCT(IAPTuningData::IAPMultiDayData, (IAPTuningData::Contents), (DisplayItem))
BOOST_DESCRIBE_STRUCT(IAPTuningData::IAPData, (IAPTuningData::Contents),
                      (Product, Price, VisualKey, DailyRewardsList, AdPass, Boosts, NewPlayer))
BOOST_DESCRIBE_STRUCT(IAPTuningData, (), (Items))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::IAPTuningData>();

#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/base/TimeSpan.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct StoreTuningData {
    struct CurrencyConversionItem {
        std::string VisualKey;
        CurrencyDict Cost;
        CurrencyDict Rewards;
    };

    struct CrateItem {
        CurrencyDict Cost;
        std::string CrateKey;
    };

    struct CardOfferTuningData {
        TimeSpan Interval;
        TimeSpan Offset;
        std::vector<int> MaxCardDivisionByTrophyCount;
    };

    struct BatOfferData {
        std::vector<std::string> Bats;
        std::vector<int> MultipleOptions;
        std::vector<float> MultipleDiscount;
        vtDictionary<std::string, int> FTUEFreeBats;
    };

    struct JerseyOfferData {
        std::vector<std::string> Jerseys;
        std::vector<int> MultipleOptions;
        std::vector<float> MultipleDiscount;
    };

    std::vector<std::string> OfferCurrencySectionOrder;
    std::vector<std::string> EventTokenItemsOnDisplay;
    std::vector<std::string> PremiumTokenItemsOnDisplay;
    std::vector<std::string> CurrencyConversionItemsOnDisplay;
    std::vector<std::string> IAPItemsOnDisplay;
    std::vector<std::string> CardPackPriority;
    std::vector<std::vector<std::string>> CrateItemsPerDivision;
    vtDictionary<std::string, CurrencyConversionItem> CurrencyConversionItems;
    vtDictionary<std::string, CrateItem> CrateItems;
    Section<CardOfferTuningData> CardOffers;
    Section<BatOfferData> BatOffers;
    Section<JerseyOfferData> JerseyOffers;
};

BOOST_DESCRIBE_STRUCT(StoreTuningData::CurrencyConversionItem, (), (VisualKey, Cost, Rewards))
BOOST_DESCRIBE_STRUCT(StoreTuningData::CrateItem, (), (Cost, CrateKey))
BOOST_DESCRIBE_STRUCT(StoreTuningData::CardOfferTuningData, (), (Interval, Offset, MaxCardDivisionByTrophyCount))
BOOST_DESCRIBE_STRUCT(StoreTuningData::BatOfferData, (), (Bats, MultipleOptions, MultipleDiscount, FTUEFreeBats))
BOOST_DESCRIBE_STRUCT(StoreTuningData::JerseyOfferData, (), (Jerseys, MultipleOptions, MultipleDiscount))
BOOST_DESCRIBE_STRUCT(StoreTuningData, (),
                      (OfferCurrencySectionOrder, EventTokenItemsOnDisplay, PremiumTokenItemsOnDisplay,
                       CurrencyConversionItemsOnDisplay, IAPItemsOnDisplay, CardPackPriority, CrateItemsPerDivision,
                       CurrencyConversionItems, CrateItems, CardOffers, BatOffers, JerseyOffers))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::StoreTuningData>();

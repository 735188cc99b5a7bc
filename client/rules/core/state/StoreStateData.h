/*
 * Keeps the state of the store: a timed set of card offers, the sales offers, their cool-downs and
 * a list of triggers. An offer and its cool-down share a group id but sit in separate tables, so
 * either can exist without the other. Triggers builds the event names as plain text.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/tuning/SpecialOfferTuningData.h"
#include "engine/base/DateTime.h"

namespace GameServer {

struct StoreStateData {
    struct CardOffers {
        struct Card {
            std::string id;
            int purchaseCount = 0;
        };

        DateTime StartTime;
        // No end time is kept; it has to be worked out from StartTime and this span.
        TimeSpan Duration;
        // Starts with five empty slots. An empty slot still holds its place, so the other cards
        // keep their index; check a slot for a value before reading it.
        std::vector<std::optional<Card>> Cards = std::vector<std::optional<Card>>(5);
    };

    struct SalesOffer {
        // The names of the happenings that start an offer.
        struct Triggers {
            // UnlockDivision(3) gives "UnlockDivision_3". Names are plain strings, so build them
            // here rather than by hand, or a small difference in spelling would keep two from
            // matching.
            static std::string UnlockDivision(int division) { return "UnlockDivision_" + std::to_string(division); }
            static std::string MatchLoseDivision(int division)
            {
                return "MatchLoseDivision_" + std::to_string(division);
            }
            static std::string ActiveOffer(const std::string& id) { return "ActiveOffer_" + id; }
            // Takes text, unlike the division helpers, so a caller with a number has to convert it
            // first.
            static std::string UnlockTeamLevel(const std::string& id) { return "UnlockTeamLevel_" + id; }
            static std::string PopularGearTrigger() { return "PopularGearTrigger"; }
        };

        SpecialOfferTuningData::SpecialOffer offer;
        int AvailableForPurchase = 0;
        std::string Type;
        // This flag and the next two have three states: true, false and not given. Testing the
        // optional itself is true even when it holds false, so read the value, for example with
        // value_or(false).
        std::optional<bool> PurchaseAllOffers;
        std::optional<bool> IsMultiOffer;
        std::optional<bool> IsTripleOffer;
        DateTime StartTime;
        DateTime LastDisplayTime;
        vtDictionary<std::string, int64_t> OfferProducts;
        // The node dialect does not read these three.
        std::optional<int> AvailableForPurchaseBuyAll;
        std::optional<int> BuyAllPurchased;
        // A plain string, so a missing value shows as empty, while the two numbers above can be
        // unset.
        std::string BuyAllOfferIAP;

        static void MarkFields(Marks<SalesOffer>&);
    };

    // Unset while there is no set of cards, which differs from a set whose five slots are empty.
    std::optional<CardOffers> cardOffers;
    // Both by the id of the offer's group.
    vtDictionary<std::string, SalesOffer> salesOffers;
    vtDictionary<std::string, DateTime> salesOffersCoolDown;
    std::vector<std::string> salesOfferTriggers;
};
BOOST_DESCRIBE_STRUCT(StoreStateData::CardOffers::Card, (), (id, purchaseCount))
BOOST_DESCRIBE_STRUCT(StoreStateData::CardOffers, (), (StartTime, Duration, Cards))
BOOST_DESCRIBE_STRUCT(StoreStateData::SalesOffer, (),
                      (offer, AvailableForPurchase, Type, PurchaseAllOffers, IsMultiOffer, IsTripleOffer, StartTime,
                       LastDisplayTime, OfferProducts, AvailableForPurchaseBuyAll, BuyAllPurchased, BuyAllOfferIAP))
BOOST_DESCRIBE_STRUCT(StoreStateData, (), (cardOffers, salesOffers, salesOffersCoolDown, salesOfferTriggers))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::StoreStateData::SalesOffer>();

#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/Section.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct SpecialOfferTuningData {
    struct SpecialOffer {
        std::string IAP;
        std::string BundleId;
        std::string VisualKey;
        std::string DescSubs;
        std::string Title;
        // Only the tuning gives it: an offer that a rule module answers has none.
        std::string HubTitle;
        std::string Message;
        std::string Description;
        int ValueBadgeNumber = 0;
        std::string ValueBadge;
        int StrikethroughPrice = 0;

        static void MarkFields(Marks<SpecialOffer>&);
    };

    struct SpecialOfferGroup {
        std::string Type;
        std::string Trigger;
        std::string TimeType;
        DateTime StartTime;
        TimeSpan Duration;
        TimeSpan CoolDown;
        TimeSpan DisplayCoolDown;
        std::vector<DateTime> ScheduledRepeat;
        std::vector<SpecialOffer> Offers;
        Section<SpecialOffer> BuyAllOffer;
        std::optional<int> BuyAllPurchaseLimit;
        int PurchaseLimit = 0;
        int PrimaryOfferIndex = 0;
        bool UseMaxIAP = false;
        bool ShowPrimaryOnly = false;
        // 20 when the document leaves it out.
        int MinGP = 0;
        bool AdPass = false;
        bool Hidden = false;
        bool HideMiniDisplay = false;

        static void MarkFields(Marks<SpecialOfferGroup>&);
    };

    vtDictionary<std::string, SpecialOfferGroup> SpecialOffers;
    std::vector<std::string> ActiveOffers;

    // The key of the last group with an offer whose `member` is that product.
    std::optional<std::string> LastGroupSelling(std::string SpecialOffer::* member, std::string_view product) const;
};

BOOST_DESCRIBE_STRUCT(SpecialOfferTuningData::SpecialOffer, (),
                      (IAP, BundleId, VisualKey, DescSubs, Title, HubTitle, Message, Description, ValueBadgeNumber,
                       ValueBadge, StrikethroughPrice))
BOOST_DESCRIBE_STRUCT(SpecialOfferTuningData::SpecialOfferGroup, (),
                      (Type, Trigger, TimeType, StartTime, Duration, CoolDown, DisplayCoolDown, ScheduledRepeat, Offers,
                       BuyAllOffer, BuyAllPurchaseLimit, PurchaseLimit, PrimaryOfferIndex, UseMaxIAP, ShowPrimaryOnly,
                       MinGP, AdPass, Hidden, HideMiniDisplay))
BOOST_DESCRIBE_STRUCT(SpecialOfferTuningData, (), (SpecialOffers, ActiveOffers))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::SpecialOfferTuningData>();

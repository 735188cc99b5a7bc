#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct TeamDonation {
    int64_t Donation = 0;
};
BOOST_DESCRIBE_STRUCT(TeamDonation, (), (Donation))

// One club member's open request for copies of a card.
struct DonationRequest {
    // In unix seconds.
    int64_t StartTime = 0;
    int64_t Request = 0;
    int64_t RequestFilled = 0;
    int64_t MinimumDonation = 0;
    int64_t MaxDonationPercent = 0;
    std::string CardId;
    // By the donor's team id.
    vtDictionary<std::string, TeamDonation> Donations;

    DateTime GetStartTime() const { return DateTime::FromUnixSeconds(static_cast<double>(StartTime)); }
};
BOOST_DESCRIBE_STRUCT(DonationRequest, (),
                      (StartTime, Request, RequestFilled, MinimumDonation, MaxDonationPercent, CardId, Donations))

} // namespace GameServer

#pragma once

#include <optional>
#include <string>

namespace platform {

// What the ad network tells of one ad that was shown.
struct AdImpression {
    // In dollars.
    std::optional<double> revenue;
    std::string instanceId;
    std::string instanceName;
    std::string auctionId;
    std::string adNetwork;
    std::string placement;
    std::string adUnit;
};

} // namespace platform

#pragma once

#include <string>

namespace Purchasing {

// Something that the platform's store sells for real money.
struct Product {
    struct Definition {
        std::string id;
    };

    struct Metadata {
        std::string isoCurrencyCode;
        std::string localizedPriceString;
    };

    Definition definition;
    Metadata metadata{};
    // Once it is bought: a JSON object with "Store", "TransactionID" and "Payload".
    std::string receipt{};
    std::string transactionID{};
};

} // namespace Purchasing

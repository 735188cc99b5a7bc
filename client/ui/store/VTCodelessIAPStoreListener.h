#pragma once

#include "client/common/NotYetBuilt.h"

#include <optional>
#include <string>

// The game's side of the platform's store. So far it has only what a price asks for.
class VTCodelessIAPStoreListener {
public:
    struct Product {
        std::string localizedPriceString;
    };

    // Whether the platform's store has been initialised.
    static bool HasStoreController() { return NotYetBuilt("VTCodelessIAPStoreListener.StoreController"), false; }

    static std::optional<Product> GetProduct(const std::string& /*productId*/)
    {
        NotYetBuilt("VTCodelessIAPStoreListener.GetProduct");
        return std::nullopt;
    }
};

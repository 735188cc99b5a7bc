#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/ui/crates/RevealCallback.h"

// The purchases that are offered on the way into a match.

class StoreItemPurchasePopupScreen {
public:
    // The callback follows the reveal of this one purchase, and is dropped when the popup closes without it.
    static void ShowAimBat(const std::string& /*batId*/, const RevealCallback& /*OverridePurchaseCallback*/)
    {
        NotYetBuilt("StoreItemPurchasePopupScreen.ShowAimBat");
    }
};

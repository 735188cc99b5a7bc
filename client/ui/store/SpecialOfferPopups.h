#pragma once

#include "client/common/NotYetBuilt.h"
#include "engine/base/Event.h"

// An offer for money.
class SpecialOfferPurchasePopupScreen {
public:
    static void Show(const std::string& /*offerId*/, int /*index*/, bool /*showBg*/, const Callback<>& /*onSuccess*/)
    {
        NotYetBuilt("SpecialOfferPurchasePopupScreen.Show");
    }
};

// One day's share of an offer that was bought.
class ClaimMultiDayRewardPopupScreen {
public:
    static void Show(const std::string& /*offerId*/, int /*dayIndex*/, const Callback<>& /*actionToProceed*/)
    {
        NotYetBuilt("ClaimMultiDayRewardPopupScreen.Show");
    }
};

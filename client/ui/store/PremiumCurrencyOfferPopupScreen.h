#pragma once

#include "client/rules/core/CurrencyDict.h"

// Offers the smallest pack of gems that covers a price.
class PremiumCurrencyOfferPopupScreen {
public:
    static void Show(const GameServer::CurrencyDict& currencyRequired);
};

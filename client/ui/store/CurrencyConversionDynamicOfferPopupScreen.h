#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "engine/base/Event.h"

// Offers the coins that are missing for gems. The action runs only once they are bought.
class CurrencyConversionDynamicOfferPopupScreen {
public:
    static void Show(const GameServer::CurrencyDict& /*currencyRequired*/, const Callback<>& /*actionToProceed*/)
    {
        NotYetBuilt("CurrencyConversionDynamicOfferPopupScreen.Show");
        GenericPopupScreen::Show("COINS_SHORT_TITLE", "COINS_SHORT_MESSAGE", false, false);
    }
};

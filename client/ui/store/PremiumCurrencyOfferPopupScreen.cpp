#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"

void PremiumCurrencyOfferPopupScreen::Show(const GameServer::CurrencyDict& currencyRequired)
{
    NotYetBuilt("PremiumCurrencyOfferPopupScreen.Show");
    // A purchase that failed for want of a connection ends here, too.
    if (!GameServerManager::GetGameStateApi()->Currency().CanAfford(currencyRequired))
        GenericPopupScreen::Show("PREMIUM_CURRENCY_OFFER_TITLE", "DIALOG_NOT_ENOUGH_GEMS", false, false);
}

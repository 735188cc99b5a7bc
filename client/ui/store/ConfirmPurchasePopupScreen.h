#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/ui/store/Purchases.h"

// Shows one item of the store with its price, and sells it. A caller sets its callback after the entry point.
class ConfirmPurchasePopupScreen {
public:
    using Key = const std::string&;

    static void ShowIAP(const Purchases::IAPProduct&, std::optional<GameServer::CurrencyType>)
    {
        NotYetBuilt("ShowIAP");
    }
    static void ShowCoin(Key) { NotYetBuilt("ShowCoin"); }
    static void ShowEventTokens(Key) { NotYetBuilt("ShowEventTokens"); }
    static void ShowPremiumTokens(Key) { NotYetBuilt("ShowPremiumTokens"); }
    static void ShowCrate(Key) { NotYetBuilt("ShowCrate"); }
    static void ShowBats(Key, int /*optionIndex*/) { NotYetBuilt("ShowBats"); }

    static void SetSuccessIAPCallback(Callback<Key, const Purchases::IAPResult&, Vector3>) {}
    static void SetSucessfullCoinCallback(Callback<Key, const Purchases::Conversion&, Vector3>) {}
    static void SetSucessfullCrateCallback(Callback<Key, const Purchases::Rewards&>) {}
    static void SetSucessfullBatsCallback(Callback<Key, int /*optionIndex*/, const GameServer::Purchase&>) {}
};

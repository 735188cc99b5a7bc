#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/CurrencyType.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/PendingReward.h"
#include "engine/base/Event.h"

// Asks before a purchase for money.
class ConfirmPurchasePopupScreen {
public:
    static void Show(const GameServer::IAPFunctions::IAPProduct&, std::optional<GameServer::CurrencyType>,
                     const Callback<const GameServer::PendingReward::IAPResult&>& /*onSuccess*/)
    {
        NotYetBuilt("ConfirmPurchasePopupScreen.Show");
    }
};

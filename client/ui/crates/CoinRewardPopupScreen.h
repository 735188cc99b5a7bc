#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/ui/framework/GameMenu.h"

class CurrencyHeaderWidget;

// Announces currency that the player has just received. One that is shown while another is up waits for its turn.
class CoinRewardPopupScreen : public GamePopup<CoinRewardPopupScreen> {
public:
    // The counter holds the gain back, and counts it up when the popup has closed. The message is a term, or empty.
    static void Show(int64_t delta, Ref<CurrencyHeaderWidget> currencyWidget, const std::string& MessageTextId = {});
    static void Show(GameServer::CurrencyType, int64_t delta, const std::string& MessageTextId = {});
    // For the reward that was shown last. It runs once, after the close and the count-up.
    static void SetOnCloseAction(const Callback<>&);
    static void Reset() { SetOnCloseAction({}); }

private:
    BOOST_DESCRIBE_CLASS(CoinRewardPopupScreen, (GamePopup), (), (), ())
};

#pragma once

#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

// The shipped offers, whatever the player has reached.
namespace Offers {

// With all others of its trigger. They count as seen, so the hub opens none.
inline void Start(const std::string& offerId)
{
    const GameServer::StoreFunctions store = GameStage::State()->Store();
    RulesStage::Do("Debug_RefreshStoreOffers", false, store.GetSalesOfferTrigger(offerId));
    std::vector<std::string> forMoney, forGems, unseen;
    store.ShouldDisplaySpecialOffers(Clock::UtcNow(), forMoney, forGems, unseen);
    for (const std::string& id : unseen)
        RulesStage::Do("DisplaySalesOffer", id);
}

inline void Open(const std::string& offerId)
{
    Start(offerId);
    SpecialOfferPurchasePopupScreen::Show(offerId, -1, true, {});
}

// Twenty gems for each win.
inline void FillBank(int wins)
{
    Start("gem_bank");
    for (int win = 0; win < wins; ++win)
        RulesStage::WinMatch();
}

} // namespace Offers

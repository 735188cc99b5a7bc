#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/PendingReward.h"
#include "engine/base/Event.h"
#include "engine/math/Vector.h"

class CurrencyButton;

// The road of a purchase, for every screen that sells: price, payment, claim, and what the player is told on the way.
// It holds IAPManager's handlers for the time of one payment, so no screen sets or clears them. The answers may come
// after the screen is gone: give each callback its owner.
namespace Purchases {

using IAPProduct = GameServer::IAPFunctions::IAPProduct;
using IAPResult = GameServer::PendingReward::IAPResult;
using Rewards = std::optional<GameServer::GrantedRewards>;
using Conversion = GameServer::CommandApi::Store::PurchaseCurrencyConversionItem::Result;

// "Pending" while a payment is deferred and "..." until the store has the product, both disabled. Then the price,
// disabled unless it is purchasable. A button that is given another product meanwhile shows that one's.
void ShowPrice(Ref<CurrencyButton>, const IAPProduct&, bool purchasable = true);

// Takes the money behind the loading screen. False, and no callback, when the game is offline or the store lacks the
// product. Otherwise one of the two comes; `onUnpaid` is followed by the dialog that says "pending" or "failed".
bool Pay(const IAPProduct&, const Callback<const std::string& /*tuningKey*/, const IAPResult&>& onPaid,
         const Callback<>& onUnpaid);

// Claims a pending reward behind the loading screen, reloads the player and reports the claim. A failure ends in the
// dialog that reboots, and `onFailed` comes instead.
void Claim(const std::string& pendingRewardId, const Callback<const Rewards&>& onClaimed,
           const Callback<>& onFailed = {}, bool reportsClaim = true);

struct OfferHandlers {
    // The goods are the player's: close the offer, then reveal them.
    Callback<const std::string& /*pendingRewardId*/, const Rewards&> onClaimed{};
    // The payment failed or is deferred, or the claim failed. The player is told which.
    Callback<> onAbandoned{};
    // Off for an offer that has a report of its own.
    bool reportsClaim = true;
};

// Pay and Claim, for a product that can still be bought; of any other it only tells the player.
void BuyOffer(const IAPProduct&, const OfferHandlers&);
// The same for one that costs nothing.
void ClaimFreeOffer(const IAPProduct&, const OfferHandlers&);

// Claims a pack of currency that is paid for and flies it into the header.
void OnIAPPurchaseCallback(const std::string& key, const IAPResult&, Vector3 presentStartPosition,
                           GameServer::CurrencyType);
// Flies a pack that was bought for gems into the header.
void OnCurrencyPurchaseCallback(const std::string& key, const Conversion&, Vector3 presentStartPosition,
                                GameServer::CurrencyType);
// What the vendor says to a purchase of this currency.
void PlayVendorLine(GameServer::CurrencyType);
// The vendor's line, and the flight into the header.
void PresentCurrency(GameServer::CurrencyType, int64_t amount, Vector3 startPosition, bool forceShow);

// For a purchase that the rules have refused.
void ShowRefusal();
// "Buy this for ...?", with each currency of the price.
std::string ConfirmationText(const GameServer::CurrencyDict& price);
// Each currency of the price that the player is short of, with the missing amount.
std::string ShortfallText(const GameServer::CurrencyDict& price);
// Names what is missing of the price, and offers the way to the store's gems.
void ShowNotEnough(const GameServer::CurrencyDict& price);

} // namespace Purchases

#pragma once

#include "engine/base/Event.h"
#include "platform/purchasing/Product.h"

#include <boost/describe/enum.hpp>

#include <optional>

namespace Purchasing {

BOOST_DEFINE_ENUM_CLASS(FailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
                        SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

// These two refuse a purchase because an earlier one of the product is paid for and not yet confirmed.
inline bool MeansAnOpenTransaction(FailureReason reason)
{
    return reason == FailureReason::ExistingPurchasePending || reason == FailureReason::DuplicateTransaction;
}

enum class ProductType { Consumable, NonConsumable, Subscription };
// Complete confirms the transaction.
enum class ProcessingResult { Complete, Pending };

struct CatalogItem {
    std::string id;
    ProductType type = ProductType::Consumable;
    // For a store that has no price list of its own.
    double dollarCost = 0;
};

using Catalog = std::vector<CatalogItem>;

// The store calls it on the main thread, and never from within a call to the store.
class StoreListener : public engine::Tracked {
public:
    virtual void OnInitialized() = 0;
    virtual void OnInitializeFailed(const std::string& reason, const std::string& message) = 0;
    // A product that is paid for, with its receipt. It comes again after each initialisation until it is confirmed.
    virtual ProcessingResult ProcessPurchase(const Product&) = 0;
    virtual void OnPurchaseFailed(const Product&, FailureReason) = 0;
    // Somebody else has yet to approve the payment.
    virtual void OnDeferredPurchase(const Product&) {}

protected:
    ~StoreListener() = default;
};

// The platform's store, which takes real money.
class AppStore {
public:
    static AppStore& Current();
    static void Install(std::unique_ptr<AppStore>);
    virtual ~AppStore() = default;

    // The store talks to one listener: the last.
    virtual void Initialize(StoreListener&, const Catalog&) = 0;
    virtual std::optional<Product> GetProduct(const std::string& id) const = 0;
    virtual void InitiatePurchase(const std::string& id) = 0;
    // Its own question is in front of the game, and the player may take his time.
    virtual bool IsAskingThePlayer() const = 0;
    virtual bool IsPurchasedProductDeferred(const std::string& id) const = 0;
    // The goods are handed over, and the store may forget the transaction.
    virtual void ConfirmPendingPurchase(const Product&) = 0;
    // Delivers the open transactions again.
    virtual void RestoreTransactions(engine::Callback<bool /*success*/>) = 0;
};

} // namespace Purchasing

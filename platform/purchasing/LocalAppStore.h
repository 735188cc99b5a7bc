#pragma once

#include "platform/purchasing/AppStore.h"
#include "platform/stand_in/StandIn.h"

namespace Purchasing {

class PaymentSheet;

// Sells for test money. Like a real store it keeps every transaction until the game confirms it, in a file that the
// game's data does not include, and sells no product twice meanwhile.
class LocalAppStore final : public AppStore, public platform::StandIn {
public:
    enum class Payment { Sheet, Paid, PaidWithBadReceipt, Declined, Deferred, Never };

    LocalAppStore();

    void Initialize(StoreListener&, const Catalog&) override;
    std::optional<Product> GetProduct(const std::string& id) const override;
    void InitiatePurchase(const std::string& id) override;
    bool IsAskingThePlayer() const override;
    bool IsPurchasedProductDeferred(const std::string& id) const override;
    void ConfirmPendingPurchase(const Product&) override;
    void RestoreTransactions(engine::Callback<bool>) override;

    // What a parent does for a child.
    void ApproveDeferredPayments();
    size_t OpenTransactions() const { return m_open.size(); }

    // The player is asked in a sheet. A test may choose otherwise, for all purchases from then on.
    Payment payment = Payment::Sheet;

private:
    struct Transaction {
        std::string id;
        bool isDeferred = false;
    };

    void Ask(const std::string& productId);
    void Charge(const std::string& productId, Transaction);
    void Deliver(const std::string& productId);
    void DeliverAll();
    void Fail(const std::string& productId, FailureReason);
    std::string NewTransactionId();

    void Load();
    bool Save() const;

    engine::Ref<StoreListener> m_listener;
    engine::Ref<PaymentSheet> m_sheet;
    Catalog m_catalog;
    // By product.
    engine::OrderedMap<std::string, Transaction> m_open;
    int64_t m_sales = 0;
};

} // namespace Purchasing

#pragma once

#include "client/common/Singleton.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/PendingReward.h"
#include "client/ui/store/VTCodelessIAPStoreListener.h"

namespace GameEvents {
struct BootCompleteEvent;
}

// Takes a purchase for money from the store's receipt to a pending reward in the rules. A transaction is confirmed only
// once the rules hold its reward or have refused it for good; until then the store delivers it again after each boot.
// Screens buy through Purchases.h.
class IAPManager : public PersistentSingleton<IAPManager> {
public:
    using PurchaseSuccessHandler =
        Callback<const std::string& /*tuningKey*/, const GameServer::PendingReward::IAPResult&>;
    // The payment is deferred, or its receipt has not reached the backend.
    using PurchasePendingHandler = Callback<const std::string& /*productId*/>;
    using PurchaseFailHandler = Callback<const std::string& /*productId*/, StoreFailureReason>;

    // They replace the last ones, and hear of every product.
    void AddPurchaseHandlers(PurchaseSuccessHandler onSuccess, PurchasePendingHandler onPending,
                             PurchaseFailHandler onFail);
    void RemovePurchaseHandlers() { AddPurchaseHandlers({}, {}, {}); }

    // Ends in one of the handlers, perhaps within the call, unless the store stays silent.
    void InitiatePurchase(const GameServer::IAPFunctions::IAPProduct&);

private:
    using Product = Purchasing::Product;

    void OnAwake() override;
    void OnBootComplete(const GameEvents::BootCompleteEvent&) { StartTheStore(); }
    void StartTheStore();

    void OnPurchasePending(const Product&);
    void OnPurchaseFailed(const Product&, StoreFailureReason);
    void OnPurchaseComplete(const Product&);
    void RegisterIAP(const Product&, const Callback<std::optional<bool>>& onVerdict);
    void OnNimbusValidatePurchase(const Product&, std::optional<bool> isValid);
    void Complete(const Product&);
    void Refuse(const Product&);

    Ref<VTIAPListener> m_purchaseListener;

    PurchaseSuccessHandler m_purchaseSuccessHandler;
    PurchasePendingHandler m_purchasePendingHandler;
    PurchaseFailHandler m_purchaseFailHandler;

    BOOST_DESCRIBE_CLASS(IAPManager, (PersistentSingleton), (), (), (m_purchaseListener))
};

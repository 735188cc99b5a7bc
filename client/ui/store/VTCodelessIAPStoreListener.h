#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "platform/purchasing/AppStore.h"

using StoreFailureReason = Purchasing::FailureReason;

// Turns what the platform's store reports into events, while it is enabled.
class VTIAPListener : public Component {
public:
    Purchasing::ProcessingResult ProcessPurchase(const Purchasing::Product&);

    // Off, a paid transaction stays open until somebody confirms it.
    bool consumePurchase = true;
    bool keepAcrossScenes = false;

    Event<const Purchasing::Product&> onPurchaseComplete;
    Event<const Purchasing::Product&> onPurchasePending;
    Event<const Purchasing::Product&, StoreFailureReason> onPurchaseFailed;

private:
    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(VTIAPListener, (Component), (consumePurchase, keepAcrossScenes), (), ())
};

// The game's side of the platform's store: it knows the products and their prices.
class VTCodelessIAPStoreListener final : public Purchasing::StoreListener {
public:
    static void InitializePurchasing(const Purchasing::Catalog&);
    // Whether the platform's store has been initialised.
    static bool HasStoreController() { return Instance().m_initializationComplete; }

    static bool HasFetchedProduct(const std::string& productId);
    // To ask before the store is initialised, or for no id, is an error.
    static std::optional<Purchasing::Product> GetProduct(const std::string& productId);
    static bool IsProductDeferred(const std::string& productId);
    // Calls at once if the product is fetched, and otherwise when the store has been initialised and has it.
    static void WhenFetched(const std::string& productId, const Callback<>&);

    // False when the store is not initialised, and then no answer comes.
    static bool InitiatePurchase(const std::string& productId);

    static void AddListener(Ref<VTIAPListener> listener) { Instance().m_activeListeners.push_back(listener); }
    static void RemoveListener(Ref<VTIAPListener> listener) { std::erase(Instance().m_activeListeners, listener); }

private:
    static VTCodelessIAPStoreListener& Instance();

    void OnInitialized() override;
    void OnInitializeFailed(const std::string& reason, const std::string& message) override;
    Purchasing::ProcessingResult ProcessPurchase(const Purchasing::Product&) override;
    void OnPurchaseFailed(const Purchasing::Product&, StoreFailureReason) override;
    void OnDeferredPurchase(const Purchasing::Product&) override;

    bool m_initializationComplete = false;
    std::vector<Ref<VTIAPListener>> m_activeListeners;
    Event<> m_OnInitializeListener;
};

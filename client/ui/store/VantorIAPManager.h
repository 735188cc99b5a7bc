#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "client/common/Singleton.h"
#include "engine/core/TimeStop.h"
#include "platform/purchasing/AppStore.h"

#include <deque>

namespace Vantor {

// A product's short id, made from that or from the store's full one.
class ProductID {
public:
    static constexpr std::string_view PRODUCT_CODE = "diamondrally.";

    ProductID(const std::string& id);

    const std::string& ToString() const { return m_ProductID; }
    std::string ID() const { return std::string(PRODUCT_CODE) + m_ProductID; }
    bool operator==(const ProductID&) const = default;

private:
    std::string m_ProductID;
};

// In the tuning's catalogue.
double GetUSDPrice(const ProductID&);

class IIAPListener {
public:
    virtual void OnPurchaseComplete(bool success, const JSONNode& grants) = 0;

protected:
    ~IIAPListener() = default;
};

// The company's purchase wrapper, apart from the game's own IAPManager. The backend grants at once what a receipt has
// paid for, and game time stands still while a purchase is open. The store has one listener, so a game that initialises
// this cannot use the other.
class IAPManager : public ::PersistentSingleton<IAPManager> {
public:
    struct PurchaseEvent {
        Purchasing::Product purchasedProduct;
    };

    using Completion = Callback<bool /*success*/, const JSONNode& /*grants*/>;

    IAPManager();
    ~IAPManager() override;

    // Sells the catalogue's "Products" that are active and cost only dollars.
    void Initialize(const JSONNode& catalog, bool isDevBuild);
    bool Initialized() const { return m_isStoreReady && !m_simulatingOffline; }
    bool HasProduct(const ProductID&) const;
    std::optional<std::string> GetProductPrice(const ProductID&) const;

    // The answer comes in a later frame. While a purchase is open another is refused, which leaves the open one alone.
    void InitiatePurchase(const ProductID&, const Completion& onPurchaseComplete = {});
    bool PurchaseStarted() const { return m_openPurchase.has_value(); }
    void Restore();
    void SimulateOffline();

    // The object's components that are an IIAPListener hear of every purchase, once.
    void AddListener(Ref<SceneObject>);
    void RemoveListener(Ref<SceneObject> listener) { std::erase(m_Listeners, listener); }
    const PurchaseEvent& GetPurchaseEvent() const { return m_PurchaseEvent; }

    Callback<const std::string& /*signal*/> OnShowLoading;
    Callback<const std::string& /*signal*/> OnCloseLoading;
    Callback<const ProductID&> OnPurchaseFailure;
    Callback<> OnIAPSystemInitialized;

private:
    class StoreListener;

    struct OpenPurchase {
        ProductID productID;
        Completion onComplete;
        std::string loadingSignal;
    };

    void OnUpdate() override;
    void VerifyNext();
    void OnNimbusValidatePurchase(bool isAnswered, const JSONNode& answer);
    void PurchaseFailed(const ProductID&, Purchasing::FailureReason);
    void PurchaseComplete(const ProductID&, bool success, const JSONNode& grants);
    Routine CompletePurchase(OpenPurchase, bool success, JSONNode grants);
    Routine StayOffline();

    std::unique_ptr<StoreListener> m_storeListener;
    Purchasing::Catalog m_Catalog;
    bool m_IsDevBuild = false;
    bool m_isStoreReady = false;
    bool m_simulatingOffline = false;

    std::optional<OpenPurchase> m_openPurchase;
    std::optional<TimeStop> m_timeStop;
    std::deque<PurchaseEvent> m_WaitingToVerifyPurchaseEventArgs;
    bool m_isVerifying = false;
    PurchaseEvent m_PurchaseEvent;
    std::vector<Ref<SceneObject>> m_Listeners;

    BOOST_DESCRIBE_CLASS(IAPManager, (::PersistentSingleton<IAPManager>), (), (), ())
};

} // namespace Vantor

#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "client/common/Singleton.h"
#include "platform/purchasing/Product.h"

namespace Vantor {

class IIAPListener {
public:
    virtual void OnPurchaseComplete(bool success, const JSONNode& grants) = 0;

protected:
    ~IIAPListener() = default;
};

// The company's purchase wrapper, apart from the game's own IAPManager. So far only what its listeners need of it.
class IAPManager : public ::PersistentSingleton<IAPManager> {
public:
    struct PurchaseEvent {
        Purchasing::Product purchasedProduct;
    };

    // The object's components that are an IIAPListener hear of every purchase, once.
    void AddListener(Ref<SceneObject>);
    const PurchaseEvent& GetPurchaseEvent() const { return m_PurchaseEvent; }

protected:
    std::vector<Ref<SceneObject>> m_Listeners;
    PurchaseEvent m_PurchaseEvent;

private:
    BOOST_DESCRIBE_CLASS(IAPManager, (::PersistentSingleton<IAPManager>), (), (), ())
};

} // namespace Vantor

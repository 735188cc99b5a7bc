/*
 * Passes what the platform's store reports on to the listener components that are enabled, and
 * offers static calls to query products and start purchases. Components join a shared list in
 * OnEnable and leave it in OnDisable, and the store's callbacks run through that list.
 * InitializePurchasing has to be called first, because queries and purchases depend on the flag
 * that OnInitialized sets. A purchase started here is answered later, through ProcessPurchase,
 * OnPurchaseFailed or OnDeferredPurchase.
 */
#include "client/ui/store/VTCodelessIAPStoreListener.h"

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(VTIAPListener);

using namespace Purchasing;

ProcessingResult VTIAPListener::ProcessPurchase(const Product& product)
{
    // The handlers run before the answer is returned, so with consumePurchase on, their work is
    // done before the store hears Complete.
    onPurchaseComplete(product);
    return consumePurchase ? ProcessingResult::Complete : ProcessingResult::Pending;
}

void VTIAPListener::OnEnable()
{
    if (keepAcrossScenes)
        Owner()->KeepAcrossScenes();
    VTCodelessIAPStoreListener::AddListener(this);
}

void VTIAPListener::OnDisable()
{
    VTCodelessIAPStoreListener::RemoveListener(this);
}

VTCodelessIAPStoreListener& VTCodelessIAPStoreListener::Instance()
{
    return Service<VTCodelessIAPStoreListener>();
}

void VTCodelessIAPStoreListener::InitializePurchasing(const Catalog& catalog)
{
    AppStore::Current().Initialize(Instance(), catalog);
}

bool VTCodelessIAPStoreListener::HasFetchedProduct(const std::string& productId)
{
    return HasStoreController() && !productId.empty() && AppStore::Current().GetProduct(productId);
}

std::optional<Product> VTCodelessIAPStoreListener::GetProduct(const std::string& productId)
{
    if (HasStoreController() && !productId.empty())
        return AppStore::Current().GetProduct(productId);
    Log::Error("VTCodelessIAPStoreListener attempted to get unknown product " + productId);
    return std::nullopt;
}

bool VTCodelessIAPStoreListener::IsProductDeferred(const std::string& productId)
{
    return HasFetchedProduct(productId) && AppStore::Current().IsPurchasedProductDeferred(productId);
}

void VTCodelessIAPStoreListener::WhenFetched(const std::string& productId, const Callback<>& step)
{
    if (HasFetchedProduct(productId))
        return step();
    // The id and the step are copied, as both must outlive this call. The product is checked again
    // because the store can come up without it, and then the step is dropped.
    Instance().m_OnInitializeListener.Add([=] {
        if (HasFetchedProduct(productId))
            step();
    });
}

bool VTCodelessIAPStoreListener::InitiatePurchase(const std::string& productId)
{
    if (!HasStoreController()) {
        Log::Error("Purchase failed because Purchasing was not initialized correctly");
        return false;
    }
    // True only means that the request was passed on. Success or failure arrives through the
    // callbacks below.
    AppStore::Current().InitiatePurchase(productId);
    return true;
}

void VTCodelessIAPStoreListener::OnInitialized()
{
    // Has to be set before the waiting steps run, because their check in HasFetchedProduct reads
    // it and would otherwise drop them.
    m_initializationComplete = true;
    // Swapping in an empty event first makes each step run once, and a step that registers another
    // one doesn't change the event being called.
    std::exchange(m_OnInitializeListener, {}).CallGuarded();
}

void VTCodelessIAPStoreListener::OnInitializeFailed(const std::string& reason, const std::string& message)
{
    Log::Error(Format("Purchasing failed to initialize. Reason: {0}", reason) +
               (message.empty() ? "" : "\n" + message));
}

ProcessingResult VTCodelessIAPStoreListener::ProcessPurchase(const Product& product)
{
    const std::string& id = product.definition.id;
    if (IsProductDeferred(id)) {
        Log::Warning("VTCodelessIAPStoreListener.ProcessPurchase Purchase pending " + id);
        return ProcessingResult::Pending;
    }

    Log::Warning("VTCodelessIAPStoreListener.ProcessPurchase Process purchase " + id);
    if (m_activeListeners.empty())
        Log::Error("The purchase of " + id + " was not processed, because nobody listens");
    // One Complete is enough: answers of Pending and Complete give Complete. Without listeners it
    // stays Pending, so the transaction remains open.
    ProcessingResult answer = ProcessingResult::Pending;
    // Goes through a copy, since a handler may enable or disable a listener and so change the list
    // during the loop.
    for (const Ref<VTIAPListener>& listener : std::vector(m_activeListeners))
        if (listener->ProcessPurchase(product) == ProcessingResult::Complete)
            answer = ProcessingResult::Complete;
    return answer;
}

void VTCodelessIAPStoreListener::OnPurchaseFailed(const Product& product, StoreFailureReason reason)
{
    Log::Warning(Format("VTCodelessIAPStoreListener.OnPurchaseFailed: Purchase failed {0} - {1}", product.definition.id,
                        EnumName(reason)));
    if (m_activeListeners.empty())
        Log::Error("The failed purchase of " + product.definition.id + " was not handled, because nobody listens");
    for (const Ref<VTIAPListener>& listener : std::vector(m_activeListeners))
        listener->onPurchaseFailed(product, reason);
}

void VTCodelessIAPStoreListener::OnDeferredPurchase(const Product& product)
{
    Log::Warning("VTCodelessIAPStoreListener.OnDeferredPurchase: Purchase pending " + product.definition.id);
    for (const Ref<VTIAPListener>& listener : std::vector(m_activeListeners))
        listener->onPurchasePending(product);
}

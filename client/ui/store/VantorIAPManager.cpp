/*
 * Sells the catalogue's products one purchase at a time and has the backend check each receipt
 * before success is reported. InitiatePurchase records the open purchase, stops game time and asks
 * the store. The nested listener queues what the store delivers, OnUpdate sends one entry at a
 * time for verification, and the verdict reaches PurchaseComplete, which releases the open
 * purchase and starts the routine that tells everybody. Deliveries that nobody asked for take the
 * same path. Initialize has to come first, since purchases are refused until the store is ready.
 */
#include "client/ui/store/VantorIAPManager.h"

#include "client/backend_kit/Plugin.h"
#include "client/services/TimeLimit.h"
#include "client/session/GameNimbusRequests.h"
#include "engine/base/Enum.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"

using namespace Purchasing;

namespace Vantor {

REGISTER_CLASS(IAPManager);

namespace {

constexpr float kOfflineSeconds = 60;

ProductType ProductTypeOf(const std::string& name)
{
    if (name == "NonConsumable")
        return ProductType::NonConsumable;
    // An unknown or empty name counts as Consumable.
    return name == "Subscription" ? ProductType::Subscription : ProductType::Consumable;
}

void LogFailure(const ProductID& productID, FailureReason reason)
{
    Log::Error(Format("Purchase failed: {0} {1}", productID.ToString(), EnumName(reason)));
}

} // namespace

// Removing the prefix makes a short id and a full one compare equal: "gems" and PRODUCT_CODE +
// "gems" both become "gems", and ID() puts the prefix back.
ProductID::ProductID(const std::string& id)
    : m_ProductID(Replace(id, PRODUCT_CODE, ""))
{}

double GetUSDPrice(const ProductID& product)
{
    return JSONNode::GetJSONTuningRoot("catalog")["Products"][product.ToString()]["Cost"]["USD"].GetDouble();
}

// Apart from the component, because each of the two is tracked by itself.
class IAPManager::StoreListener final : public Purchasing::StoreListener {
public:
    explicit StoreListener(IAPManager& manager)
        : m_manager(manager)
    {}

    void OnInitialized() override
    {
        // Set before the callback, so that a handler which asks for prices or buys at once isn't
        // turned away for want of this flag.
        m_manager.m_isStoreReady = true;
        m_manager.OnIAPSystemInitialized();
    }

    void OnInitializeFailed(const std::string& reason, const std::string& message) override
    {
        Log::Error("Purchasing failed to initialize. Reason: " + reason + (message.empty() ? "" : " - " + message));
    }

    ProcessingResult ProcessPurchase(const Product& product) override
    {
        if (!AppStore::Current().IsPurchasedProductDeferred(product.definition.id))
            m_manager.m_WaitingToVerifyPurchaseEventArgs.push_back({product});
        // Pending in both cases, because the transaction may only be closed after the backend has
        // answered. OnNimbusValidatePurchase confirms it then.
        return ProcessingResult::Pending;
    }

    void OnPurchaseFailed(const Product& product, FailureReason reason) override
    {
        m_manager.PurchaseFailed(product.definition.id, reason);
    }

    // The game cannot stand still until somebody approves it.
    void OnDeferredPurchase(const Product& product) override
    {
        // Ends the open purchase as unsuccessful, which lets time run again and gives the caller
        // an answer. Calling PurchaseComplete directly skips the failure log, but
        // OnPurchaseFailure is still called.
        m_manager.PurchaseComplete(product.definition.id, false, {});
    }

private:
    // The manager owns this object, so the reference stays valid for as long as the object lives.
    IAPManager& m_manager;
};

IAPManager::IAPManager()
    : m_storeListener(std::make_unique<StoreListener>(*this))
{}

// Defined here, because destroying the unique_ptr needs the complete StoreListener, which the
// header only declares.
IAPManager::~IAPManager() = default;

void IAPManager::Initialize(const JSONNode& catalog, bool isDevBuild)
{
    m_IsDevBuild = isDevBuild;
    m_Catalog.clear();
    for (const std::string& key : catalog["Products"].GetKeys()) {
        const JSONNode product = catalog["Products"][key];
        // The keys must be exactly "USD": a product that costs USD and a second currency is left
        // out, and so is one without a cost.
        if (product["Active"].GetBool() && product["Cost"].GetKeys() == std::vector<std::string>{"USD"})
            m_Catalog.push_back(
                {ProductID(key).ID(), ProductTypeOf(product["Type"].GetString()), product["Cost"]["USD"].GetDouble()});
    }
    AppStore::Current().Initialize(*m_storeListener, m_Catalog);
}

bool IAPManager::HasProduct(const ProductID& productID) const
{
    // Looks in our own catalogue, so it answers even before the store is ready.
    return std::ranges::count(m_Catalog, productID.ID(), &CatalogItem::id) > 0;
}

std::optional<std::string> IAPManager::GetProductPrice(const ProductID& productID) const
{
    // Without a ready store, or while offline is simulated, there is no price, and callers have to
    // cope with an empty result.
    const auto product = Initialized() ? AppStore::Current().GetProduct(productID.ID()) : std::nullopt;
    return product ? std::optional(product->metadata.localizedPriceString) : std::nullopt;
}

void IAPManager::InitiatePurchase(const ProductID& productID, const Completion& onPurchaseComplete)
{
    // Verifying a delivery that nobody asked for also counts as busy, even though no purchase is
    // open then.
    const bool isBusy = m_openPurchase || m_isVerifying;
    if (isBusy || !Initialized()) {
        LogFailure(productID, isBusy ? FailureReason::ExistingPurchasePending : FailureReason::PurchasingUnavailable);
        // Goes past PurchaseComplete, which would release the open purchase if it is for the same
        // product. The loading signal is left empty, so the loading display of the open purchase
        // isn't closed either.
        StartRoutine(CompletePurchase({productID, onPurchaseComplete}, false, {}));
        return;
    }

    m_openPurchase = {productID, onPurchaseComplete, "Purchase: " + productID.ToString()};
    OnShowLoading(m_openPurchase->loadingSignal);
    m_timeStop.emplace();
    // Comes last, so that an answer given during this very call already finds the open purchase
    // and the stopped time.
    AppStore::Current().InitiatePurchase(productID.ID());
}

void IAPManager::OnUpdate()
{
    // One at a time, because m_PurchaseEvent has room for a single purchase. While offline is
    // simulated the queue just waits.
    if (Initialized() && !m_isVerifying && !m_WaitingToVerifyPurchaseEventArgs.empty())
        VerifyNext();
}

void IAPManager::VerifyNext()
{
    m_isVerifying = true;
    m_PurchaseEvent = m_WaitingToVerifyPurchaseEventArgs.front();
    m_WaitingToVerifyPurchaseEventArgs.pop_front();

    // m_isVerifying is cleared only in OnNimbusValidatePurchase, so a verdict has to come in any
    // case. Without the time limit a lost answer would block the queue and further purchases.
    const auto onVerdict =
        WithTimeLimit<bool, const JSONNode&>(TimeLimit::kForService, {this, &IAPManager::OnNimbusValidatePurchase});
    const auto onAnswer = [onVerdict](bool success, const JSONNode& answer, const std::string&) {
        // An answer that isn't a JSON object counts as no answer, which keeps the transaction
        // open.
        onVerdict(success && answer.IsObject(), answer);
    };
    const auto onPosted = [=, this, product = m_PurchaseEvent.purchasedProduct](bool, const JSONNode&,
                                                                                const std::string&) {
        const std::string shortId = ProductID(product.definition.id).ToString();
        if (!TryRead([&] { GameNimbusRequests::RegisterAndGrantIAP(product, shortId, m_IsDevBuild, onAnswer); }))
            onVerdict(false, {});
    };
    // The receipt is sent only after the bulk commands have come back, whether or not they
    // succeeded.
    GameNimbusRequests::PostBulkCommands("IAPManager", {this, onPosted});
}

// Without an answer the transaction stays open, and the store delivers it again.
void IAPManager::OnNimbusValidatePurchase(bool isAnswered, const JSONNode& answer)
{
    const Product& product = m_PurchaseEvent.purchasedProduct;
    m_isVerifying = false;
    // Any answer closes the transaction, also a refusal: with "Error" at 5 the store is told that
    // it is finished, but the purchase is reported as failed.
    if (isAnswered)
        AppStore::Current().ConfirmPendingPurchase(product);
    if (isAnswered && answer["Error"].GetLong() == 0)
        PurchaseComplete(product.definition.id, true, answer.Get("Receipts", 0, "Grants"));
    else
        PurchaseFailed(product.definition.id, FailureReason::Unknown);
}

void IAPManager::PurchaseFailed(const ProductID& productID, FailureReason reason)
{
    LogFailure(productID, reason);
    PurchaseComplete(productID, false, {});
}

void IAPManager::PurchaseComplete(const ProductID& productID, bool success, const JSONNode& grants)
{
    // What the store delivers by itself has no caller, and has not stopped the time.
    OpenPurchase purchase{productID};
    // Only the same product ends the open purchase. If A is open and the store delivers B,
    // listeners hear of B, while A stays open and time stays stopped.
    if (m_openPurchase && m_openPurchase->productID == productID) {
        purchase = *std::exchange(m_openPurchase, std::nullopt);
        m_timeStop.reset();
    }
    StartRoutine(CompletePurchase(purchase, success, grants));
}

// Takes its arguments by value, because the routine goes on after its caller has returned and
// references would dangle.
Routine IAPManager::CompletePurchase(OpenPurchase purchase, bool success, JSONNode grants)
{
    co_await NextFrame{};
    try {
        // Loading is closed first, so that a listener that throws can't leave it on the screen.
        if (!purchase.loadingSignal.empty())
            OnCloseLoading(purchase.loadingSignal);
        // Drops objects that were destroyed without calling RemoveListener. The loop then uses a
        // copy, as a listener may add or remove others.
        std::erase_if(m_Listeners, [](Ref<SceneObject> listener) { return !listener; });
        for (const Ref<SceneObject>& object : std::vector(m_Listeners))
            for (const Ref<Component>& component : object->GetComponents<Component>())
                if (auto* listener = dynamic_cast<IIAPListener*>(&*component))
                    listener->OnPurchaseComplete(success, grants);
        purchase.onComplete(success, grants);
        if (!success)
            OnPurchaseFailure(purchase.productID);
    } catch (const std::exception& error) {
        // Whatever a listener or the caller throws ends here, and the steps after it are skipped.
        Log::Error(error.what());
        Plugin::CallQSDKFunction("CommandNimbusWarning", "IAPManager::CompletePurchase", error.what());
    }
}

void IAPManager::Restore()
{
    AppStore::Current().RestoreTransactions(
        [](bool success) { Log::Info("Transactions restored." + ToText(success)); });
}

void IAPManager::SimulateOffline()
{
    StartRoutine(StayOffline());
}

Routine IAPManager::StayOffline()
{
    m_simulatingOffline = true;
    // Real seconds, because an open purchase can have stopped game time.
    co_await RealSeconds{kOfflineSeconds};
    m_simulatingOffline = false;
    // The same callback as after the real initialisation, so its handlers must cope with being
    // called more than once.
    OnIAPSystemInitialized();
}

void IAPManager::AddListener(Ref<SceneObject> listener)
{
    if (std::ranges::count(m_Listeners, listener) == 0)
        m_Listeners.push_back(listener);
}

} // namespace Vantor

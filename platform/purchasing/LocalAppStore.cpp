/*
 * Plays a store for test money in which an accepted purchase stays in a ledger, m_open, until the
 * listener confirms it. A purchase runs from InitiatePurchase through Ask and Charge, which saves
 * the ledger before Deliver hands the product over. Whatever the listener leaves open is handed
 * over again after a later Initialize or RestoreTransactions. Initialize has to succeed before
 * anything can be sold, since it brings the catalog that GetProduct searches.
 */
#include "platform/purchasing/LocalAppStore.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Folders.h"
#include "platform/Installed.h"
#include "platform/purchasing/PaymentSheet.h"

namespace Purchasing {

using namespace engine;

namespace {

Files::Path LedgerPath()
{
    return Folders::EngineFile("app-store.json");
}

} // namespace

AppStore& AppStore::Current()
{
    return *platform::Installed<AppStore, LocalAppStore>();
}

void AppStore::Install(std::unique_ptr<AppStore> service)
{
    platform::Installed<AppStore, LocalAppStore>() = std::move(service);
}

LocalAppStore::LocalAppStore()
    : StandIn("purchasing")
{
    Load();
}

void LocalAppStore::Initialize(StoreListener& listener, const Catalog& catalog)
{
    m_listener = &listener;
    // The lambda holds its own copy of the catalog, as the answer usually comes a frame later,
    // when the caller's may be gone.
    Request("Initialize", {{"products", static_cast<int>(catalog.size())}}, {}, [=, this](bool succeeded) {
        if (!m_listener)
            return;
        if (!succeeded)
            return m_listener->OnInitializeFailed("PurchasingUnavailable", "");
        // The catalog goes in first because Deliver skips a product that GetProduct cannot find.
        // The listener then hears of the success before old purchases reach it.
        m_catalog = catalog;
        m_listener->OnInitialized();
        DeliverAll();
    });
}

std::optional<Product> LocalAppStore::GetProduct(const std::string& id) const
{
    const auto item = std::ranges::find(m_catalog, id, &CatalogItem::id);
    if (item == m_catalog.end())
        return std::nullopt;

    Product product{.definition = {id}, .metadata = {"USD", Format("${0:0.00}", item->dollarCost)}};
    // Only an open transaction fills in the id and the receipt, so once it is confirmed the same
    // product comes back without them.
    if (const Transaction* open = m_open.Find(id)) {
        product.transactionID = open->id;
        product.receipt =
            Json(Json::Object{{"Store", "Local"}, {"TransactionID", open->id}, {"Payload", "paid"}}).ToText();
    }
    return product;
}

void LocalAppStore::InitiatePurchase(const std::string& id)
{
    Note("InitiatePurchase", {{"id", id}});
    // The frame's delay keeps the sheet and the failures that Ask reports out of the caller's own
    // call.
    After(1, [=, this] { Ask(id); });
}

void LocalAppStore::Ask(const std::string& productId)
{
    const std::optional<Product> product = GetProduct(productId);
    if (!product)
        return Fail(productId, FailureReason::ProductUnavailable);
    if (m_open.Contains(productId))
        return Fail(productId, FailureReason::ExistingPurchasePending);

    // The id is made when the payment goes through, so a cancelled sheet uses up no number of
    // m_sales.
    const Callback<> pay(this, [=, this] { Charge(productId, {NewTransactionId()}); });
    const Callback<> cancel(this, [=, this] { Fail(productId, FailureReason::UserCancelled); });
    switch (payment) {
    case Payment::Sheet:
        m_sheet = PaymentSheet::Show(product->metadata.localizedPriceString, pay, cancel);
        return;
    case Payment::Paid:
        return pay();
    case Payment::PaidWithBadReceipt:
        return Charge(productId, {});
    case Payment::Declined:
        return Fail(productId, FailureReason::PaymentDeclined);
    case Payment::Deferred:
        return Charge(productId, {NewTransactionId(), true});
    // Neither callback runs and the ledger stays as it was, so the listener hears nothing of this
    // purchase.
    case Payment::Never:
        return;
    }
}

void LocalAppStore::Charge(const std::string& productId, Transaction transaction)
{
    // Ask has looked already, but two sheets for one product can be open at once. The second to be
    // paid ends here while the first sale is unconfirmed.
    if (m_open.Contains(productId))
        return Fail(productId, FailureReason::DuplicateTransaction);

    // Save writes m_open itself, so the entry must go in before it and come out again when it
    // fails.
    m_open.Set(productId, transaction);
    // Money that cannot be written down is not taken.
    if (!Save()) {
        m_open.Remove(productId);
        return Fail(productId, FailureReason::PurchasingUnavailable);
    }
    if (!transaction.isDeferred)
        Deliver(productId);
    else if (m_listener)
        m_listener->OnDeferredPurchase(*GetProduct(productId));
}

void LocalAppStore::Deliver(const std::string& productId)
{
    const std::optional<Product> product = GetProduct(productId);
    if (product && m_listener && m_listener->ProcessPurchase(*product) == ProcessingResult::Complete)
        ConfirmPendingPurchase(*product);
}

void LocalAppStore::DeliverAll()
{
    // Deferred transactions are handed over too. The listener can tell them apart with
    // IsPurchasedProductDeferred.
    for (const std::string& productId : m_open.Keys())
        Deliver(productId);
}

void LocalAppStore::Fail(const std::string& productId, FailureReason reason)
{
    // A product outside the catalog is reported with its id alone.
    if (m_listener)
        m_listener->OnPurchaseFailed(GetProduct(productId).value_or(Product{.definition = {productId}}), reason);
}

// The time keeps the ids apart from those of a file that was lost.
std::string LocalAppStore::NewTransactionId()
{
    // The count tells apart two ids made within one tick. With two sales behind it, the next id
    // ends in "-3".
    return Format("local-{0}-{1}", Clock::UtcNow().Ticks(), ++m_sales);
}

bool LocalAppStore::IsAskingThePlayer() const
{
    return static_cast<bool>(m_sheet);
}

bool LocalAppStore::IsPurchasedProductDeferred(const std::string& id) const
{
    return m_open.ValueOr(id, {}).isDeferred;
}

void LocalAppStore::ConfirmPendingPurchase(const Product& product)
{
    Note("ConfirmPendingPurchase", {{"id", product.definition.id}});
    const Transaction* open = m_open.Find(product.definition.id);
    // A late second confirmation must not close the product's next transaction.
    if (!open || open->id != product.transactionID)
        return;
    m_open.Remove(product.definition.id);
    Save();
}

void LocalAppStore::RestoreTransactions(Callback<bool> onRestored)
{
    Request("RestoreTransactions", {}, {}, [=, this](bool succeeded) {
        if (succeeded)
            DeliverAll();
        onRestored(succeeded);
    });
}

void LocalAppStore::ApproveDeferredPayments()
{
    for (const std::string& productId : m_open.Keys()) {
        // The exchange clears the flag and tests its old value at once, so paid transactions are
        // skipped and a second approval finds nothing to do.
        if (!std::exchange(m_open.At(productId).isDeferred, false))
            continue;
        Save();
        Deliver(productId);
    }
}

void LocalAppStore::Load()
{
    if (!Files::Exists(LedgerPath()))
        return;
    try {
        const Json ledger = Json::Parse(Files::ReadText(LedgerPath()));
        // The count is read before the entries, so an error in one of them leaves the count and
        // the entries ahead of it in place.
        m_sales = ledger.At("Sales").AsInteger();
        for (const auto& [productId, open] : ledger.At("Open").Members())
            m_open.Set(productId, {open.At("Id").AsText(), open.At("Deferred").AsBool()});
    } catch (const Error& error) {
        Log::Error(Format("The store's file {0} cannot be read: {1}", LedgerPath().string(), error.what()));
    }
}

bool LocalAppStore::Save() const
{
    Json open = Json::Object();
    for (const auto& [productId, transaction] : m_open)
        open.Set(productId, Json::Object{{"Id", transaction.id}, {"Deferred", transaction.isDeferred}});
    try {
        // The whole ledger is written each time: the count, and under "Open" one object per
        // product with its "Id" and "Deferred".
        Files::WriteText(LedgerPath(), Json(Json::Object{{"Sales", m_sales}, {"Open", open}}).ToText());
        return true;
    } catch (const FileError& error) {
        Log::Error(error.what());
        return false;
    }
}

} // namespace Purchasing

/*
 * Takes a purchase from the buy button to a reward in the rules. InitiatePurchase enters it in the
 * rules and hands it to the store, whose listener answers with complete, failed or pending. A
 * completed one is sent to the backend, and the verdict leads to Complete, Refuse or back to
 * pending. The three handlers are shared by all purchases, so each answer names its product or
 * tuning key. ConfirmPendingPurchase ends a transaction, and is called only after the rules have
 * been asked.
 */
#include "client/ui/store/IAPManager.h"

#include "client/common/BuildConfig.h"
#include "client/common/GameDebug.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/core/commands/IAPCommands.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/TimeLimit.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(IAPManager);

using namespace GameServer;
using Purchasing::AppStore;

namespace {

// One limit covers both the posting of the commands and the validation, as the wrapped callback is
// made before either begins.
constexpr float kSecondsForTheVerdict = 60;

// Outside a dev build it returns before both the popup and the analytics event.
void TellDevelopers(const std::string& productId, const std::string& message)
{
    if (!BuildConfig::IsDevBuild())
        return;
    GenericPopupScreen::Show("IAP Error", message, false, false);
    Analytics::iapError(productId);
}

} // namespace

void IAPManager::OnAwake()
{
    // Confirmation is left to Complete and Refuse. If the listener consumed the purchase by
    // itself, the store would not deliver it again after a failure in between.
    m_purchaseListener->consumePurchase = false;
    m_purchaseListener->onPurchaseComplete.Add(this, &IAPManager::OnPurchaseComplete);
    m_purchaseListener->onPurchaseFailed.Add(this, &IAPManager::OnPurchaseFailed);
    m_purchaseListener->onPurchasePending.Add(this, &IAPManager::OnPurchasePending);

    // Both paths are needed: this object may wake after the boot has completed, when that event
    // has already passed, and a later boot must start the store again.
    EventManager::AddListener(this, &IAPManager::OnBootComplete);
    if (BootFlow::BootComplete)
        StartTheStore();
    EventManager::Raise(GameEvents::IAPSystemInitialized());
}

// The catalog is built anew from the tuning at each call. The store knows a product by its
// productId, not by the tuning key that the rules use.
void IAPManager::StartTheStore()
{
    const auto player = gamestate();
    Purchasing::Catalog catalog;
    for (const std::string& key : player->IAPs().GetIAPTuningKeys()) {
        const IAPFunctions::IAPProduct product = player->IAPs().GetIAPProduct(key);
        catalog.push_back({.id = product.productId, .dollarCost = product.dollarCost});
    }
    VTCodelessIAPStoreListener::InitializePurchasing(catalog);
}

void IAPManager::AddPurchaseHandlers(PurchaseSuccessHandler onSuccess, PurchasePendingHandler onPending,
                                     PurchaseFailHandler onFail)
{
    m_purchaseSuccessHandler = std::move(onSuccess);
    m_purchasePendingHandler = std::move(onPending);
    m_purchaseFailHandler = std::move(onFail);
}

// The rules come first, since Complete later learns the tuning key from them by product id alone.
// If they refuse, the handler is called directly, as there is no entry to fail. If the store does
// not start, the failure goes through OnPurchaseFailed, so that the entry can be closed as well.
void IAPManager::InitiatePurchase(const IAPFunctions::IAPProduct& product)
{
    CommandApi::IAP::InitiatePurchase command{.productId = product.productId, .iapTuningKey = product.tuningKey};
    if (product.productId.empty() || !gamestate()->ExecuteCommand(command).success)
        return m_purchaseFailHandler(product.productId, StoreFailureReason::ProductUnavailable);
    if (!VTCodelessIAPStoreListener::InitiatePurchase(product.productId))
        OnPurchaseFailed({.definition = {product.productId}}, StoreFailureReason::Unknown);
}

// Neither the rules nor the transaction is touched, so the purchase can still complete later. It
// serves deferred payments as well as missing verdicts.
void IAPManager::OnPurchasePending(const Product& product)
{
    m_purchasePendingHandler(product.definition.id);
}

void IAPManager::OnPurchaseFailed(const Product& product, StoreFailureReason reason)
{
    const std::string& id = product.definition.id;
    Log::Info(">>>IAPManager OnPurchaseFailed Purchase Failed: " + id);
    // While the transaction is still open the entry stays in the rules, because the payment may
    // yet arrive. The handler hears of the failure in both cases.
    if (!Purchasing::MeansAnOpenTransaction(reason))
        gamestate()->ExecuteCommand(CommandApi::IAP::FailPurchase{._productID = id});
    m_purchaseFailHandler(id, reason);
}

void IAPManager::OnPurchaseComplete(const Product& product)
{
    Log::Info(">>>IAPManager OnPurchaseComplete Purchase OK: " + product.definition.id);
    const auto onVerdict = WithTimeLimit<std::optional<bool>>(
        kSecondsForTheVerdict,
        {this, [=, this](std::optional<bool> isValid) { OnNimbusValidatePurchase(product, isValid); }});
    // The receipt is registered only from the callback of the post, so the queued commands go out
    // ahead of it. Whether the post succeeded is not looked at.
    const auto onPosted = [=, this](bool, const JSONNode&, const std::string&) {
        // A registration that breaks off counts as no answer, which ends as pending and not as a
        // refusal.
        if (!TryRead([&] { RegisterIAP(product, onVerdict); }))
            onVerdict(std::nullopt);
    };
    QSDKManager::ForcePostBulkCommands("IAPManager", {this, onPosted}, true);
}

void IAPManager::RegisterIAP(const Product& product, const Callback<std::optional<bool>>& onVerdict)
{
    const std::string& id = product.definition.id;
    // A missing entry is only logged. The receipt is still sent, and the verdict decides.
    if (!gamestate()->IAPs().HasInitiatedPurchase(id))
        GameDebug::CommandLogWarning(
            "PurchaseIAPError", id + " has not been properly consumed with Transaction ID: " + product.transactionID);
    GameNimbusRequests::RegisterIAP(product, onVerdict);
}

void IAPManager::OnNimbusValidatePurchase(const Product& product, std::optional<bool> isValid)
{
    Log::Info(Format("IAPManager validated {0}: {1}", product.definition.id, isValid ? ToText(*isValid) : "no answer"));
    // The rules are away while the game boots. The store delivers it again once they are back.
    if (!isValid || !GameServerManager::IsReady())
        OnPurchasePending(product);
    else if (*isValid)
        Complete(product);
    else
        Refuse(product);
}

// The order matters: the reward is granted first and the transaction confirmed after. Confirmed
// first, a purchase whose command then failed would be paid for but never delivered again.
void IAPManager::Complete(const Product& product)
{
    const std::string& id = product.definition.id;
    std::optional<CommandApi::IAP::CompleteIAP::Result> result;
    Guard([&] { result = gamestate()->ExecuteCommand(CommandApi::IAP::CompleteIAP{.productId = id}); });
    // The result stays empty when the command did not run to its end. The transaction is then left
    // unconfirmed.
    if (!result) {
        m_purchaseFailHandler(id, StoreFailureReason::Unknown);
        return TellDevelopers(id, "Attempted IAP Recovery of item " + id + " FAILED.");
    }

    AppStore::Current().ConfirmPendingPurchase(product);
    const std::string& key = result->iapTuningKey;
    const auto iapResult = gamestate()->PendingRewards().GetPendingRewardIAPResult(key);
    Analytics::iapPurchase<PendingReward>(key, iapResult, product);
    if (m_purchaseSuccessHandler)
        return m_purchaseSuccessHandler(key, iapResult.value());
    // It was approved later, or paid for after a long absence. Any other screen leads back to the hub, which looks
    // then.
    if (const auto hub = MenuManager::GetTopMenu().As<HubScreen>())
        hub->PendingRewardsCheck(false);
}

// A purchase that the rules still await keeps its transaction open. Without such an entry nothing
// waits for it, and confirming stops the store from delivering it again. The answer is read once,
// before the handler runs, so the message matches what was done.
void IAPManager::Refuse(const Product& product)
{
    const std::string& id = product.definition.id;
    const bool isStillAwaited = gamestate()->IAPs().HasInitiatedPurchase(id);
    if (!isStillAwaited)
        AppStore::Current().ConfirmPendingPurchase(product);
    m_purchaseFailHandler(id, StoreFailureReason::SignatureInvalid);

    const std::string outcome =
        isStillAwaited ? "Failed to consume IAP " + id + ".\nTeam has pending purchase." : "IAP " + id + " consumed.";
    TellDevelopers(id, "Error attempting to validate IAP " + id + " from previous team.\n" + outcome);
}

#include "client/ui/store/Purchases.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/TimeLimit.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/store/IAPManager.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/base/Enum.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"

using namespace GameServer;
using Store = VTCodelessIAPStoreListener;

namespace Purchases {
namespace {

void ShowFailure()
{
    GenericPopupScreen::Show("ERROR_TITLE_GENERIC", "ERROR_MESSAGE_IAP_FAILED", false, false);
}

// The payment that the player is waiting for. The store may also deliver older ones meanwhile, which are not its
// answer: the hub hands those out.
class Payment : public Tracked {
public:
    static std::unique_ptr<Payment>& Current() { return Service<std::unique_ptr<Payment>>(); }

    Payment(IAPProduct product, Callback<const std::string&, const IAPResult&> onPaid, Callback<> onUnpaid)
        : m_product(std::move(product))
        , m_onPaid(std::move(onPaid))
        , m_onUnpaid(std::move(onUnpaid))
    {}

    void Start()
    {
        LoadingScreen::Show(Localization::Get("VALIDATING_IAP"), false);
        LimitTheWait();
        // It takes the loading screen away, and the hub hands out what was paid for. A silent reboot does neither.
        EventManager::AddListener<GameEvents::RestartUIEvent>(this, [](const auto&) { Current().reset(); });
        IAPManager::Instance()->AddPurchaseHandlers({this, &Payment::OnIAPSuccess}, {this, &Payment::OnIAPPending},
                                                    {this, &Payment::OnIAPFailed});
        IAPManager::Instance()->InitiatePurchase(IAPProduct(m_product));
    }

private:
    // The time that the player takes to decide does not count.
    void LimitTheWait(float secondsOfSilence = 0)
    {
        if (secondsOfSilence >= TimeLimit::kForService)
            return OnIAPPending(m_product.productId);
        const auto lookAgain = [=, this] {
            LimitTheWait(Purchasing::AppStore::Current().IsAskingThePlayer() ? 0 : secondsOfSilence + 1);
        };
        CallAfterWaiting(1, {this, lookAgain});
    }

    void OnIAPSuccess(const std::string& tuningKey, const IAPResult& result)
    {
        if (gamestate()->IAPs().GetIAPProductID(tuningKey) == m_product.productId)
            End()->m_onPaid(tuningKey, result);
    }

    void OnIAPPending(const std::string& productId)
    {
        if (productId != m_product.productId)
            return;
        Log::Warning("Purchase pending for: " + productId + ".");
        End()->m_onUnpaid();
        GenericPopupScreen::Show("STORE_PURCHASE_PENDING_DIALOG_TITLE", "STORE_PURCHASE_PENDING_DIALOG_BODY", false,
                                 false);
    }

    void OnIAPFailed(const std::string& productId, StoreFailureReason reason)
    {
        if (productId != m_product.productId)
            return;
        if (Purchasing::MeansAnOpenTransaction(reason))
            return OnIAPPending(productId);
        Log::Warning(Format("Purchase failed for {0} reason {1}.", productId, EnumName(reason)));
        End()->m_onUnpaid();
        ShowFailure();
    }

    // Hands itself over, so that its callback may start the next payment.
    std::unique_ptr<Payment> End()
    {
        IAPManager::Instance()->RemovePurchaseHandlers();
        LoadingScreen::Hide();
        return std::move(Current());
    }

    IAPProduct m_product;
    Callback<const std::string&, const IAPResult&> m_onPaid;
    Callback<> m_onUnpaid;
};

// The product whose price each button is waiting for.
using AwaitedPrices = std::vector<std::pair<Ref<CurrencyButton>, std::string>>;

void ClaimOffer(const std::string& pendingRewardId, const OfferHandlers& handlers)
{
    const auto onClaimed = [=](const Rewards& rewards) { handlers.onClaimed(pendingRewardId, rewards); };
    Claim(pendingRewardId, onClaimed, handlers.onAbandoned, handlers.reportsClaim);
}

int64_t AmountOf(CurrencyType currency, const Rewards& rewards)
{
    return rewards ? rewards->currency.ValueOr(currency, 0) : 0;
}

// What stands before the next item of a list in a sentence.
std::string Joint(const std::string& list)
{
    return list.empty() ? "" : Format(" {0} ", Localization::Get("AND_TEXT"));
}

std::string Icon(const std::string& currencyKey)
{
    return Format("<sprite name=\"Currency{0}\" color=\"#{1}\">", currencyKey, "FFFFFFFF");
}

} // namespace

void ShowPrice(Ref<CurrencyButton> button, const IAPProduct& product, bool purchasable)
{
    const std::string id = product.productId;
    const auto show = [button](const std::string& text, bool isEnabled) {
        button->SetIAPPrice(text);
        button->SetDisabled(!isEnabled);
    };
    AwaitedPrices& awaited = Service<AwaitedPrices>();
    std::erase_if(awaited, [&](const auto& entry) { return !entry.first || entry.first == button; });
    if (Store::IsProductDeferred(id))
        return show(Localization::Get("STORE_PURCHASE_PENDING_BUTTON"), false);

    show("...", false);
    awaited.emplace_back(button, id);
    Store::WhenFetched(id, [=] {
        if (button && std::erase(Service<AwaitedPrices>(), std::pair(button, id)) > 0)
            show(Store::GetProduct(id)->metadata.localizedPriceString, purchasable);
    });
}

bool Pay(const IAPProduct& product, const Callback<const std::string&, const IAPResult&>& onPaid,
         const Callback<>& onUnpaid)
{
    // A restart of the menus takes the loading screen away, and with it the wait.
    if (Payment::Current() && LoadingScreen::IsShowing())
        return false;
    if (!NetworkConnectionManager::Instance()->IsOnline(true) || !Store::HasFetchedProduct(product.productId))
        return false;
    Payment::Current() = std::make_unique<Payment>(product, onPaid, onUnpaid);
    Payment::Current()->Start();
    return true;
}

void Claim(const std::string& pendingRewardId, const Callback<const Rewards&>& onClaimed, const Callback<>& onFailed,
           bool reportsClaim)
{
    if (!gamestate()->ClaimPendingReward(pendingRewardId).rewardSource) {
        onFailed();
        return ShowFailure();
    }

    const auto isClaimed = std::make_shared<bool>(false);
    const auto onGranted = [=](const Rewards& rewards) {
        *isClaimed = true;
        if (reportsClaim)
            Analytics::claimPendingReward(pendingRewardId, rewards);
        onClaimed(rewards);
    };
    RewardClaims::AwaitRewards("ClaimPendingReward", onGranted, [=] {
        if (!*isClaimed)
            onFailed();
    });
}

void BuyOffer(const IAPProduct& product, const OfferHandlers& handlers)
{
    if (!gamestate()->Store().CanConsumeSpecialOffer(product.tuningKey))
        return ShowFailure();
    const auto onPaid = [=](const std::string&, const IAPResult& result) {
        ClaimOffer(result.pendingRewardId, handlers);
    };
    Pay(product, onPaid, handlers.onAbandoned);
}

void ClaimFreeOffer(const IAPProduct& product, const OfferHandlers& handlers)
{
    gamestate()->ExecuteCommand(CommandApi::Store::ClaimSpecialOffer{.offerId = product.tuningKey});
    ClaimOffer(product.tuningKey, handlers);
}

void OnIAPPurchaseCallback(const std::string&, const IAPResult& result, Vector3 presentStartPosition,
                           CurrencyType currency)
{
    Claim(result.pendingRewardId, [=](const Rewards& rewards) {
        Tuning::menuAudio()->hubScreen.iapSuccessconfetti.Play();
        PresentCurrency(currency, AmountOf(currency, rewards), presentStartPosition, true);
    });
}

void OnCurrencyPurchaseCallback(const std::string& key, const Conversion& result, Vector3 presentStartPosition,
                                CurrencyType currency)
{
    PresentCurrency(currency, AmountOf(currency, result.reward), presentStartPosition, true);
    Analytics::currencyConversion(key);
}

void PlayVendorLine(CurrencyType currency)
{
    if (FMODEventWrapper* line = Tuning::menuAudio()->salesagentVO.purchasesuccessCurrency(EnumName(currency)))
        line->Play();
}

void PresentCurrency(CurrencyType currency, int64_t amount, Vector3 startPosition, bool forceShow)
{
    PlayVendorLine(currency);
    HeaderPanelWidget::PresentCurrencyChange(currency, amount, startPosition, forceShow);
}

void ShowRefusal()
{
    GenericPopupScreen::Show("ERROR_TITLE_GENERIC", "PURCHASE_REFUSED_MESSAGE", false, false);
}

std::string ConfirmationText(const CurrencyDict& price)
{
    std::string amounts;
    for (const auto& [key, amount] : price)
        if (amount >= 1)
            amounts += Format("{0}{1} {2:N0}", Joint(amounts), Icon(key), amount);
    return amounts.empty() ? "" : Format(Localization::Get("SHOP_CONFIRM_PURCHASE"), amounts);
}

std::string ShortfallText(const CurrencyDict& price)
{
    std::string missing;
    for (const auto& [key, amount] : price)
        if (const int64_t shortfall = amount - gamestate()->Currency().GetBalance(key); shortfall >= 1)
            missing += Format("{0}{1} <#B90909>X {2:N0}</color>", Joint(missing), Icon(key), shortfall);
    return missing;
}

void ShowNotEnough(const CurrencyDict& price)
{
    GenericPopupScreen::Show("NOT_ENOUGH_GEMS_TITLE_TEXT",
                             Format(Localization::Get("SHOP_CONFIRM_PURCHASE_MORE"), ShortfallText(price)), false,
                             true);
    GenericPopupScreen::SetOnConfirmButtonText("SHOP_DIALOG_BUTTON_GET_MORE");
    GenericPopupScreen::SetOnCancelButtonText("SHOP_DIALOG_BUTTON_CANCEL");
    GenericPopupScreen::SetOnConfirmAction(
        [] { StoreScreen::Show(false, StoreScreen::StoreSection::PremiumOffers, false); });
}

} // namespace Purchases

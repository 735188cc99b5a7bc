/*
 * Works out how many gems the player lacks and offers one pack for them. Show stops early when
 * nothing is lacking or no pack is on display; otherwise Initialize picks the pack and keeps its
 * product for the buy button. Payment and its outcome go through Purchases, and the popup closes
 * on either outcome.
 */
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/store/PackShowcase.h"
#include "client/ui/store/Purchases.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(PremiumCurrencyOfferPopupScreen);

using namespace GameServer;

namespace {

// Of equal packs the earlier one.
std::string PackFor(int64_t shortfall, const std::vector<std::string>& packs, const IAPFunctions& iaps)
{
    // Packs that cover the shortfall sort before those that do not, then the nearest wins. For a
    // shortfall of 120, packs of 100 and 500 give (true, 20) and (false, 380), so 500 is chosen;
    // for 2000 both fall short, and 500 is nearer. The list must not be empty. A first-purchase
    // bonus is not counted.
    return std::ranges::min(packs, {}, [&](const std::string& key) {
        const int64_t surplus = iaps.GetIAPCurrencyReward(key, 0).ValueOr(CurrencyType::Premium, 0) - shortfall;
        return std::pair(surplus < 0, std::abs(surplus));
    });
}

} // namespace

// A price without gems counts as 0.
void PremiumCurrencyOfferPopupScreen::Show(const CurrencyDict& currencyRequired)
{
    Show(currencyRequired.ValueOr(CurrencyType::Premium, 0));
}

void PremiumCurrencyOfferPopupScreen::Show(int64_t amountRequired)
{
    const int64_t shortfall = amountRequired - gamestate()->Currency().GetBalance("Premium");
    if (shortfall < 1)
        return;
    // PackFor needs at least one pack. The message gets the whole price, not the shortfall.
    if (gamestate()->Store().GetIAPsOnDisplay().empty())
        return Purchases::ShowNotEnough({{"Premium", amountRequired}});
    if (const Ref<PremiumCurrencyOfferPopupScreen> popup = Open())
        popup->Initialize(shortfall);
}

void PremiumCurrencyOfferPopupScreen::Initialize(int64_t shortfall)
{
    const IAPFunctions iaps = gamestate()->IAPs();
    const std::string key = PackFor(shortfall, gamestate()->Store().GetIAPsOnDisplay(), iaps);
    m_iapProduct = iaps.GetIAPProduct(key);
    m_offerNameText->SetText(Localization::Get(Tuning::storeVisual()->GetVisual(iaps.GetIAPVisualKey(key)).titleLoc));
    m_shortfallText->SetText(Format(Localization::Get("PREMIUM_CURRENCY_OFFER_SHORTFALL"), shortfall));
    m_showcase->ShowIAP(key);
    Purchases::ShowPrice(m_buyButton, m_iapProduct);
    PanelMotion::PopIn(m_dialogPanel);
}

void PremiumCurrencyOfferPopupScreen::OnBuyButtonPressed()
{
    // The position is copied now, because the popup is closed before the reward is shown from
    // there.
    const Vector3 position = m_buyButton->GetTransform()->Position();
    const auto onPaid = [position](const std::string& key, const Purchases::IAPResult& result) {
        CloseIfOpen();
        Purchases::OnIAPPurchaseCallback(key, result, position, CurrencyType::Premium);
    };
    Purchases::Pay(m_iapProduct, onPaid, [] { CloseIfOpen(); });
    audioEvents()->buttonPurchase.Play();
}

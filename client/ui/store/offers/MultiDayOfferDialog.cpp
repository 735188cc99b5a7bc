#include "client/ui/store/offers/MultiDayOfferDialog.h"

#include "client/audio/SoundBehaviours.h"
#include "client/common/Localization.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/offers/OfferDialogParts.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(OfferDayDisplay);
REGISTER_CLASS(MultiDayOfferDialog);

using namespace GameServer;
using namespace OfferDisplay;

namespace {

void Present(const GrantedRewards& rewards, const PendingReward& source)
{
    const auto state = gamestate();
    std::string visualKey = RewardClaims::CrateVisualKey(source, state->Crates());
    if (visualKey.empty() && !rewards.bats.empty())
        visualKey = state->Bats().GetCrateVisualKey(rewards.bats.Keys().front());
    if (visualKey.empty() && rewards.IsOnlyCurrency())
        return CoinRewardPopupScreen::Announce(rewards.currency, "DIALOG_CURRENCY_REWARD_IAP_TRANSACTION");
    Reveal(rewards, visualKey, &OpenCrateScreen::ReturnToHubAfterComplete);
}

} // namespace

void MultiDayOfferDialog::SetIsClaim(bool claim)
{
    m_isClaim = claim;
    ShowTimer(!claim);
}

void MultiDayOfferDialog::SetDay(int dayIndex)
{
    for (int day = 0; day < std::ssize(dayDisplayItems); ++day)
        dayDisplayItems[day]->checkmark->SetActive(day < dayIndex);
}

void MultiDayOfferDialog::OnSetupScreen(const SalesOfferData&)
{
    if (m_isClaim) {
        m_iap = ProductAt(m_offerIndex);
        purchaseButton->SetIAPPrice(Localization::Get("CLAIM"));
        Show(closeButton, false);
        Show(purchaseLimitText, false);
        Show(offerMessageText, false);
        ShowParent(valueBadge, false);
    } else {
        SetIAPInfo(ProductAt(m_offerIndex), true);
    }
    ShowParent(timerText, !m_isClaim);

    m_crateKey.clear();
    for (int day = 0; day < std::ssize(dayDisplayItems); ++day)
        ShowDay(*dayDisplayItems[day], day);
    SetDay(0);
    SetIsInScrollList(false);
}

void MultiDayOfferDialog::ShowDay(const OfferDayDisplay& display, int day)
{
    const IAPFunctions iaps = m_gamestate->IAPs();
    const std::string& key = m_iap.tuningKey;
    display.dayTitle->SetText(Format(Localization::Get("OFFER_DAY_TITLE"), day + 1));

    const CurrencyDict& currency = iaps.GetIAPCurrencyReward(key, day);
    SetCurrency(display.dayPremiumCurrencyItem, display.dayPremiumCurrencyText, currency, "Premium");
    SetCurrency(display.dayRegularCurrencyItem, display.dayRegularCurrencyText, currency, "Regular");
    SetCurrency(display.dayEnergyCurrencyItem, display.dayEnergyCurrencyText, currency, "Energy");
    const std::pair<std::string, int> bats = iaps.GetVisibleBatReward(key, day);
    SetBats(display.dayBatItem, bats.first, bats.second);
    ClickSoundBehaviour::OnTap(display.dayBatItem,
                               [bats] { BatInfoPopupScreen::Show(BatDisplay::Resolve(bats.first)); });
    ShowDayCrate(display, iaps.GetIAPCrateKey(key, day));

    const std::pair<std::string_view, Ref<SceneObject>> items[] = {
        {"Premium", display.dayPremiumCurrencyItem}, {"Regular", display.dayRegularCurrencyItem},
        {"Energy", display.dayEnergyCurrencyItem},   {"Bat", display.dayBatItem->Owner()},
        {"Crate", display.dayCardPackItem->Owner()}, {"Player", display.dayCardItemContainer},
    };
    const std::string displayItem = iaps.GetMultiDayDisplayItem(key, day);
    for (const auto& [name, item] : items)
        if (!displayItem.empty() && name != displayItem)
            item->SetActive(false);
}

void MultiDayOfferDialog::ShowDayCrate(const OfferDayDisplay& display, const std::string& crateKey)
{
    Show(display.dayCardPackItem, false);
    Show(display.dayCardItemContainer, false);
    if (crateKey.empty())
        return;
    if (m_crateKey.empty())
        m_crateKey = crateKey;

    const auto cards = m_gamestate->Crates().GetGuaranteedCardsByCardId(crateKey);
    if (cards.empty())
        return ShowPack(display.dayCardPackItem, crateKey);
    const std::string cardId = cards.front().first;
    const std::string rarity = Tuning::uiVisual()->rarity.GetRarityTitle(m_gamestate->Cards().GetCardRarity(cardId));
    ShowCard(display.dayCardItemContainer, display.dayCardItem, cardId);
    display.dayCardItemText->SetText(Format("{0} x{1}", rarity, cards.front().second));
    ClickSoundBehaviour::OnTap(display.dayCardItemContainer->GetTransform(),
                               [cardId] { CardDetailsPopupScreen::Show(cardId); });
}

void MultiDayOfferDialog::PurchaseItem()
{
    const auto grantDueDays = [key = m_iap.tuningKey] {
        gamestate()->ExecuteCommand(CommandApi::GrantPendingMultiDayRewards{.offerKey = key});
    };
    if (m_isClaim) {
        grantDueDays();
        return ClaimPendingRewards();
    }
    Buy(m_iap, [grantDueDays, present = OnIAPSuccess()](const std::string& pendingRewardId, const Rewards& rewards) {
        present(pendingRewardId, rewards);
        grantDueDays();
    });
}

// The oldest day. The hub opens the dialog again for the next.
void MultiDayOfferDialog::ClaimPendingRewards()
{
    const PendingRewardsFunctions pending = m_gamestate->PendingRewards();
    const std::vector<std::string> ids = pending.GetPendingRewardsByType(PendingReward::Type::MultiDayReward);
    if (ids.empty())
        return;
    const auto onClaimed = [onClose = m_onCloseCallback,
                            source = pending.GetPendingRewardData(ids.front()).value()](const Rewards& rewards) {
        onClose();
        if (rewards)
            Present(*rewards, source);
    };
    Purchases::Claim(ids.front(), onClaimed, m_onCloseCallback);
}

#include "client/ui/store/offers/SeasonPassOfferDialog.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/VTCodelessIAPStoreListener.h"
#include "client/ui/store/offers/OfferDialogParts.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(SeasonPassOfferDialog);

using namespace GameServer;
using namespace OfferDisplay;

namespace {

std::optional<int> FindKey(const std::vector<std::string>& keys, std::string_view part)
{
    for (int index = 0; index < std::ssize(keys); ++index)
        if (keys[index].find(part) != std::string::npos)
            return index;
    return std::nullopt;
}

void Celebrate()
{
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    if (pass.CanAdvertiseSalaryCap() && !pass.GetShowSalaryCapTemporary())
        return SeasonPassSalaryCapInfoPopupScreen::Show();
    SeasonPassUnlockedPopupScreen::Show();
    if (StoreScreen::Instance())
        StoreScreen::RefreshOffersPanel();
}

} // namespace

void SeasonPassOfferDialog::OnSetupScreen(const SalesOfferData& offerData)
{
    const HeadStart headStart = ChooseHeadStart();
    ShowProducts(headStart);
    ShowHeadStart(headStart);

    removeAdsContainer->SetActive(m_gamestate->Store().IsAdPassOffer(m_offerId));
    adPassPurchasedContainer->SetActive(m_gamestate->Ads().IsAdPassPurchased());
    if (const auto* look = dynamic_cast<const SeasonPassOfferData*>(&offerData)) {
        ShowPicture(background, look->BackgroundImage);
        ShowPicture(border, look->BorderImage);
    }
    ShowRewards();
    SetIsInScrollList(false);
}

// A new player gets the catch-up pass in place of the accelerator, if that takes him further.
SeasonPassOfferDialog::HeadStart SeasonPassOfferDialog::ChooseHeadStart() const
{
    const IAPFunctions iaps = m_gamestate->IAPs();
    const SeasonPassFunctions pass = m_gamestate->SeasonPass();
    const std::vector<std::string> keys = m_gamestate->Store().GetSalesOfferIAPKeys(m_offerId);

    HeadStart accelerator{.offerIndex = FindKey(keys, "accelerator")};
    if (accelerator.offerIndex)
        accelerator.tickets = iaps.GetIAPCrateCurrencyReward(keys[*accelerator.offerIndex]).ValueOr("SeasonTicket", 0);
    const std::optional<int> catchUp = FindKey(keys, "new_player");
    if (!catchUp || !iaps.IsNewPlayerIAP(keys[*catchUp]) || !pass.CanShowNewPlayerSeasonPass())
        return accelerator;
    const int64_t tickets = pass.GetNewPlayerPassTicketRewardAmount();
    return tickets > accelerator.tickets ? HeadStart{catchUp, tickets, true} : accelerator;
}

void SeasonPassOfferDialog::ShowProducts(const HeadStart& headStart)
{
    const StoreFunctions store = m_gamestate->Store();
    const bool includesAdPass = store.IsAdPassOffer(m_offerId) && !m_gamestate->Ads().IsAdPassPurchased();
    const auto count = static_cast<int>(store.GetSalesOfferIAPKeys(m_offerId).size());
    const auto soldFor = [&](int index) { return (index + includesAdPass) % count; };

    // The set-up has reported the offer by the index that it was opened with.
    const int reportedIndex = std::exchange(m_offerIndex, soldFor(0));
    if (m_offerIndex != reportedIndex)
        Analytics::SalesOfferDisplay(m_offerId, OfferUid());
    SetIAPInfo(ProductAt(m_offerIndex), true);

    // On a track that is complete its tickets would do nothing.
    const bool hasSecond = headStart.offerIndex && soldFor(*headStart.offerIndex) != m_offerIndex &&
                           !m_gamestate->SeasonPass().HasCompletedAllProgress();
    m_iap2 = hasSecond ? std::optional(ProductAt(soldFor(*headStart.offerIndex))) : std::nullopt;
    ShowPrices();
}

// Both buttons sell the pass, so while a payment for it awaits approval neither sells it again.
void SeasonPassOfferDialog::ShowPrices()
{
    const auto isDeferred = [this](const std::string& key) {
        return VTCodelessIAPStoreListener::IsProductDeferred(m_gamestate->IAPs().GetIAPProductID(key));
    };
    const bool isForSale = std::ranges::none_of(m_gamestate->Store().GetSalesOfferIAPKeys(m_offerId), isDeferred);
    Purchases::ShowPrice(purchaseButton, m_iap, isForSale);
    if (m_iap2)
        Purchases::ShowPrice(purchaseButton2, *m_iap2, isForSale);
}

void SeasonPassOfferDialog::ShowHeadStart(const HeadStart& headStart)
{
    m_tiersSkipped = TiersSkippedBy(headStart.tickets);
    const char* term = m_tiersSkipped < 1    ? "SEASON_PASS_ACCELERATE_BUTTON"
                       : headStart.isCatchUp ? "SHOP_CATCH_UP_SHORT_DESC"
                                             : "SEASON_PASS_ACCELERATOR_TIER_INCREASE_TEXT";
    purchaseButton2Text->SetText(TiersText(term, m_tiersSkipped));
    ShowParent(purchaseButton2Text, m_iap2.has_value());
    newPlayerInfoButton->SetActive(headStart.isCatchUp);
}

void SeasonPassOfferDialog::ShowRewards()
{
    const auto progress = m_gamestate->SeasonPass().GetProgress().value_or(SeasonPassFunctions::ProgressData());
    const auto& premium = progress.PremiumRewards;
    const auto has = [&](int index) { return index >= 0 && index < std::ssize(premium); };
    for (const auto& [prize, index] : displayItems) {
        Show(prize, has(index));
        if (!has(index))
            continue;
        prize->Setup(premium[index].Rewards, m_gamestate);
        prize->ShowAmount(false);
    }
    tierCountText->SetText(Format(Localization::Get("SEASON_PASS_PERK_REWARDS_DESC"), progress.FreeRewards.size()));
    ShowSalaryCap(has(salaryCapIncreaseRewardIndex) ? premium[salaryCapIncreaseRewardIndex].Rewards.SalaryCapIncrease
                                                    : 0);
}

void SeasonPassOfferDialog::ShowSalaryCap(int permanentIncrease)
{
    const SeasonPassFunctions pass = m_gamestate->SeasonPass();
    const bool isTemporary = pass.GetShowSalaryCapTemporary();
    const bool isPermanent = permanentIncrease > 0 && pass.GetShowSalaryCapIncrease();
    salaryCapContainer->SetActive((isPermanent || isTemporary) && pass.CanAdvertiseSalaryCap());
    salaryCapDescription->SetText(
        isTemporary ? Format(Localization::Get("UI_DESC_INCREASED_SALARY_CAP"),
                             m_gamestate->Cards().GetTemporarySeasonPassSalaryCapAmount())
                    : Format(Localization::Get("UI_DESC_PERMINCREASED_SALARY_CAP"), permanentIncrease));
}

void SeasonPassOfferDialog::OnNewPlayerInfoButtonPressed()
{
    GenericPopupScreen::Show("SHOP_CATCH_UP_TITLE", TiersText("SHOP_CATCH_UP_DESC", m_tiersSkipped), false, false);
}

void SeasonPassOfferDialog::Purchase(const IAPProduct& product, bool isAccelerator)
{
    const auto onSuccess = [isAccelerator, onBought = m_onSuccessCallback, onClose = m_onCloseCallback,
                            onComplete = OnIAPComplete(product)](const std::string& pendingRewardId,
                                                                 const Rewards& rewards) {
        onBought(rewards);
        onClose();
        Analytics::SeasonPassPurchased(rewards, pendingRewardId);
        if (isAccelerator)
            OfferDisplay::MarkAcceleratorPurchased(true);
        onComplete();
        Celebrate();
    };
    Buy(product, onSuccess, false);
}

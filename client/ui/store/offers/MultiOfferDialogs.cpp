#include "client/ui/store/offers/MultiOfferDialogs.h"

#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/modes/GameModeTuning.h"
#include "client/ui/store/offers/IAPTripleOfferEntry.h"
#include "client/ui/store/offers/OfferDialogParts.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(IAPSpecialOfferBuyAll);
REGISTER_CLASS(MultiOfferDialog);
REGISTER_CLASS(MultiOfferDialogNew);
REGISTER_CLASS(TripleOfferDialog);
REGISTER_CLASS(GenericOfferDialog);

using namespace GameServer;
using namespace OfferDisplay;

namespace {

bool IsBought(const StoreFunctions& store, const std::string& offerId, int offerIndex)
{
    return std::ranges::count(store.GetSalesOfferIndices(offerId), offerIndex) == 0;
}

} // namespace

void IAPSpecialOfferBuyAll::SetupScreen(const GameState& gamestate, const std::string& offerId, int offerIndex,
                                        bool triggerPurchase, const Callback<>& onClose,
                                        const SuccessCallback& onSuccess)
{
    const StoreFunctions store = gamestate->Store();
    m_gamestate = gamestate;
    m_offerId = offerId;
    m_onCloseCallback = onClose;
    m_onSuccessCallback = onSuccess;
    Owner()->SetActive(true);
    BindPurchaseButton(triggerPurchase);
    ShowValueBadge(store.GetSalesOfferBuyAllValueBadgeTextId(offerId),
                   store.GetSalesOfferBuyAllValueBadgeNumberText(offerId));
    Analytics::SalesOfferDisplay(offerId, Uid(offerId, offerIndex));
    SetIAPInfo(gamestate->IAPs().GetIAPProduct(store.GetSalesOfferBuyAllIAP(offerId)), true);
}

void MultiOfferDialog::MarkFields(Marks<MultiOfferDialog>& marks)
{
    marks[&MultiOfferDialog::buyAllOffer].EmptyByDefault();
}

void MultiOfferDialog::OnSetupScreen(const SalesOfferData&)
{
    const StoreFunctions store = m_gamestate->Store();
    const auto isBought = [&](int index) { return IsBought(store, m_offerId, index); };
    for (int index = 0; index < std::ssize(offers); ++index) {
        offers[index]->SetupScreen(m_gamestate, m_offerId, index, true, {}, {});
        offers[index]->SetSoldoutState(isBought(index));
    }
    const std::vector<std::string> keys = store.GetSalesOfferIAPKeys(m_offerId);
    ShowTitleImages(keys);
    ShowBuyAll();
    SetIsInScrollList(false);
    Analytics::MultiOfferSalesOfferDisplay(m_offerId, keys.at(0), keys.at(1), keys.at(2), isBought(0), isBought(1),
                                           isBought(2));
}

// The best crates come last in the group, and first here.
void MultiOfferDialog::ShowTitleImages(const std::vector<std::string>& iapKeys)
{
    const IAPFunctions iaps = m_gamestate->IAPs();
    std::vector<std::string> crates;
    for (const std::string& key : iapKeys) {
        const std::string& mainCrate = iaps.GetIAPCrateKey(key, 0);
        if (!mainCrate.empty())
            crates.push_back(mainCrate);
        for (const std::string& bonusCrate : iaps.GetIAPBonusCrateKeys(key, 0))
            if (bonusCrate != mainCrate)
                crates.push_back(bonusCrate);
    }
    for (ptrdiff_t index = 0; index < std::ssize(titleImages); ++index) {
        const ptrdiff_t crate = std::max<ptrdiff_t>(0, std::ssize(crates) - 1 - index);
        ShowPicture(titleImages[index], crates.empty() ? "" : CratePicture(crates[crate]));
    }
}

void MultiOfferDialog::ShowBuyAll()
{
    const StoreFunctions::BuyAllOfferData buyAll = m_gamestate->Store().GetBuyAllOfferData(m_offerId);
    if (!buyAllOffer || buyAll.iapKey.empty())
        return Show(buyAllOffer, false);
    buyAllOffer->SetupScreen(m_gamestate, m_offerId, SalesOfferData::kPrimaryIndex, true, {}, {});
    const bool isNoneLeft = buyAll.purchaseAmountLeft < 1;
    if (buyAll.available)
        buyAllOffer->SetUnavailableState(isNoneLeft);
    else
        buyAllOffer->SetSoldoutState(isNoneLeft);
}

void MultiOfferDialogNew::RefreshOffers()
{
    ShowPicture(titleBanner, BannerName());
    const StoreFunctions store = m_gamestate->Store();
    const std::vector<std::string> keys = store.GetSalesOfferIAPKeys(m_offerId);
    for (int index = 0; index < std::ssize(entries); ++index) {
        const bool isBought = IsBought(store, m_offerId, index);
        entries[index]->Initialize({this, &MultiOfferDialogNew::RefreshOffers}, keys.at(index), index, false);
        entries[index]->SetButtonInteractable(!isBought);
        entries[index]->SetSoldoutState(isBought);
    }
}

std::string MultiOfferDialogNew::BannerName() const
{
    const auto isFor = [this](std::string_view event) { return m_offerId.find(event) != std::string::npos; };
    if (isFor("pennant") || isFor("homerun")) {
        const std::string mode = m_gamestate->GameModes().GetActiveGameMode().Key;
        return mode.empty() ? "" : Tuning::gameModes()->GetGameModeIconName(mode);
    }
    return isFor("big_swing") ? "Art/EVENT_BANNER_PIGGY_RACE" : "";
}

void TripleOfferDialog::OnSetupScreen(const SalesOfferData&)
{
    const StoreFunctions store = m_gamestate->Store();
    const std::vector<std::string> keys = store.GetSalesOfferIAPKeys(m_offerId);
    offerTitleText->SetText(TextOf(store.GetSalesOfferTitleTextId(m_offerId, 0)));
    int mostItems = 0;
    for (int index = 0; index < std::ssize(m_entries); ++index) {
        const Ref<IAPTripleOfferEntry> entry = m_entries[index];
        const bool isBought = IsBought(store, m_offerId, index);
        const bool isLocked = index > 0 && !IsBought(store, m_offerId, index - 1);
        entry->Initialize(m_onCloseCallback, keys.at(index), index, false);
        entry->SetButtonInteractable(!isBought && !isLocked);
        entry->SetLockState(isLocked);
        entry->SetSoldoutState(isBought);
        mostItems = std::max(mostItems, entry->ItemCount());
    }
    for (const Ref<IAPTripleOfferEntry>& entry : m_entries)
        entry->SetWidth(mostItems);
}

void GenericOfferDialog::OnSetupScreen(const SalesOfferData&)
{
    entry->Initialize(m_onCloseCallback, ProductAt(0).tuningKey, 0, true);
}

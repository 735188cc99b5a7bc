#include "client/ui/store/offers/OfferMiniDisplays.h"

#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/social/profile/SocialsPopupScreen.h"
#include "client/ui/store/CurrencyConversionSpecialOfferPopupScreen.h"
#include "client/ui/store/SpecialOfferWidget.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/offers/BankData.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(IAPSpecialOfferMiniDisplay);
REGISTER_CLASS(DailyGemSpecialOfferMiniDisplay);
REGISTER_CLASS(CurrencyConversionSpecialOfferMiniDisplay);
REGISTER_CLASS(FacebookConnectOfferMiniDisplay);

using namespace GameServer;

namespace {

bool HasSomethingToSell(const StoreFunctions& store, const std::string& offerId)
{
    const std::vector<std::string> keys = store.GetSalesOfferIAPKeys(offerId);
    // The last step of a triple offer is free for whoever has paid for the one before it.
    const bool hasSeveral = store.IsMultiOffer(offerId) || store.IsTripleOffer(offerId);
    const std::vector<int> indices =
        hasSeveral ? store.GetSalesOfferIndices(offerId) : std::vector{store.GetSalesOfferPrimaryIndex(offerId)};
    return std::ranges::any_of(indices, [&](int index) { return store.CanConsumeSpecialOffer(keys.at(index)); });
}

// On the same screen.
bool HasTile(const Component& thumbnail, const std::string& offerId)
{
    const Ref<Canvas> screen = thumbnail.Owner()->GetComponentInParents<Canvas>();
    return std::ranges::count(screen->Owner()->GetComponentsInChildren<SpecialOfferWidget>(), offerId,
                              [](const Ref<SpecialOfferWidget>& tile) { return tile->OfferId(); }) > 0;
}

} // namespace

void IAPSpecialOfferMiniDisplay::UpdateOffers(const GameState& gamestate, DateTime serverTime, Offers& offers)
{
    const StoreFunctions store = gamestate->Store();
    const std::string bank = BankData::ActiveOfferId();
    const std::string seasonPass = store.GetActiveSeasonPassIAPOffer();
    for (const std::string& id : store.GetActiveIAPSalesOffers(serverTime)) {
        const bool isHidden = store.IsOfferHidden(id) || store.IsOfferMiniDisplayHidden(id);
        if (!isHidden && id != seasonPass && id != bank && HasSomethingToSell(store, id) && !HasTile(*this, id))
            offers.emplace_back(id, this);
    }
}

Ref<RectTransform> IAPSpecialOfferMiniDisplay::Show(const GameState& gamestate, const std::string& offerId)
{
    const int offerIndex = gamestate->Store().GetSalesOfferPrimaryIndex(offerId);
    m_offerId = offerId;
    GetTransform()->SetLocalScale({1, 1, 1});
    Owner()->SetActive(true);
    offerText->SetText(OfferDisplay::TextOf(gamestate->Store().GetSalesOfferTitleTextId(offerId, offerIndex)));
    m_countdown.Stop();
    m_countdown = StartRoutine(CountDown());
    Analytics::SalesOfferDisplay(offerId, OfferDisplay::Uid(offerId, offerIndex));
    ShowProduct(gamestate, offerIndex);
    return GetRectTransform();
}

void IAPSpecialOfferMiniDisplay::ShowProduct(const GameState& gamestate, int offerIndex)
{
    const std::string crateKey =
        gamestate->IAPs().GetIAPCrateKey(gamestate->Store().GetSalesOfferIAPKeys(m_offerId).at(offerIndex), 0);
    const auto cards = crateKey.empty() ? std::vector<std::pair<std::string, int>>()
                                        : gamestate->Crates().GetGuaranteedCardsByCardId(crateKey);
    OfferDisplay::ShowPicture(sprite, crateKey.empty() ? SalesOfferData::Of(m_offerId, offerIndex)->TitleImage : "");
    OfferDisplay::Show(cardItem, !cards.empty());
    OfferDisplay::Show(cardPackItem, !crateKey.empty() && cards.empty());
    if (cards.empty())
        return cardPackItem->SetData(gamestate, crateKey);
    cardItem->SetSprite(Tuning::cards()->GetCardSpriteSmall(cards.front().first));
    cardItemText->SetText(std::to_string(cards.front().second));
}

Routine IAPSpecialOfferMiniDisplay::CountDown()
{
    co_await OfferDisplay::CountDown(m_offerId, timerText);
    co_await PanelMotion::PopOut(GetTransform());
    Owner()->SetActive(false);
}

bool IAPSpecialOfferMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string& offerId, DateTime utcNow)
{
    return gamestate->Store().IsSalesOfferActive(offerId, utcNow) && !HasTile(*this, offerId);
}

void IAPSpecialOfferMiniDisplay::OnPressed()
{
    SpecialOfferPurchasePopupScreen::Show(m_offerId, SalesOfferData::kPrimaryIndex, true, {});
}

Ref<RectTransform> DailyGemSpecialOfferMiniDisplay::Show(const GameState&, const std::string&)
{
    Owner()->SetActive(true);
    Analytics::RecordUIView("FacebookThumbnailMiniDisplay_" + MenuManager::NameOfTopMenu());
    return GetRectTransform();
}

bool DailyGemSpecialOfferMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string&, DateTime utcNow)
{
    return gamestate->DailyRewards().HasDailyRewardOffers(utcNow);
}

void DailyGemSpecialOfferMiniDisplay::OnPressed()
{
    StoreScreen::OpenToDailyRewards(true);
}

void CurrencyConversionSpecialOfferMiniDisplay::UpdateOffers(const GameState& gamestate, DateTime serverTime,
                                                             Offers& offers)
{
    if (const auto bundles = gamestate->Store().GetActiveBundleSalesOffers(serverTime); !bundles.empty())
        offers.emplace_back(bundles.front(), this);
}

Ref<RectTransform> CurrencyConversionSpecialOfferMiniDisplay::Show(const GameState& gamestate,
                                                                   const std::string& offerId)
{
    m_offerId = offerId;
    GetComponent<SpecialOfferDialog>()->SetupScreen(gamestate, offerId, SalesOfferData::kPrimaryIndex, false, {}, {});
    return GetRectTransform();
}

bool CurrencyConversionSpecialOfferMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string& offerId,
                                                              DateTime utcNow)
{
    return gamestate->Store().IsSalesOfferActive(offerId, utcNow);
}

void CurrencyConversionSpecialOfferMiniDisplay::OnPressed()
{
    CurrencyConversionSpecialOfferPopupScreen::Show(m_offerId, true);
}

Ref<RectTransform> FacebookConnectOfferMiniDisplay::Show(const GameState&, const std::string&)
{
    Owner()->SetActive(true);
    return GetRectTransform();
}

bool FacebookConnectOfferMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string&, DateTime)
{
    const SocialFunctions social = gamestate->Social();
    const auto* reward = social.GetSocialRewardData(SocialTuningData::RewardType::Connect);
    const int64_t gems = reward ? reward->Currency.ValueOr("Premium", 0) : 0;
    offerAmountText->SetText(Format("+{0}", gems));
    return gems > 0 && !FacebookManager::IsLoggedIn() && !social.HasReceivedFacebookConnectReward();
}

void FacebookConnectOfferMiniDisplay::OnPressed()
{
    if (NetworkConnectionManager::Instance()->IsOnline(true))
        SocialsPopupScreen::Show(SocialsPopupScreen::TabScreen::Friends);
}

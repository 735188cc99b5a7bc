#include "client/ui/store/SpecialOfferWidget.h"

#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/offers/SalesOfferData.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(SpecialOfferWidget);

using namespace GameServer;
using namespace OfferDisplay;
using enum SalesOfferData::TemplateType;

namespace {

void ShowTitle(Ref<Text> title, const std::string& text)
{
    Show(title, true);
    title->SetText(text);
}

} // namespace

void SpecialOfferWidget::Setup(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate,
                               const std::string& offerId, int offerIndex)
{
    for (const Ref<SceneObject>& part :
         {m_noAdsIcon, m_ticketOfferImages, m_acceleratorIcon, m_batsOfferImages, m_boostOfferIcon, m_cardIcon->Owner(),
          m_offerIcon->Owner(), m_titleText->Owner(), m_gradientTitleText->Owner()})
        part->SetActive(false);
    m_gameState = gamestate;
    m_offerId = offerId;
    m_offerIndex = offerIndex;
    m_offerData = SalesOfferData::Of(offerId, offerIndex);

    if (!ShowByTemplate())
        ShowPicture(m_offerIcon,
                    m_offerData->HubTitleImage.empty() ? m_offerData->TitleImage : m_offerData->HubTitleImage);
    m_countdown.Stop();
    if (Owner()->IsActiveInHierarchy())
        m_countdown = StartRoutine(CountDown());
}

bool SpecialOfferWidget::ShowByTemplate()
{
    const IAPFunctions iaps = m_gameState->IAPs();
    switch (m_offerData->PopupTemplateType) {
    case SAO_BAT:
        Show(m_titleText, true);
        BatDisplay::Show(iaps.GetVisibleBatReward(IAPKey(m_offerIndex), 0).first, m_titleText, {});
        m_noAdsIcon->SetActive(iaps.IsAdPassIAP(IAPKey(m_offerIndex)));
        return false;
    case SAO_LEGENDARY_PLAYER:
        ShowTitle(m_gradientTitleText, Localization::Get("RARITY_NAME_LEGENDARY_TITLE"));
        return false;
    case SAO_PREMIUM_BUNDLE:
    case SAO_MULTI_OFFER:
    case SAO_MULTI_BUY_ALL_OFFER:
        ShowPicture(m_offerIcon, CratePicture(iaps.GetIAPCrateKey(IAPKey(0), 0)));
        return true;
    case SAO_STADIUM:
        ShowTitle(m_titleText, Format(Localization::Get("MATCHWIN_CRATE_DIVISION_LABEL"),
                                      Replace(m_gameState->Store().GetSalesOfferVisualKey(m_offerId, m_offerIndex),
                                              "UnlockDivision", "")));
        return false;
    case SAO_MULTI_OFFER_NEW:
        ShowHubTitle(m_titleText);
        ShowBats(m_batImages.size());
        return true;
    case SAO_TICKET_OFFER:
        ShowHubTitle(m_titleText);
        m_ticketOfferImages->SetActive(true);
        m_acceleratorIcon->SetActive(m_offerId.find("accelerator") != std::string::npos);
        return true;
    default:
        return ShowByOffer();
    }
}

bool SpecialOfferWidget::ShowByOffer()
{
    if (m_gameState->Store().GetSalesOfferVisualKey(m_offerId, m_offerIndex) == "boost_offer") {
        ShowHubTitle(m_titleText);
        m_boostOfferIcon->SetActive(true);
        return true;
    }
    if (m_offerId.find("big_swing") != std::string::npos) {
        ShowHubTitle(m_titleText);
        ShowCard(m_bigSwingSprite);
        ShowBats(1);
        return true;
    }

    ShowHubTitle(m_gradientTitleText);
    m_noAdsIcon->SetActive(m_gameState->IAPs().IsAdPassIAP(IAPKey(m_offerIndex)));
    const std::string crateKey = m_gameState->IAPs().GetIAPCrateKey(IAPKey(m_offerIndex), 0);
    if (crateKey.empty())
        return false;
    const auto cards = m_gameState->Crates().GetGuaranteedCardsByCardId(crateKey);
    if (!cards.empty())
        ShowCard(Tuning::cards()->GetCardSpriteSAO(cards.front().first));
    return !cards.empty();
}

void SpecialOfferWidget::ShowBats(size_t most)
{
    const std::vector<std::string> bats = m_gameState->IAPs().GetBatRewards(IAPKey(0), 0).Keys();
    m_batsOfferImages->SetActive(true);
    for (size_t index = 0; index < m_batImages.size(); ++index)
        ShowPicture(m_batImages[index],
                    index < std::min(most, bats.size()) ? BatDisplay::VisualOf(bats[index]).iconName() : "");
}

void SpecialOfferWidget::ShowCard(Ref<Sprite> sprite)
{
    Show(m_cardIcon, true);
    m_cardIcon->SetSprite(sprite);
}

void SpecialOfferWidget::ShowHubTitle(Ref<Text> title)
{
    if (const std::string term = m_gameState->Store().GetSalesOfferHubTitleTextId(m_offerId, m_offerIndex);
        !term.empty())
        ShowTitle(title, Localization::Get(term));
}

std::string SpecialOfferWidget::IAPKey(int offerIndex) const
{
    return m_gameState->Store().GetSalesOfferIAPKeys(m_offerId).at(offerIndex);
}

Routine SpecialOfferWidget::CountDown()
{
    co_await OfferDisplay::CountDown(m_offerId, m_timerText);
    Owner()->SetActive(false);
}

void SpecialOfferWidget::OnClick()
{
    const SalesOfferData::TemplateType type = m_offerData->PopupTemplateType;
    const bool isSoldInStore =
        type == SAO_BAT || type == SAO_LEGENDARY_PLAYER || type == SAO_MULTI_OFFER || type == SAO_MULTI_BUY_ALL_OFFER;
    const bool hasMultipleIndices =
        type == SAO_PREMIUM_BUNDLE && m_gameState->Store().GetSalesOfferIndices(m_offerId).size() > 1;
    if (isSoldInStore || hasMultipleIndices)
        return StoreScreen::OpenToSpecialOffer(true, m_offerId, SalesOfferData::kPrimaryIndex);
    SpecialOfferPurchasePopupScreen::Show(m_offerId, m_offerIndex, true, {});
    ReportTrigger(m_offerId);
}

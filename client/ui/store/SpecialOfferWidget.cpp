#include "client/ui/store/SpecialOfferWidget.h"

#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/store/SpecialOfferPopups.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SpecialOfferWidget);

void SpecialOfferWidget::Setup(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate,
                               const std::string& offerId, int offerIndex)
{
    NotYetBuilt("SpecialOfferWidget's titles and offer art");
    m_offerId = offerId;
    m_offerIndex = offerIndex;
    const std::string product = gamestate->Store().GetSalesOfferIAPKeys(offerId).at(offerIndex);
    m_offerIcon->SetSpriteName(Tuning::storeVisual()->GetVisual(gamestate->IAPs().GetIAPVisualKey(product)).icon);
    m_timerText->SetTime(gamestate->Store().GetSalesOfferTimeRemaining(offerId), {.precision = 2, .zeroPad = false});
}

void SpecialOfferWidget::OnClick()
{
    SpecialOfferPurchasePopupScreen::Show(m_offerId, m_offerIndex, true, {});
}

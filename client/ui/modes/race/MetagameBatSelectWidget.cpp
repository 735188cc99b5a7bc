/*
 * Fits the general bat card to a race: the bonus text comes from the race's bonus for the bat, and
 * an offer opens the race's own purchase confirmation.
 */
#include "client/ui/modes/race/MetagameBatSelectWidget.h"

#include "client/common/Localization.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/store/PurchaseConfirmations.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(MetagameBatSelectWidget);

void MetagameBatSelectWidget::MarkFields(Marks<MetagameBatSelectWidget>& marks)
{
    marks[&MetagameBatSelectWidget::m_freeImage].EmptyByDefault();
}

void MetagameBatSelectWidget::Setup(const std::string& metagameId, const std::string& batId, bool forConfirmation,
                                    bool showFreeImage)
{
    // BonusText and OfferBat read the race's id, so it is stored before the base class does its
    // setup.
    m_metagameId = metagameId;
    BatSelectWidget::Setup(batId, forConfirmation);
    if (m_freeImage)
        m_freeImage->SetActive(showFreeImage && m_batCount < 1);
}

std::string MetagameBatSelectWidget::BonusText(bool isDefault) const
{
    const auto bonus = gamestate()->Metagame().GetBatBonus(m_metagameId, m_batId);
    // A bat without a bonus entry counts as a default one. Bonuses below 1 get the no-bonus text,
    // since rounding toward zero would print 0; a bonus of 2.7 prints as 2.
    const auto [win, loss] = bonus.value_or(GameServer::BatBonus());
    if (isDefault || win < 1)
        return Localization::Get("BIG_SWING_RACE_BAT_NO_BONUS");
    return Format(Localization::Get("BIG_SWING_RACE_BAT_WIN_BONUS"), RoundTowardZero(win));
}

void MetagameBatSelectWidget::OfferBat() const
{
    MetagameBatPurchaseConfirmationPopupScreen::Show(m_metagameId, m_batId);
}

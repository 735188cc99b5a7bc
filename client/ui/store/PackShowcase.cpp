/*
 * Fills the goods window with a pack for money, coins or a captioned item. Each public method
 * first calls the private Show, which sets icon and background and hides the bonus display, so
 * nothing of an earlier pack's bonus remains. ShowIAP turns that display on again only when the
 * bonus changes the reward.
 */
#include "client/ui/store/PackShowcase.h"

#include "client/common/Localization.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(PackShowcase);

using namespace GameServer;

void PackShowcase::ShowIAP(const std::string& tuningKey)
{
    const IAPFunctions iaps = gamestate()->IAPs();
    const CurrencyDict base = iaps.GetIAPCurrencyReward(tuningKey, 0);
    const double multiplier = iaps.GetFirstTimeBonus(tuningKey);
    // A multiplier of 1 or less leaves the base as it is. With a base of 100 and a multiplier of 2
    // the window shows 200, and 100 struck through.
    const CurrencyDict reward = multiplier > 1 ? base * multiplier : base;
    Show(Tuning::storeVisual()->GetVisual(iaps.GetIAPVisualKey(tuningKey)).icon, m_productBackground);
    ShowReward(reward);
    if (reward == base)
        return;

    m_bonusDisplay->SetActive(true);
    m_baseRewardAmount->SetPrice(base);
    m_baseRewardAmount->ShowStrikethrough(true);
    m_bonusDisplayText->SetText(iaps.GetFirstTimeBonusDisplay(tuningKey));
    m_bonusPromotionDisplayText->SetText(
        Format(Localization::Get("STORE_DOUBLE_GEMS_OFFER"), Format("{0:0.#}", multiplier)));
}

void PackShowcase::ShowCoins(const std::string& icon, const CurrencyDict& reward)
{
    Show(icon, m_coinBackground);
    ShowReward(reward);
}

// The caption goes into the text that otherwise holds the amount.
void PackShowcase::ShowItem(const std::string& icon, const std::string& caption)
{
    Show(icon, m_batBackground);
    m_rewardAmount->SetIAPPrice(caption);
}

void PackShowcase::Show(const std::string& icon, Color background)
{
    m_productIcon->SetSpriteName(icon);
    m_productIconBG->SetColor(background);
    m_bonusDisplay->SetActive(false);
}

void PackShowcase::ShowReward(const CurrencyDict& reward)
{
    m_rewardAmount->ShowCurrencySprite(true, false);
    m_rewardAmount->SetPrice(reward);
}

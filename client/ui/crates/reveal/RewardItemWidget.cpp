#include "client/ui/crates/reveal/RewardItemWidget.h"

#include "client/match/engine/ball/BallTrailEffectTuning.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/HomeRunEffectTuning.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/collection/lineup/BoostWidgets.h"
#include "client/ui/crates/reveal/TokenItemWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyItems.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "client/ui/progression/pass/SeasonTicketItemWidget.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"

REGISTER_CLASS(RewardItemWidget);
REGISTER_CLASS(SummaryRewardItemWidget);

using namespace GameServer;

void RewardItemWidget::SetupClubMedals(int64_t amount)
{
    ShowOnly(m_clubMedalsItem);
    m_clubMedalsText->SetText(Format("+{0}", amount));
}

void RewardItemWidget::SetupSeasonTicketCurrency(int64_t amount, bool willAnimate)
{
    ShowOnly(seasonTicketItem->Owner());
    seasonTicketItem->Setup(CurrencyType::SeasonTicket, amount, willAnimate, false);
}

void RewardItemWidget::SetupCurrency(CurrencyType currency, int64_t amount)
{
    if (const CardRarities rarity = CurrencyFunctions::GetRarityForToken(currency); rarity != CardRarities::BEGINNER) {
        ShowOnly(m_tokenItem->Owner());
        m_tokenItem->Setup(rarity, static_cast<int>(amount), 0);
    } else {
        ShowOnly(m_currencyItem->Owner());
        m_currencyItem->Setup(currency, amount);
    }
}

void RewardItemWidget::SetupEmote(const std::string& emoteId)
{
    ShowOnly(m_emoteItem->Owner());
    m_emoteItem->Setup(emoteId);
}

void RewardItemWidget::SetupPortrait(const std::string& portraitId)
{
    m_portraitItem->SetSpriteName(Tuning::portraitFrameVisual()->GetPortraitFrameSpriteName(portraitId));
    ShowOnly(m_portraitItem->Owner()->Parent());
}

void RewardItemWidget::SetupHomeRun(const std::string& homeRunId)
{
    const std::string key = gamestate()->Cosmetics().GetVisualKey(CosmeticType::HomeRunCelebrations, homeRunId);
    m_homeRunIcon->SetSpriteName(Tuning::homeRunEffectTuning()->GetHomeRunEffect(key).effectSprite);
    ShowOnly(m_homeRunIcon->Owner()->Parent());
}

void RewardItemWidget::SetupBallTrail(const std::string& ballTrailId)
{
    const std::string key = gamestate()->Cosmetics().GetVisualKey(CosmeticType::BallTrails, ballTrailId);
    const auto& trail = Tuning::ballTrailEffectTuning()->GetEffect(key);
    m_ballTrailIcon->SetSpriteName(trail.effectIcon);
    m_ballTrailNameText->SetText(Translations::Text(trail.NameLoc));
    ShowOnly(m_ballTrailIcon->Owner()->Parent());
}

void RewardItemWidget::SetupBat(const std::string& batId, int amount)
{
    ShowOnly(m_batItem->Owner());
    m_batItem->Setup(batId, amount, "+{0}");
}

void RewardItemWidget::SetupBoost(const std::string& boostId, int amount)
{
    ShowOnly(m_boostItem->Owner());
    m_boostItem->Setup(boostId, amount);
}

void RewardItemWidget::ResetDisplay()
{
    for (const Ref<SceneObject>& part :
         {seasonTicketItem->Owner(), m_currencyItem->Owner(), m_tokenItem->Owner(), m_emoteItem->Owner(),
          m_batItem->Owner(), m_boostItem->Owner(), m_clubMedalsItem, m_portraitItem->Owner()->Parent(),
          m_homeRunIcon->Owner()->Parent(), m_ballTrailIcon->Owner()->Parent()})
        part->SetActive(false);
}

void RewardItemWidget::ShowOnly(Ref<SceneObject> part)
{
    ResetDisplay();
    part->SetActive(true);
}

void SummaryRewardItemWidget::SetupCard(const GrantedRewards::ICard& card, const GrantedRewards& rewards)
{
    const auto [duplicates, required] = gamestate()->Cards().GetCardLevelProgress(card.id);
    ShowOnly(m_cardItem->Owner());
    m_cardItem->SetupWidget(card.id);
    m_cardItem->SetCardCount(card.count + rewards.duplicateCardConversionReward.ValueOr(card.id, {}).count);
    m_cardItem->SetUpgradeIconAndMessage(gamestate()->Cards().CanAffordCardsForUpgrade(card.id));
    m_cardItem->ShowProgressBar(true);
    m_cardItem->SetNewBadge(card.isNew);
    m_cardItem->SetCardLevelProgress(duplicates, required);
}

void SummaryRewardItemWidget::SetupEquipment(const GrantedRewards::ICard& item, const GrantedRewards& rewards)
{
    const auto [duplicates, required] = gamestate()->Equipment().GetCardLevelProgress(item.id);
    ShowOnly(m_equipmentItem->Owner());
    m_equipmentItem->Setup(gamestate(), item.id);
    m_equipmentItem->SetCardCount(item.count + rewards.duplicateEquipmentConversionReward.ValueOr(item.id, {}).count);
    m_equipmentItem->SetUpgradeIconAndMessage(gamestate()->Equipment().CanAffordUpgrade(item.id).duplicateCards);
    m_equipmentItem->ShowProgressBar(true);
    m_equipmentItem->SetCardLevelProgress(duplicates, required);
}

void SummaryRewardItemWidget::ResetDisplay()
{
    RewardItemWidget::ResetDisplay();
    m_cardItem->Owner()->SetActive(false);
    m_equipmentItem->Owner()->SetActive(false);
}

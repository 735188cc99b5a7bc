#include "client/match/presentation/hud/InGameInfo.h"

#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/presentation/hud/HudWidgets.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/CardStatItem.h"
#include "client/ui/collection/CardStatPanels.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(InGameCardInfoPopup);
REGISTER_CLASS(InGameCardInfoButton);
REGISTER_CLASS(InGameBatInfoButton);

void InGameCardInfoPopup::Show(const std::string& cardId, bool isYourOwnPlayerCard)
{
    Owner()->SetActive(true);
    try {
        std::shared_ptr<GameServerManager::I_GameStateApi> side = gamestate();
        if (!isYourOwnPlayerCard)
            side = gamestate()->Opponent();
        DressCard(*playerCard, isYourOwnPlayerCard ? 0 : 1);
        // The match has taken the player's bat, which need not be in hand any more.
        SetupWidget(
            {.id = cardId,
             .level = side->I_Cards()->GetCardLevel(cardId),
             .bat = isYourOwnPlayerCard ? gamestate()->Bats().GetLastUsedBat() : side->I_Bats()->GetActiveBat()});
        PanelMotion::PopIn(dialogPanel);
    } catch (const std::exception& error) {
        Log::Error(Format("The card \"{0}\" cannot be shown: {1}", cardId, error.what()));
        Hide();
    }
}

void InGameCardInfoPopup::SetupWidget(const Card& card)
{
    const GameServer::CardFunctions cards = gamestate()->Cards();
    const GameServer::CardRarities rarity = cards.GetCardRarity(card.id);
    playerCard->ShowFace(card.id);
    costText->SetText(Format("${0}", cards.GetCardSalaryCost(card.id)));
    rarityText->SetText(Localization::Get("RARITY_NAME_" + EnumName(rarity)));
    rarityText->SetColor(Tuning::uiVisual()->rarity.GetRarityTextColour(rarity));
    levelText->SetText(Format(Localization::Get("CARD_LEVEL_TEXT_FORMAT"), card.level));
    ShowAbility(card);
    ShowStats(card);
    ShowDoorChances(card);
}

void InGameCardInfoPopup::ShowAbility(const Card& card)
{
    const Ref<AbilityData> ability = Tuning::cards()->GetAbilityData(card.id);
    icon->SetEnabled(static_cast<bool>(ability));
    detailsPanel->SetActive(static_cast<bool>(ability));
    abilityName->SetText(ability ? ability->abilityName() : Localization::Get("NONE_TEXT"));
    if (!ability)
        return;
    icon->SetSprite(ability->abilityIcon);
    description->SetText(ability->abilityDescription());

    const NumericUpgrade& chances = Tuning::cards()->GetAbilityUpgrades(card.id);
    const int chance = RoundTowardZero(chances.GetUpgradeValue(card.level));
    const float bonus = BatDisplay::AbilityBonus(card.bat, card.id);
    progressBar->SetProgress(chance, 100);
    progressBar->SetMaxPotentialBar(RoundTowardZero(chances.GetMaxUpgradeValue()), 100);
    progressBar->SetBarUpgradeDelta(0, 100);
    progressBar->SetAppliedBonusesBar(chance + RoundTowardZero(bonus), 100);

    const bool hasBonus = bonus > 0 && !gamestate()->Bats().IsDefaultBat(card.bat);
    batBonusContainer->SetActive(hasBonus);
    if (!hasBonus)
        return;
    batImage->SetSpriteName(BatDisplay::VisualOf(card.bat).iconName());
    batBonusText->SetText(Format("+{0}%", RoundHalfToEven(bonus)));
}

void InGameCardInfoPopup::ShowStats(const Card& card)
{
    statsPanel->Populate(Tuning::cards()->GetCardUpgrades(card.id),
                         [&](const NumericUpgrade& stat, Ref<SceneObject> row) {
                             row->GetComponent<CardStatItem>()->SetCardStat(stat, card.level, card.bat, false);
                         });
}

void InGameCardInfoPopup::ShowDoorChances(const Card& card)
{
    const bool bats = gamestate()->Cards().GetCardFieldPosition(card.id) != GameServer::CardFieldPosition::Pitcher;
    hitPossiblityPanel->Owner()->Parent()->Parent()->SetActive(bats);
    if (bats)
        HitPossibilityWidget::Populate(hitPossiblityPanel, Tuning::cards()->GetDoorChanceList(card.id));
}

void InGameCardInfoButton::Setup(const std::string& cardId)
{
    cardInfoPopup->Hide();
    m_cardId = cardId;
}

void InGameCardInfoButton::OnClickCardInfo()
{
    if (!m_cardId.empty())
        cardInfoPopup->Show(m_cardId, IsYourOwnPlayerCard);
}

void InGameCardInfoButton::OnDisable()
{
    if (cardInfoPopup)
        cardInfoPopup->Hide();
}

void InGameBatInfoButton::Setup(const std::string& batId, DateTime startTime)
{
    m_batId = batId;
    m_startTime = startTime;
    UpdateDisplay();
}

void InGameBatInfoButton::UpdateDisplay()
{
    batImage->SetSpriteName(BatDisplay::VisualOf(m_batId).iconName());
}

void InGameBatInfoButton::SetVisible(bool isVisible)
{
    Owner()->SetActive(isVisible && gamestate()->Bats().CanEquipSpecialBats());
}

void InGameBatInfoButton::OnClickBatInfo()
{
    const PreMatchData& match = GameManager::PreMatch();
    const bool isInEvent = match.opsTuningType != GameServer::OpsTuningType::Invalid;
    batInfoPopup->Show(m_batId, m_startTime, isInEvent ? match.opsTuningKey : "");
}

void InGameBatInfoButton::OnReleaseBatInfo()
{
    batInfoPopup->Hide();
}

void InGameBatInfoButton::OnDisable()
{
    if (batInfoPopup)
        batInfoPopup->Hide();
}

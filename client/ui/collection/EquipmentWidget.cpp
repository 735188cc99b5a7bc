#include "client/ui/collection/EquipmentWidget.h"

#include "client/audio/SoundEmitter.h"
#include "client/common/Localization.h"
#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardStatItem.h"
#include "client/ui/collection/UpgradeStateWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(EquipmentWidget);
REGISTER_CLASS(JerseyStatWidget);

using GameServer::EquipmentData;
using GameServer::EquipmentFunctions;

namespace {

const EquipmentTuning::SerializableEquipment& Item(const std::string& id)
{
    return Tuning::equipmentTuning()->GetEquipmentById(id);
}

// With copies, because the action may fill the tile anew.
void Tell(EquipmentWidget::Action action, std::string cardId)
{
    action(cardId);
}

} // namespace

void EquipmentWidget::MarkFields(Marks<EquipmentWidget>& marks)
{
    using T = EquipmentWidget;
    const auto optional = [&](auto... part) { (marks[part].EmptyByDefault(), ...); };
    optional(&T::statsPanel, &T::m_noItemPanel, &T::m_highlight, &T::m_activeCheckmark, &T::m_upgradeIcon);
}

void EquipmentWidget::Setup(GameState gamestate, std::string cardId, GameServer::EquipmentType equipmentType,
                            Action onPressed, Action onUpgradePressed)
{
    m_gamestate = std::move(gamestate);
    m_cardId = std::move(cardId);
    m_equipmentType = equipmentType;
    m_onPressed = onPressed;
    m_onUpgradePressed = onUpgradePressed;
    const EquipmentFunctions& equipment = m_gamestate->Equipment();

    StopLevelAndBar();
    const bool isItem = !m_cardId.empty();
    ShowPart(m_noItemPanel, !isItem);
    ShowWorn((isItem || !m_noItemPanel) && m_cardId == equipment.GetEquipmentByType(equipmentType));
    for (const Ref<Component>& part : std::initializer_list<Ref<Component>>{equipmentItem, levelText, progressBar})
        ShowPart(part, isItem);
    salaryCostPanel->SetActive(isItem);
    if (!isItem)
        return ShowNothing();

    const EquipmentData owned = equipment.GetEquipmentData(m_cardId).value();
    ShowItem(owned);
    ShowUpgrade(owned);
}

void EquipmentWidget::Setup(GameState gamestate, const std::string& cardId, Action onPressed, Action onUpgradePressed)
{
    Setup(gamestate, cardId, gamestate->Equipment().GetTypeById(cardId), onPressed, onUpgradePressed);
}

void EquipmentWidget::ShowWorn(bool isWorn)
{
    ShowPart(m_highlight, isWorn);
    ShowPart(m_activeCheckmark, isWorn);
}

void EquipmentWidget::ShowLocked(bool isLocked)
{
    GreyOut(isLocked);
    m_lockPanel->SetActive(isLocked);
    m_enabledSfx->SetEnabled(!isLocked);
    m_disabledSfx->SetEnabled(isLocked);
}

void EquipmentWidget::ShowNothing()
{
    titleText->SetText(Localization::Get("NONE_TEXT"));
    salaryCostText->SetText("$0");
    pip->Setup(0);
    ShowLocked(false);
    ShowUpgradeIcon(false);
    HideUpgradeState();
}

void EquipmentWidget::ShowItem(const EquipmentData& owned)
{
    const EquipmentFunctions& equipment = m_gamestate->Equipment();
    const EquipmentTuning::SerializableEquipment& item = Item(m_cardId);
    const int rarity = static_cast<int>(equipment.GetCardRarity(m_cardId));

    titleText->SetText(Translations::Find(item.Name).value_or(item.Name));
    SetCardLevelText(owned.Level);
    salaryCostText->SetText(Format("${0}", equipment.GetSalaryCost(m_cardId)));
    equipmentItem->SetSpriteName(item.cardSpriteSmall);
    cardBackgroundSprite->SetSpriteName(At(Tuning::equipmentTuning()->RarityBGSprites, rarity).cardBGSpriteSmall);
    pip->Setup(owned.New ? 1 : 0);
    ShowLocked(owned.Locked);
}

void EquipmentWidget::ShowUpgrade(const EquipmentData& owned)
{
    const EquipmentFunctions& equipment = m_gamestate->Equipment();
    const auto requirements = equipment.GetCardLevelUpgradeRequirements(m_cardId, owned.Level);
    const auto [hasCurrency, hasDuplicates] = equipment.CanAffordUpgrade(m_cardId);
    const bool isReady = hasDuplicates && requirements.Duplicates != -1;

    m_cardsRequiredForMax = equipment.GetCardsRequiredForMax(m_cardId);
    SetCardLevelProgress(owned.Duplicates, requirements.Duplicates);
    ShowReadyForUpgrade(isReady);
    ShowUpgradeIcon(isReady && hasCurrency);
    ShowStats(isReady && hasCurrency);
    if (!upgradeState)
        return;
    upgradeState->SetIconState(isReady);
    upgradeState->SetButtonState(isReady, hasCurrency, hasDuplicates, requirements);
}

std::vector<EquipmentStat> EquipmentWidget::Stats() const
{
    const EquipmentTuning::SerializableEquipment& item = Item(m_cardId);
    return item.equipmentData->GetStatDetails(item, m_gamestate->Equipment().GetEquipmentData(m_cardId).value());
}

void EquipmentWidget::ShowStats(bool canUpgrade)
{
    if (!statsPanel)
        return;
    statsPanel->Populate(Stats(), [&](const EquipmentStat& stat, Ref<SceneObject> row) {
        row->GetComponent<CardStatItem>()->SetEquipmentStatItem(canUpgrade, stat);
    });
}

void EquipmentWidget::OnCardPressed()
{
    (m_enabledSfx->IsEnabled() ? m_enabledSfx : m_disabledSfx)->Play();
    Tell(m_onPressed, m_cardId);
}

void EquipmentWidget::OnUpgradeCardPressed()
{
    Tell(m_onUpgradePressed, m_cardId);
}

void EquipmentWidget::DecrementCardLevelProgress(int decrementBy)
{
    const auto [duplicates, required] = m_gamestate->Equipment().GetCardLevelProgress(m_cardId);
    ShowDuplicates(duplicates - decrementBy, required);
}

void EquipmentWidget::SetCardCount(int64_t duplicates)
{
    countText->Owner()->Parent()->SetActive(duplicates > 0);
    countText->SetText(Format("+{0}", duplicates));
}

void JerseyStatWidget::SetData(const std::string& jerseyId, const EquipmentStat& stat)
{
    const Ref<JerseyAbilityEquipmentData> effect = Item(jerseyId).equipmentData.As<JerseyAbilityEquipmentData>();
    title->SetText(Translations::Find(stat.name).value_or(stat.name));
    description->SetText(stat.infoButtonDescriptionLocalized);
    jerseySprite->SetSprite(effect->affectedAbility->abilityIcon);
    Owner()->SetActive(true);
}

#include "client/ui/collection/UpgradeResultsScreens.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/cards/EquipmentStat.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/AttributePresentations.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/CardStatItem.h"
#include "client/ui/collection/CardStatPanels.h"
#include "client/ui/collection/EquipmentWidget.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(CardUpgradeResultsScreen);
REGISTER_CLASS(EquipmentUpgradeResultsScreen);

using namespace GameServer;

namespace {

constexpr float kFullBarSeconds = 0.5f;
constexpr float kPauseSeconds = 0.5f;

MenuAudioEvents::CardUpgradeResultsScreen& Sounds()
{
    return Tuning::menuAudio()->cardUpgradeResultsScreen;
}

} // namespace

void UpgradeResultsScreen::Begin(std::string cardId)
{
    m_cardId = std::move(cardId);
    m_widgets.clear();
    m_presentationComplete = false;
    tapToContinueText->Owner()->SetActive(false);
    StopEffects();
    Init();
}

// A reveal that came late has covered the screen, and with that ended what must be over before anything leads out.
void UpgradeResultsScreen::OnRefresh()
{
    GameMenuBase::OnRefresh();
    if (!m_presentationComplete && !m_presentation.IsRunning())
        Begin(m_cardId);
}

Routine UpgradeResultsScreen::PresentNewLevel(Ref<UpgradeableTile> tile, int startLevel, Duplicates duplicates)
{
    tile->SetUpgradeIconAndMessage(false);
    tile->SetCardLevelProgress(duplicates.held, duplicates.required);
    co_await Seconds{kPauseSeconds};

    Sounds().levelupBarBurst.Play();
    co_await Seconds{tile->AnimateCardLevelProgress(0, duplicates.required, kFullBarSeconds)};
    co_await Seconds{tile->AnimateCardLevelText(startLevel + 1)};

    StartEffects();
    Sounds().levelupSuccess.Play();
    const int64_t remaining = duplicates.held - duplicates.required;
    if (remaining >= 1)
        co_await Seconds{tile->AnimateCardLevelProgress(remaining, duplicates.requiredNext, kFullBarSeconds)};
    else
        tile->SetCardLevelProgress(0, duplicates.requiredNext);
    co_await Seconds{kPauseSeconds};
}

Ref<Transform> UpgradeResultsScreen::EffectsParent() const
{
    return effects.lightShaft->Owner()->Parent()->GetTransform();
}

void UpgradeResultsScreen::StartEffects()
{
    const Ref<Transform> parent = EffectsParent();
    parent->Owner()->SetActive(true);
    parent->SetLocalScale({});
    parent->SetLocalRotation({});
    effects.glow->SetAlpha(1);
    Tweens::Scale(parent, 1, 0.2f).With(Ease::OutBack);
    Tweens::RotateLocal(parent, {0, 0, 360}, 10.5f).By().With(Ease::Linear).Forever();
    m_glowLoop = Tweens::Fade(effects.glow, 0.2f, 1.2f).Forever(Looping::BackAndForth);
}

void UpgradeResultsScreen::EndEffects()
{
    m_glowLoop.Kill();
    Tweens::Scale(EffectsParent(), 0, 0.5f).With(Ease::OutBack).OnComplete(this, &UpgradeResultsScreen::StopEffects);
}

void UpgradeResultsScreen::StopEffects()
{
    m_glowLoop.Kill();
    Tweens::KillAll(EffectsParent());
    EffectsParent()->Owner()->SetActive(false);
}

void UpgradeResultsScreen::Finish()
{
    tapToContinueText->Owner()->SetActive(true);
    Tweens::Scale(tapToContinueText->GetTransform(), 0, 0.3f).From().With(Ease::OutBack);
    m_presentationComplete = true;
}

void UpgradeResultsScreen::OnPointerClick(const PointerEvent&)
{
    if (!std::exchange(m_presentationComplete, false))
        return;
    const bool isPaid = LevelUp();
    MenuSystem::Close(ScreenClass());
    // The header has been shown XP that the rules may not have granted.
    HeaderPanelWidget::UpdateTeamXP();
    if (!isPaid)
        GenericPopupScreen::Show("UPGRADE_FAILED_TITLE", "UPGRADE_FAILED_MESSAGE", false, false);
}

void CardUpgradeResultsScreen::Show(const std::string& cardId)
{
    if (Instance() && MenuManager::GetTopMenu() == Instance())
        return;
    if (const Ref<CardUpgradeResultsScreen> screen = Open())
        screen->Begin(cardId);
}

void CardUpgradeResultsScreen::Init()
{
    const int level = gamestate()->Cards().GetCardLevel(m_cardId);
    cardDetails->SetupWidget(m_cardId);
    ResetVisualPresentation();
    FillStats(level);

    const bool abilityGrows = Tuning::cards()->GetAbilityUpgrades(m_cardId).GetValueChangeAtLevelIncrease(level, 1) > 0;
    abilityWidget->Owner()->SetActive(abilityGrows && abilityWidget->SetCardId(m_cardId, true));
    abilityWidget->cardStatItem->ShowBatBonus(false);
    m_presentation = StartRoutine(PresentStats(level));
}

void CardUpgradeResultsScreen::FillStats(int level)
{
    for (const NumericUpgrade& stat : Tuning::cards()->GetCardUpgrades(m_cardId))
        if (stat.GetValueChangeAtLevelIncrease(level, 1) > 0)
            m_widgets.push_back({stat, nullptr});

    const CardDetailsWidget::RowFiller fill = CardDetailsWidget::getAddUpgradeItemFunc(gamestate(), m_cardId, true);
    cardStatsPanel->Owner()->SetActive(!m_widgets.empty());
    cardStatsPanel->PopulateCount(std::ssize(m_widgets), [&](int index, Ref<SceneObject> row) {
        fill(m_widgets[index].stat, row);
        m_widgets[index].row = row->GetComponent<CardStatItem>();
        m_widgets[index].row->ShowBatBonus(false);
    });
}

Routine CardUpgradeResultsScreen::PresentStats(int startLevel)
{
    const CardFunctions cards = gamestate()->Cards();
    const auto requirements = cards.GetCardLevelUpgradeRequirements(m_cardId, startLevel);
    const Duplicates duplicates{.held = cards.GetCardDuplicateCount(m_cardId),
                                .required = requirements.Duplicates,
                                .requiredNext =
                                    cards.GetCardLevelUpgradeRequirements(m_cardId, startLevel + 1).Duplicates};
    co_await PresentNewLevel(cardDetails, startLevel, duplicates);

    if (requirements.XP >= 1) {
        if (const Ref<HeaderPanelWidget> header = HeaderPanelWidget::Instance())
            header->DoXPAddedAnimation(gamestate(), requirements.XP, xpIconLocation);
        Sounds().xpIncreaseBarBurst.Play();
        co_await Seconds{1};
    }
    EndEffects();

    for (const StatRow& widget : m_widgets)
        co_await PresentStat(widget, startLevel, GetVisualPresentation(widget.stat));
    const StatRow ability{Tuning::cards()->GetAbilityUpgrades(m_cardId), abilityWidget->cardStatItem};
    if (abilityWidget->Owner()->IsActiveSelf())
        co_await PresentStat(ability, startLevel, abilityPresentation);
    Finish();
}

Routine CardUpgradeResultsScreen::PresentStat(StatRow widget, int startLevel,
                                              Ref<AttributeIncreasedPresentation> presentation)
{
    ResetVisualPresentation();
    co_await widget.row->AnimateValueChange(widget.stat, startLevel, 1, Sounds().levelupStats);
    if (!presentation)
        co_return;
    co_await Seconds{0.2f};
    co_await AnimateVisibleAttributeAnimation(startLevel, widget.stat, presentation);
}

Routine CardUpgradeResultsScreen::AnimateVisibleAttributeAnimation(int startLevel, NumericUpgrade stat,
                                                                   Ref<AttributeIncreasedPresentation> presentation)
{
    const auto& visual = Tuning::attributeVisual()->GetAttributeVisual(stat.name, presentation == abilityPresentation);
    attributeUpgradeDesc->Owner()->SetActive(true);
    attributeUpgradeDesc->SetText(visual.highlightText());
    visualUpgradeContainer->SetActive(true);
    visualUpgradePresentation->SetSprite(visual.backgroundSprite);
    visualUpgradePresentation->StartTweenPresentation(true);
    presentation->Owner()->SetActive(true);
    presentation->Setup(m_cardId, startLevel, stat);
    co_await Seconds{0.7f};

    co_await presentation->StartPresentation(m_cardId, startLevel + 1, stat);
    co_await Seconds{kPauseSeconds};
}

Ref<AttributeIncreasedPresentation> CardUpgradeResultsScreen::GetVisualPresentation(const NumericUpgrade& stat) const
{
    if (stat.name == "Batting")
        return battingPresentation;
    if (stat.name == "Fielding")
        return fieldingPresentation;
    return stat.name.empty() ? nullptr : pitchingPresentation;
}

void CardUpgradeResultsScreen::ResetVisualPresentation()
{
    attributeUpgradeDesc->Owner()->SetActive(false);
    visualUpgradeContainer->SetActive(false);
    for (const auto& each : {battingPresentation, fieldingPresentation, pitchingPresentation, abilityPresentation})
        each->Owner()->SetActive(false);
}

bool CardUpgradeResultsScreen::LevelUp()
{
    const int64_t xpBefore = gamestate()->Cards().GetCurrentTeamXP();
    const auto result = gamestate()->ExecuteCommand(CommandApi::LevelUpCard{.cardId = m_cardId});
    if (!result)
        return false;
    Analytics::levelUpCard(m_cardId, *result, xpBefore);
    return true;
}

void EquipmentUpgradeResultsScreen::Show(const std::string& cardId)
{
    if (Instance() && MenuManager::GetTopMenu() == Instance())
        return;
    if (const Ref<EquipmentUpgradeResultsScreen> screen = Open())
        screen->Begin(cardId);
}

void EquipmentUpgradeResultsScreen::Init()
{
    const int level = gamestate()->Equipment().GetEquipmentLevel(m_cardId);
    cardDetails->Setup(gamestate(), m_cardId);
    cardDetails->ShowUpgradeIcon(false);

    const std::vector<EquipmentStat> stats = cardDetails->Stats();
    cardStatsPanel->Owner()->SetActive(!stats.empty());
    cardStatsPanel->Populate(stats, [&](const EquipmentStat& stat, Ref<SceneObject> item) {
        const Ref<CardStatItem> row = item->GetComponent<CardStatItem>();
        row->SetEquipmentStatItem(true, stat);
        if (stat.numericUpgrade.GetValueChangeAtLevelIncrease(level, 1) != 0)
            m_widgets.push_back({stat.numericUpgrade, row});
    });
    m_presentation = StartRoutine(PresentStats(level));
}

Routine EquipmentUpgradeResultsScreen::PresentStats(int startLevel)
{
    const EquipmentFunctions equipment = gamestate()->Equipment();
    const Duplicates duplicates{.held = equipment.GetCardLevelProgress(m_cardId).duplicates,
                                .required = equipment.GetCardLevelUpgradeRequirements(m_cardId, startLevel).Duplicates,
                                .requiredNext =
                                    equipment.GetCardLevelUpgradeRequirements(m_cardId, startLevel + 1).Duplicates};
    co_await PresentNewLevel(cardDetails, startLevel, duplicates);

    Sounds().xpIncreaseBarBurst.Play();
    co_await Seconds{1};
    EndEffects();

    for (const StatRow& widget : m_widgets)
        co_await widget.row->AnimateValueChange(widget.stat, startLevel, 1, Sounds().levelupStats);
    Finish();
}

bool EquipmentUpgradeResultsScreen::LevelUp()
{
    const auto result = gamestate()->ExecuteCommand(CommandApi::LevelUpEquipment{.cardId = m_cardId});
    if (result)
        Analytics::levelUpEquipment(m_cardId, *result);
    return result.has_value();
}

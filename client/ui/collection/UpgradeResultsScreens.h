#pragma once

#include "client/match/engine/cards/NumericUpgrade.h"
#include "client/ui/framework/ILockHeader.h"
#include "engine/controls/Handlers.h"
#include "engine/tween/Tween.h"

#include <string>

class AttributeIncreasedPresentation;
class CardDetailsWidget;
class CardStatItem;
class DynamicImageSlamPresentation;
class EquipmentWidget;
class ItemPanel;
class SpecialAbilityPanel;
class UpgradeableTile;

// Plays an upgrade as a preview. Only the tap that follows it pays for the level, and nothing else leads out.
class UpgradeResultsScreen : public GameMenuBase, public ClickHandler, public ILockHeader, public IOutlastAbsence {
public:
    // The light behind the tile, which turns with the shaft's parent.
    struct Effects {
        Ref<Graphic> lightShaft;
        Ref<Graphic> glow;

        BOOST_DESCRIBE_CLASS(Effects, (), (lightShaft, glow), (), ())
    };

    void OnBackPressed() override {}
    void OnPointerClick(const PointerEvent&) override;

    Ref<ItemPanel> cardStatsPanel;
    Ref<Text> tapToContinueText;
    Effects effects;

protected:
    struct Duplicates {
        int64_t held;
        int64_t required;
        int64_t requiredNext;
    };

    struct StatRow {
        NumericUpgrade stat;
        Ref<CardStatItem> row;
    };

    void OnRefresh() override;

    void Begin(std::string cardId);
    // The bar drains, the level rises, the light comes on, and the bar takes what is left over.
    Routine PresentNewLevel(Ref<UpgradeableTile>, int startLevel, Duplicates);
    void EndEffects();
    void Finish();

    std::string m_cardId;
    // The stats that change.
    std::vector<StatRow> m_widgets;
    RoutineHandle m_presentation;

private:
    virtual void Init() = 0;
    // False when the rules refuse.
    virtual bool LevelUp() = 0;

    Ref<Transform> EffectsParent() const;
    void StartEffects();
    void StopEffects();

    Tween m_glowLoop;
    bool m_presentationComplete = false;

    BOOST_DESCRIBE_CLASS(UpgradeResultsScreen, (GameMenuBase), (cardStatsPanel, tapToContinueText, effects), (), ())
};

class CardUpgradeResultsScreen : public MenuOf<CardUpgradeResultsScreen, UpgradeResultsScreen> {
public:
    // Does nothing while it is the top screen.
    static void Show(const std::string& cardId);

    Ref<CardDetailsWidget> cardDetails;
    Ref<SpecialAbilityPanel> abilityWidget;
    Ref<Transform> xpIconLocation;
    Ref<SceneObject> visualUpgradeContainer;
    Ref<DynamicImageSlamPresentation> visualUpgradePresentation;
    Ref<Text> attributeUpgradeDesc;
    Ref<AttributeIncreasedPresentation> battingPresentation;
    Ref<AttributeIncreasedPresentation> fieldingPresentation;
    Ref<AttributeIncreasedPresentation> pitchingPresentation;
    Ref<AttributeIncreasedPresentation> abilityPresentation;

private:
    void Init() override;
    bool LevelUp() override;

    void FillStats(int level);
    Routine PresentStats(int startLevel);
    Routine PresentStat(StatRow, int startLevel, Ref<AttributeIncreasedPresentation>);
    Routine AnimateVisibleAttributeAnimation(int startLevel, NumericUpgrade, Ref<AttributeIncreasedPresentation>);
    Ref<AttributeIncreasedPresentation> GetVisualPresentation(const NumericUpgrade&) const;
    void ResetVisualPresentation();

    BOOST_DESCRIBE_CLASS(CardUpgradeResultsScreen, (UpgradeResultsScreen),
                         (cardDetails, abilityWidget, xpIconLocation, visualUpgradeContainer, visualUpgradePresentation,
                          attributeUpgradeDesc, battingPresentation, fieldingPresentation, pitchingPresentation,
                          abilityPresentation),
                         (), ())
};

class EquipmentUpgradeResultsScreen : public MenuOf<EquipmentUpgradeResultsScreen, UpgradeResultsScreen> {
public:
    // Does nothing while it is the top screen.
    static void Show(const std::string& cardId);

    Ref<EquipmentWidget> cardDetails;

private:
    void Init() override;
    bool LevelUp() override;

    Routine PresentStats(int startLevel);

    BOOST_DESCRIBE_CLASS(EquipmentUpgradeResultsScreen, (UpgradeResultsScreen), (cardDetails), (), ())
};

#pragma once

#include "client/Prelude.h"
#include "client/match/engine/DoorChance.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "engine/data/Marks.h"

namespace engine {
class Image;
class Text;
} // namespace engine

class CardStatItem;
class CardUpgrades;
class DynamicImage;
class ItemPanel;
class ProgressBar;

// The stats of two cards, row beside row. A stat that one of them lacks is a null row on its side.
class CompareStatsPanelWidget : public GameMenuWidget {
public:
    void SetupWidget(const std::string& cardIdA, const std::string& cardIdB);
    static void PopulateStatsPanel(Ref<ItemPanel>, const CardUpgrades&, const std::string& cardId);

    Ref<ItemPanel> statsPanelA;
    Ref<ItemPanel> statsPanelB;

private:
    BOOST_DESCRIBE_CLASS(CompareStatsPanelWidget, (GameMenuWidget), (statsPanelA, statsPanelB), (), ())
};

// A card's ability and the chance that it fires: the template AbilityPanel. The chance stands in a stat row, or else on
// a bar of the panel's own. A template may leave out any part but the name.
class SpecialAbilityPanel : public GameMenuWidget {
public:
    static void MarkFields(Marks<SpecialAbilityPanel>&);

    // Answers whether the card has one.
    bool SetCardId(const std::string& cardId, bool canUpgrade);

    Ref<Image> icon;
    Ref<SceneObject> detailsPanel;
    Ref<Text> abilityName;
    Ref<Text> description;
    Ref<CardStatItem> cardStatItem;
    Ref<ProgressBar> progressBar;
    Ref<Text> levelChange;
    Ref<SceneObject> batBonusContainer;
    Ref<Text> batBonusText;
    Ref<DynamicImage> batImage;

private:
    struct Chance;

    void ShowParts(bool hasAbility);
    void ShowInRow(const std::string& name, const Chance&, bool canUpgrade);
    void ShowOnBar(const Chance&, bool canUpgrade);
    void ShowBat(const Chance&);

    Ref<SceneObject> m_noAbilityDescription;

    BOOST_DESCRIBE_CLASS(SpecialAbilityPanel, (GameMenuWidget),
                         (icon, detailsPanel, abilityName, description, cardStatItem, progressBar, levelChange,
                          batBonusContainer, batBonusText, batImage),
                         (), (m_noAbilityDescription))
};

// One door of a batter, with its chance.
class HitPossibilityWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // One cell for each door, as in the template DoorChances.
    static void Populate(Ref<ItemPanel>, const SerializableDoorChanceList&);
    void SetHitPossibilityText(std::string_view text);

    Ref<Text> valueText;

private:
    BOOST_DESCRIBE_CLASS(HitPossibilityWidget, (Component), (valueText), (), ())
};

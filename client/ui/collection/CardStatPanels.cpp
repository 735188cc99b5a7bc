/*
 * Fills three kinds of card panel: the stats of two cards side by side, a card's special ability
 * with its chance, and the chances of a batter's doors. The ability panel gathers its numbers once
 * into a Chance and hands that to either a stat row or its own bar. Nothing read here is kept, so
 * a new level or bat shows only after the next SetupWidget or SetCardId.
 */
#include "client/ui/collection/CardStatPanels.h"

#include "client/common/Localization.h"
#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardDetailsWidget.h"
#include "client/ui/collection/CardStatItem.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(CompareStatsPanelWidget);
REGISTER_CLASS(SpecialAbilityPanel);
REGISTER_CLASS(HitPossibilityWidget);

void CompareStatsPanelWidget::SetupWidget(const std::string& cardIdA, const std::string& cardIdB)
{
    // Held as local objects because the merges below alter them.
    CardUpgrades a = Tuning::cards()->GetCardUpgrades(cardIdA);
    CardUpgrades b = Tuning::cards()->GetCardUpgrades(cardIdB);
    // The second merge sees a after the first one, so b takes in the widened list and not the one
    // a began with. The rows can stand beside each other only if both lists name the same stats.
    a.MergeUpgrades(b);
    b.MergeUpgrades(a);
    PopulateStatsPanel(statsPanelA, a, cardIdA);
    PopulateStatsPanel(statsPanelB, b, cardIdB);
}

void CompareStatsPanelWidget::PopulateStatsPanel(Ref<ItemPanel> panel, const CardUpgrades& upgrades,
                                                 const std::string& cardId)
{
    // The answer has a currency part and a duplicates part, and is read here as one bool. Each
    // side asks for its own card, so one panel can show gains while the other shows none.
    const bool canUpgrade = gamestate()->Cards().CanAffordUpgrade(cardId);
    panel->Populate(upgrades, CardDetailsWidget::getAddUpgradeItemFunc(gamestate(), cardId, canUpgrade));
}

// In percent.
struct SpecialAbilityPanel::Chance {
    // The test is on the unrounded bonus, the text on the rounded one: 4.6 gives "+5%", and 0
    // gives an empty text.
    std::string BatText() const { return fromBat > 0 ? Format("+{0}%", RoundHalfToEven(fromBat)) : ""; }

    // Already cut to a whole percent by SetCardId. The floats below keep their fraction, and
    // whoever shows them rounds as needed.
    int value;
    float change;
    float max;
    float fromBat;
};

void SpecialAbilityPanel::MarkFields(Marks<SpecialAbilityPanel>& marks)
{
    using T = SpecialAbilityPanel;
    // The lambda is generic because the member pointers differ in type; the fold marks them one
    // after another. abilityName stays out, as SetCardId writes to it without a test. A part added
    // here needs such a test wherever it is used.
    const auto optional = [&](auto... part) { (marks[part].EmptyByDefault(), ...); };
    optional(&T::icon, &T::detailsPanel, &T::description, &T::cardStatItem, &T::progressBar, &T::levelChange,
             &T::batBonusContainer, &T::batBonusText, &T::batImage, &T::m_noAbilityDescription);
}

bool SpecialAbilityPanel::SetCardId(const std::string& cardId, bool canUpgrade)
{
    const Ref<AbilityData> ability = Tuning::cards()->GetAbilityData(cardId);
    // Runs before the early return, so that a panel used again for a card without an ability drops
    // the parts of the last one.
    ShowParts(static_cast<bool>(ability));
    if (!ability) {
        abilityName->SetText("None");
        if (cardStatItem)
            cardStatItem->SetStatItem(false, {.name = "None", .maxValue = 1});
        return false;
    }

    abilityName->SetText(ability->abilityName());
    if (icon)
        icon->SetSprite(ability->abilityIcon);
    if (description)
        description->SetText(ability->abilityDescription());

    const NumericUpgrade& table = Tuning::cards()->GetAbilityUpgrades(cardId);
    const int level = gamestate()->Cards().GetCardLevel(cardId);
    // A table value of 12.9 becomes 12. The change is the gain of one level from the present one,
    // and 0 when no upgrade is possible, which leaves the row's change text empty.
    const Chance chance{.value = RoundTowardZero(table.GetUpgradeValue(level)),
                        .change = canUpgrade ? table.GetValueChangeAtLevelIncrease(level, 1) : 0,
                        .max = table.GetMaxUpgradeValue(),
                        .fromBat = BatDisplay::AbilityBonus(gamestate()->Bats().GetActiveBat(), cardId)};
    // The row wins when a template has both. It gets the bat's bonus inside its Stat, so ShowBat
    // runs only on the way through ShowOnBar.
    if (cardStatItem)
        ShowInRow(ability->abilityName(), chance, canUpgrade);
    else if (progressBar)
        ShowOnBar(chance, canUpgrade);
    return true;
}

void SpecialAbilityPanel::ShowParts(bool hasAbility)
{
    if (icon)
        icon->SetEnabled(hasAbility);
    if (detailsPanel)
        detailsPanel->SetActive(hasAbility);
    if (m_noAbilityDescription)
        m_noAbilityDescription->SetActive(!hasAbility);
}

void SpecialAbilityPanel::ShowInRow(const std::string& name, const Chance& chance, bool canUpgrade)
{
    cardStatItem->SetStatItem(canUpgrade, {.name = name,
                                           .value = static_cast<float>(chance.value),
                                           .valueText = Format("+{0}%", chance.value),
                                           .bat = gamestate()->Bats().GetActiveBat(),
                                           .batValue = chance.fromBat,
                                           .batValueText = chance.BatText(),
                                           .change = chance.change,
                                           .changeText = chance.change > 0 ? Format("+{0}%", chance.change) : "",
                                           .maxValue = chance.max});
}

void SpecialAbilityPanel::ShowOnBar(const Chance& chance, bool canUpgrade)
{
    const int change = RoundTowardZero(chance.change);
    // Each part is cut before the sum: 30 from the card and 2.6 from the bat make 32.
    const int withBat = RoundTowardZero(chance.fromBat) + chance.value;
    progressBar->SetProgress(chance.value, 100);
    progressBar->SetMaxPotentialBar(RoundTowardZero(chance.max), 100);
    progressBar->SetAppliedBonusesBar(withBat, 100);
    // Takes an end point, not the gain alone. With 30 from the card, 5 from the bat and a gain of
    // 2, the bars stand at 30, 35 and 37, all out of 100.
    progressBar->SetBarUpgradeDelta(canUpgrade ? withBat + change : 0, 100);
    if (levelChange) {
        // A gain of 1.6 reads "+1%". One of 0.8 is cut to 0 and leaves a single space, while the
        // text's object stays active.
        levelChange->SetText(!canUpgrade ? "" : change < 1 ? " " : Format("+{0}%", change));
        levelChange->Owner()->SetActive(canUpgrade);
    }
    ShowBat(chance);
}

void SpecialAbilityPanel::ShowBat(const Chance& chance)
{
    if (!batBonusContainer)
        return;
    const GameServer::BatFunctions bats = gamestate()->Bats();
    const std::string batId = bats.GetActiveBat();
    // The container shows only for a bat other than the default one that gives this card a bonus.
    // A template with both the container and the image must have batBonusText too, since it is
    // written without a test.
    const bool shows = !bats.IsDefaultBat(batId) && chance.fromBat > 0 && batImage;
    batBonusContainer->SetActive(shows);
    if (!shows)
        return;
    batImage->SetSpriteName(BatDisplay::VisualOf(batId).iconName());
    batBonusText->SetText(chance.BatText());
}

void HitPossibilityWidget::Populate(Ref<ItemPanel> panel, const SerializableDoorChanceList& doors)
{
    // The term is built from the enumerator's name, so renaming a door type also changes the key
    // that is looked up. The cell itself must carry a HitPossibilityWidget.
    panel->Populate(doors, [](const SerializableDoorChance& door, Ref<SceneObject> cell) {
        const std::string name = Localization::Get(Format("HIT_POSS_{0}", EnumName(door.type)));
        cell->GetComponent<HitPossibilityWidget>()->SetHitPossibilityText(Format("{0}\n{1}%", name, door.chance));
    });
}

void HitPossibilityWidget::SetHitPossibilityText(std::string_view text)
{
    valueText->SetText(text);
}

#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

#include <optional>

namespace engine {
class Button;
class Text;
} // namespace engine

namespace Vantor {
class FMODEventWrapper;
}

class DynamicImage;
class NumericUpgrade;
class ProgressBar;
struct EquipmentStat;

// One row of a card's or an item's stats: the templates CardStatRow and NarrowStatRow. Its bar runs from 0 to 100.
class CardStatItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    struct Stat {
        std::string name;
        float value = 0;
        std::string valueText = {};
        // That of the card's owner, and what it adds.
        std::string bat = {};
        float batValue = 0;
        std::string batValueText = {};
        // What the next level adds.
        float change = 0;
        std::string changeText = {};
        float maxValue = 0;
    };

    static void MarkFields(Marks<CardStatItem>&);

    void SetStatItem(bool canUpgrade, const Stat&);
    // A card's table at that level; an empty one makes a null row. "Batting" gains from the bat.
    void SetCardStat(const NumericUpgrade&, int level, const std::string& batId, bool canUpgrade);
    void SetEquipmentStatItem(bool canUpgrade, const EquipmentStat&);
    // For a stat that the card lacks.
    void SetNullRow(const std::string& name, bool isNullRow);

    void ShowBatBonus(bool show);
    void SetValue(std::string_view text);
    // An empty text hides it.
    void SetChange(std::string_view text);
    void SetValueTextUpgraded(bool isUpgraded);

    Routine AnimateValueChange(NumericUpgrade, int startLevel, int levelChange, Vantor::FMODEventWrapper& sound);

    Ref<Text> statNameText;
    Ref<Text> statValueText;
    Ref<Text> statChangeText;
    Ref<SceneObject> changeArrow;
    Ref<ProgressBar> statProgressBar;
    Ref<SceneObject> batBonusContainer;
    Ref<Text> batBonusText;
    Ref<DynamicImage> batImage;
    Ref<Button> infoButton;
    // Its parent is what shows in a null row.
    Ref<Text> nullStatRowText;
    // Of the value that a level-up ends with.
    std::string valueFormat = "{0}";

private:
    struct AuthoredLook {
        Color statValueColor;
        Vector2 statChangeTextPosition;
    };

    void OnWake() override;

    void RestoreLook();
    void SetInfo(const Callback<>& onPressed);
    void ShowBat(const std::string& batId);
    void SetBars(float value, float withBonuses, float afterUpgrade, float potential);

    std::optional<AuthoredLook> m_authored;
    Callback<> m_onInfoPressed;
    float m_baseValue = 0;
    float m_baseChange = 0;
    float m_batBonus = 0;

    BOOST_DESCRIBE_CLASS(CardStatItem, (Component),
                         (statNameText, statValueText, statChangeText, changeArrow, statProgressBar, batBonusContainer,
                          batBonusText, batImage, infoButton, nullStatRowText, valueFormat),
                         (), ())
};

// Writes an item's stat into a row that has no bar but a title and a description.
void DescribeEquipmentStat(const EquipmentStat&, Ref<SceneObject> row);

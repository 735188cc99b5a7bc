#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

class DynamicImage;
class ProgressBar;
struct EquipmentStat;

namespace engine {
class Text;
}

// One row of a card's or an item's stats. So far only what a match shows of a card: nothing about its next upgrade.
class CardStatItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The values are out of 100.
    struct Stat {
        std::string name;
        float value = 0;
        std::string valueText;
        // That of the card's owner, and what it adds.
        std::string bat;
        float batValue = 0;
        std::string batValueText;
        float maxValue = 0;
    };

    void SetStatItem(const Stat&);
    void SetNullRow(const std::string& name, bool isNullRow);
    void SetEquipmentStatItem(std::shared_ptr<GameServerManager::GameStateApi>, bool canUpgrade, const EquipmentStat&);

    Ref<Text> statNameText;
    Ref<Text> statValueText;
    Ref<ProgressBar> statProgressBar;
    Ref<SceneObject> batBonusContainer;
    Ref<DynamicImage> batImage;
    Ref<Text> batBonusText;

private:
    BOOST_DESCRIBE_CLASS(CardStatItem, (Component),
                         (statNameText, statValueText, statProgressBar, batBonusContainer, batImage, batBonusText), (),
                         ())
};

// A batter's chance of one kind of door.
class HitPossibilityWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetHitPossibilityText(std::string_view);

    Ref<Text> valueText;

private:
    BOOST_DESCRIBE_CLASS(HitPossibilityWidget, (Component), (valueText), (), ())
};

#pragma once

#include "client/Prelude.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "engine/core/Component.h"
#include "engine/math/Vector.h"

#include <optional>

namespace engine {
class Button;
class Text;
} // namespace engine

// The arrow and the price button of an upgrade. The arrow's parent is the area that Hide takes away.
class UpgradeStateWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using Requirements = GameServer::CardsTuningData::LevelUpgradeRequirements;

    static void MarkFields(Marks<UpgradeStateWidget>&);

    void SetIconState(bool upgradeReady);
    // Without requirements there is no button.
    void SetButtonState(bool upgradeReady, bool hasCurrency, bool hasDuplicates, const std::optional<Requirements>&);
    void Hide() { Area()->SetActive(false); }

    bool GetIsButtonInteractible() const;
    Ref<Button> GetUpgradeButton() const { return upgradeButton; }

    Ref<Transform> upgradeIcon;
    Ref<Button> upgradeButton;
    // The price, and the caption.
    Ref<Text> upgradeButtonText;
    Ref<Text> upgradeMsgButtonText;
    // Off, a player who is short of coins can press it, and is offered some.
    bool disableButton = false;

private:
    Ref<SceneObject> Area() const;

    std::optional<Vector3> m_upgradeIconStartingPosition;

    BOOST_DESCRIBE_CLASS(UpgradeStateWidget, (Component),
                         (upgradeIcon, upgradeButton, upgradeButtonText, upgradeMsgButtonText, disableButton), (), ())
};

// The team XP that an upgrade brings.
class CardXPIcon : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(int xp);

    Ref<Text> xpText;

private:
    BOOST_DESCRIBE_CLASS(CardXPIcon, (Component), (xpText), (), ())
};

#pragma once

#include "client/Prelude.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "engine/core/Component.h"

#include <optional>

// The arrow and the price button of an upgrade.
class UpgradeStateWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using Requirements = GameServer::CardsTuningData::LevelUpgradeRequirements;

    void SetIconState(bool upgradeReady);
    // Without requirements there is no button.
    void SetButtonState(bool upgradeReady, bool hasCurrency, bool hasDuplicates, const std::optional<Requirements>&);
    void Hide();

private:
    BOOST_DESCRIBE_CLASS(UpgradeStateWidget, (Component), (), (), ())
};

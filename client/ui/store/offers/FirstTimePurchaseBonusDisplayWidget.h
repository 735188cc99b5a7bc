#pragma once

#include "client/session/GameServerManager.h"

namespace engine {
class Text;
}

// Tells what the first purchase of a product multiplies it by. It hides when that is no gain.
class FirstTimePurchaseBonusDisplayWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void UpdateDisplay(const std::shared_ptr<GameServerManager::GameStateApi>&, const std::string& iapKey);

    Ref<Text> displayText;

private:
    BOOST_DESCRIBE_CLASS(FirstTimePurchaseBonusDisplayWidget, (Component), (displayText), (), ())
};

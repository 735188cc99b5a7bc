#pragma once

#include "client/session/GameServerManager.h"

class ProgressBar;

namespace engine {
class Text;
}

// The team's level and its way to the next one.
class XPProgressButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void UpdateXPDisplay();
    void SubscribeToBalanceChange();
    void UnsubscribeToBalanceChange();
    void DoXPAddedAnimation(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate, int xpAdded,
                            Ref<Transform> animateFromPos);

private:
    Ref<ProgressBar> m_xpProgressBar;
    Ref<Text> m_levelText;

    BOOST_DESCRIBE_CLASS(XPProgressButton, (Component), (), (), (m_xpProgressBar, m_levelText))
};

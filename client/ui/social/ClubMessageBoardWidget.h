#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

// The club's message board. Its template, ClubMessageBoard, fills its parent.
class ClubMessageBoardWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Each time that its tab is chosen, once the board is active.
    void SetupScreen(std::shared_ptr<GameServerManager::GameStateApi>) { NotYetBuilt("ClubMessageBoardWidget"); }

    BOOST_DESCRIBE_CLASS(ClubMessageBoardWidget, (Component), (), (), ())
};

/*
 * A component with a single method, Populate, which takes the game state, a crate key and a number
 * of extra cards, and calls NotYetBuilt with its own name.
 */
#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

// Lists what a crate may hold.
class CardPackContents : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Populate(const std::shared_ptr<GameServerManager::GameStateApi>&, const std::string& /*crateKey*/,
                  int /*extraCards*/)
    {
        NotYetBuilt("CardPackContents.Populate");
    }

private:
    BOOST_DESCRIBE_CLASS(CardPackContents, (Component), (), (), ())
};

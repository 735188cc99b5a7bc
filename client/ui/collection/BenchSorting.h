#pragma once

#include "client/Prelude.h"

#include <string>
#include <vector>

namespace GameServer {
class CardFunctions;
}

// The order of the roster's bench.
struct BenchSorting {
    enum class Key { Cost, Rarity, Division, Name, Level, Upgrades };

    struct Group {
        std::string label;
        std::vector<std::string> cardIds;
    };

    // A new key begins ascending, and the same one turns the order round.
    void Toggle(Key);
    // Every card that is ready for play. Except by name, those that the player has come first.
    std::vector<Group> Groups(const GameServer::CardFunctions&) const;

    Key key = Key::Level;
    bool isDescending = true;
};

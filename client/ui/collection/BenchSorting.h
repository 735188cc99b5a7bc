#pragma once

#include "client/Prelude.h"
#include "engine/base/Ref.h"

#include <string>
#include <vector>

class SortingOrderButton;

namespace GameServer {
class CardFunctions;
}

// The order of a bench, which lists the cards of the whole game in groups.
struct BenchSorting {
    enum class Key { Position, Cost, Rarity, Division, Name, Level, Upgrades };

    struct Group {
        std::string label;
        std::vector<std::string> cardIds;
    };

    // A new key begins ascending, and the same one turns the order round.
    void Toggle(Key);
    void ShowOn(Ref<SortingOrderButton>, Key) const;
    std::vector<Group> Groups(const GameServer::CardFunctions&) const;

    Key key = Key::Level;
    bool isDescending = true;
    // Those that the player has come first, except by name. Otherwise each group keeps the designers' order.
    bool isOwnedFirst = true;
    // Without this, cards that are not ready for play stay out. With it they are all listed by position, and by rarity
    // and stadium the last one is.
    bool announcesCards = false;

private:
    std::vector<std::string> AnnouncedCards() const;
};

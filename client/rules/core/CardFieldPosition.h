/*
 * Numbers the field positions from 0 so that they can serve as deck indexes.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

namespace GameServer {

// The values index a deck.
enum class CardFieldPosition {
    // Lies outside the deck, so rule it out before indexing.
    Invalid = -1,
    Pitcher,
    Catcher,
    FirstBase,
    SecondBase,
    ThirdBase,
    ShortStop,
    LeftField,
    CenterField,
    RightField,
    DesignatedHitter,
    // Equals 10, the number of real positions.
    Count,
};
BOOST_DESCRIBE_ENUM(CardFieldPosition, Invalid, Pitcher, Catcher, FirstBase, SecondBase, ThirdBase, ShortStop,
                    LeftField, CenterField, RightField, DesignatedHitter, Count)

} // namespace GameServer

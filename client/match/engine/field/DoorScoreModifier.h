#pragma once

#include <boost/describe/class.hpp>

// What a door is worth in an event mode.
struct DoorScoreModifier {
    static constexpr int kHighScore = 1000;

    // Such a door goes by its score type.
    bool invalid() const { return !isOut && multiplier == 0 && points == 0; }
    bool IsHighScore() const { return points >= kHighScore; }

    bool isOut = false;
    float multiplier = 0;
    int points = 0;
};

BOOST_DESCRIBE_STRUCT(DoorScoreModifier, (), (isOut, multiplier, points))

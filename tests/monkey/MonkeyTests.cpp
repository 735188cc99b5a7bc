#include "engine/base/Strings.h"
#include "tests/monkey/Monkey.h"
#include "tests/support/Soak.h"

#include <gtest/gtest.h>

#include <iostream>

namespace {

// DIAMOND_RALLY_MONKEY=17 begins with that seed: to repeat a failure, or to give each core seeds of its own.
int FirstSeed()
{
    const char* seed = std::getenv("DIAMOND_RALLY_MONKEY");
    return seed ? std::atoi(seed) : 1;
}

void LetLoose(Player player, TimeSpan span)
{
    for (int seed = FirstSeed(); seed < FirstSeed() + SoakCount(1); ++seed) {
        // Ahead of the run, because a sanitizer ends the program.
        std::cout << "Seed " << seed << std::endl;
        try {
            Monkey(player, seed).PlayFor(span);
        } catch (const std::exception& error) {
            ADD_FAILURE() << "DIAMOND_RALLY_MONKEY=" << seed << " repeats this. " << error.what();
        }
    }
    const auto& seen = Monkey::ScreensSeen();
    std::cout << "Reached: " << Join(std::vector(seen.begin(), seen.end()), " ") << std::endl;
}

TEST(MonkeySoak, CannotBreakANewGame)
{
    LetLoose(Player::New, TimeSpan::FromMinutes(20));
}

TEST(MonkeySoak, CannotBreakAYoungGame)
{
    LetLoose(Player::Calm, TimeSpan::FromMinutes(10));
}

TEST(MonkeySoak, CannotBreakARichGame)
{
    LetLoose(Player::Rich, TimeSpan::FromMinutes(10));
}

} // namespace

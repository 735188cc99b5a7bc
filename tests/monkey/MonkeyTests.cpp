#include "client/ui/framework/Menu.h"
#include "engine/base/Strings.h"
#include "engine/core/Class.h"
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

void LetLoose(int seed, const std::function<void(int seed)>& play)
{
    // Ahead of the run, because a sanitizer ends the program.
    std::cout << "Seed " << seed << std::endl;
    try {
        play(seed);
    } catch (const std::exception& error) {
        ADD_FAILURE() << "DIAMOND_RALLY_MONKEY=" << seed << " repeats this. " << error.what();
    }
}

void LetLooseEach(int count, const std::function<void(int seed)>& play)
{
    for (int seed = FirstSeed(); seed < FirstSeed() + SoakCount(count); ++seed)
        LetLoose(seed, play);
}

std::vector<std::string> ScreensNeverReached()
{
    const Stage stage;
    std::vector<std::string> missed;
    for (const Class* each : Class::All())
        if (each->family == Class::Family::Component && each->create && dynamic_cast<Menu*>(each->create().get()) &&
            !Monkey::ScreensSeen().contains(each->name))
            missed.push_back(each->name);
    return missed;
}

class MonkeySoak : public testing::Test {
protected:
    static void TearDownTestSuite() { std::cout << "Never reached: " << Join(ScreensNeverReached(), " ") << std::endl; }
};

TEST_F(MonkeySoak, CannotBreakANewGame)
{
    LetLooseEach(1, [](int seed) { Monkey(Player::New, seed).PlayFor(TimeSpan::FromMinutes(20)); });
}

TEST_F(MonkeySoak, CannotBreakARichGame)
{
    LetLooseEach(3, [](int seed) { Monkey(Player::Rich, seed).PlayFor(TimeSpan::FromMinutes(10)); });
}

TEST_F(MonkeySoak, CannotGetStuckWithTheCoach)
{
    LetLooseEach(1, [](int seed) { Monkey(Player::New, seed).PlayMatches(12); });
}

// One game that never ends, so a failure repeats only with as long a run.
TEST_F(MonkeySoak, CannotWearOutAGame)
{
    LetLoose(FirstSeed(), [](int seed) { Monkey(Player::Calm, seed).PlayFor(TimeSpan::FromMinutes(SoakCount(10))); });
}

} // namespace

/*
 * Checks that achievement rewards are claimed one step at a time, in order, and only for steps
 * already reached. A match and a debug command raise the progress, claims pay it out, and the
 * counters show what is left.
 */
#include "tests/kit/progress/Progress.h"

namespace kit::test {
namespace {

using namespace testing;

constexpr std::string_view kAchievements = "achievements_manager";

TEST(Achievements, EachClaimClimbsOneReachedStepOfAnActiveLadder)
{
    Kit kit({.tuning = R"({"achievements": {"ActiveAchievements": ["homeruns", "crates"], "Items": {"homeruns": {
        "Progress": [{"Requirement": 1, "Rewards": {"Fame": 5}}, {"Requirement": 3, "Rewards": {"Fame": 10}},
            {"Requirement": 4, "Rewards": {"Fame": 20}}]}}}})"_json});
    const auto claim = [&](std::string_view id) { return kit.Command("ClaimAchievementCommand", id); };
    PlayFreeMatch(kit, 3, 0, 3);
    // Two steps are reached, but the ladder counts once.
    EXPECT_EQ(kit.Ask(kAchievements, "get_unclaimed_achievements_count"), 1);
    // None of these pays: wins is not in the active list, crates has no reached step yet, and the
    // last id does not exist.
    for (const char* id : {"wins", "crates", "unknown"})
        EXPECT_EQ(claim(id), json::object()) << id;

    EXPECT_THAT(claim("homeruns"), Includes(R"({"currency": {"Fame": 5}})"_json));
    EXPECT_THAT(claim("homeruns"), Includes(R"({"currency": {"Fame": 10}})"_json));
    EXPECT_EQ(claim("homeruns"), json::object());
    EXPECT_EQ(kit.Ask(kAchievements, "get_unclaimed_achievements_count"), 0);
    EXPECT_EQ(kit.Ask(kAchievements, "get_completed_achievements_count"), 2);
    EXPECT_EQ(kit.Document("/GameData/User/CalloutState/ClaimedAchievement"), true);

    // One more home run reaches the requirement of 4, so the last step pays 20 and Fame totals 5 +
    // 10 + 20 = 35.
    kit.Command("Debug_IncreaseAchievement", "homeruns");
    claim("homeruns");
    EXPECT_EQ(claim("homeruns"), json::object());
    EXPECT_EQ(kit.Balance("Fame"), 35);
    // The index now points past the last of the three steps.
    EXPECT_EQ(kit.Ask(kAchievements, "get_progress_index", "homeruns"), 3);
    EXPECT_EQ(kit.Ask(kAchievements, "get_completed_achievements_count"), 3);
}

} // namespace
} // namespace kit::test

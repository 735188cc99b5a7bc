#include "tests/kit/progress/Progress.h"

namespace kit::test {
namespace {

using namespace testing;

json::value AskPegball(Kit& kit, std::string_view method)
{
    return kit.Ask("minigame_manager", method, "Pegball");
}

// False when there is no game left.
bool PlayPegball(Kit& kit)
{
    const json::value board = kit.Command("Start_Pegball");
    if (!board.is_null())
        kit.Command("End_Pegball", board.at("UID"), 0);
    return !board.is_null();
}

TEST(Pegball, ADayHasOneFreeGameAndTwoForVideos)
{
    Kit kit;
    EXPECT_TRUE(PlayPegball(kit));
    EXPECT_FALSE(PlayPegball(kit));
    EXPECT_EQ(AskPegball(kit, "get_remaining_time"), kStartTime + 12 * kHour);
    EXPECT_THAT(kit.Command("DEBUG_Start_Pegball").at("UID").as_string().c_str(), MatchesRegex("d[0-9]+"));

    for (int video = 0; video < 3; ++video) {
        EXPECT_EQ(AskPegball(kit, "is_bonus_game_available"), video < 2 ? 1 : 0);
        kit.Command("Add_VideoReward", "Pegball");
    }
    EXPECT_TRUE(PlayPegball(kit));

    Travel(kit, 12 * kHour);
    EXPECT_EQ(AskPegball(kit, "is_free_game_available"), 1);
    EXPECT_TRUE(PlayPegball(kit));
    EXPECT_EQ(AskPegball(kit, "has_video_reward"), 1);
    EXPECT_TRUE(PlayPegball(kit));
    EXPECT_FALSE(PlayPegball(kit));
}

TEST(Pegball, AGameThatEndsBeforeItsFirstPegGoesOnWithTheSameBoard)
{
    Kit kit;
    const json::value board = kit.Command("Start_Pegball");
    kit.Command("Cancel_Pegball", board.at("UID"));
    EXPECT_EQ(AskPegball(kit, "is_free_game_available"), 1);
    EXPECT_EQ(kit.Command("Start_Pegball"), board);
    kit.Relaunch();
    EXPECT_EQ(kit.Command("Start_Pegball"), board);

    kit.Command("Hit_Pegball_Peg", board.at("UID"));
    kit.Command("Cancel_Pegball", board.at("UID"));
    EXPECT_EQ(kit.Command("Start_Pegball"), nullptr);
}

TEST(Pegball, ABallThatIsLostAfterAHitWinsTheWidestTarget)
{
    const Options tuning{.tuning = R"({"minigames": {"Pegball": {"Targets": 30, "HitBonusFactors": {"1": 3.0},
        "Rewards": [{"type": "Currency", "item": "Fame", "amount": 20, "weight": 1, "size": 1.0},
            {"type": "Currency", "item": "Fame", "amount": 10, "weight": 1, "size": 1.5}]}}})"_json};
    for (const bool isKilled : {false, true}) {
        Kit kit(tuning);
        const json::value uid = kit.Command("Start_Pegball").at("UID");
        kit.Command("Hit_Pegball_Peg", uid);
        if (isKilled)
            kit.Relaunch();
        else
            kit.Command("Cancel_Pegball", uid);
        const json::value waiting = kit.Ask("pending_rewards_core", "get_values");
        EXPECT_THAT(waiting, Includes(R"([{"type": 32, "currency": {"Fame": 30}}])"_json));
        EXPECT_EQ(waiting.as_array().size(), 1);
        EXPECT_EQ(kit.Command("Start_Pegball"), nullptr);
    }
}

TEST(Pegball, PegsRaiseThePrizeWhichIsPaidOnce)
{
    Kit kit({.tuning = R"({"minigames": {"Pegball": {"Targets": 2, "Pegs": [2, 2],
        "HitBonusFactors": {"1": 1.0, "2": 1.5, "3": null, "4": 3.0, "5": 100.0},
        "Rewards": [{"type": "Currency", "item": "Fame", "amount": 10, "weight": 1, "size": 1.0},
            {"type": "Currency", "item": "Premium", "amount": 999, "weight": 0, "size": 1.0}]}}})"_json});
    const json::value uid = kit.Command("Start_Pegball").at("UID");
    for (const int amount : {10, 15, 15, 30, 30})
        EXPECT_EQ(kit.Command("Hit_Pegball_Peg", uid).at_pointer("/Rewards/1/amount"), amount);
    EXPECT_EQ(kit.Command("End_Pegball", "1", 0), json::object());
    EXPECT_EQ(kit.Command("End_Pegball", uid, 2), json::object());
    EXPECT_EQ(kit.Command("End_Pegball", uid, 1).at("currency"), R"({"Fame": 30})"_json);
    EXPECT_EQ(kit.Command("End_Pegball", uid, 1), json::object());

    const json::value cancelled = kit.Command("DEBUG_Start_Pegball").at("UID");
    kit.Command("Cancel_Pegball", cancelled);
    EXPECT_EQ(kit.Command("End_Pegball", cancelled, 0), json::object());
}

TEST(PrizeWheel, PaysWhatItRolledOnceAndOnlyInDevelopment)
{
    EXPECT_EQ(Kit({.isDevelopment = false}).Command("Start_PrizeWheel"), nullptr);

    Kit kit({.tuning = R"({"minigames": {"PrizeWheel": {"Rewards": [
        {"type": "Currency", "item": "Fame", "amount": 1, "weight": 0},
        {"type": "Bats", "item": "maple_bat", "amount": 2, "weight": 1}]}}})"_json});
    const json::value wheel = kit.Command("Start_PrizeWheel");
    EXPECT_EQ(wheel.at("Result"), 1);
    EXPECT_EQ(kit.Command("End_PrizeWheel", wheel.at("UID")).at("bats"), R"({"maple_bat": 2})"_json);
    EXPECT_EQ(kit.Command("End_PrizeWheel", wheel.at("UID")), json::object());
}

} // namespace
} // namespace kit::test

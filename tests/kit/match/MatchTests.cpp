/*
 * Plays whole matches through StartMatch and EndMatch and checks what they cost, pay and record.
 * Start takes the fee and leaves a match in progress, End reports both sides' statistics and
 * settles it, and Play does the two in a row. The balances, streaks, records and trophies are then
 * read back through the managers or straight from the player's document. Later tests cover
 * matchmaking, the debug commands and how trophies open worlds.
 */
#include "tests/kit/Kit.h"

namespace kit::test {
namespace {

using namespace testing;

// The lists are indexed by world, and most tests play in world 1. There a match costs 2 energy and
// a win pays 100 coins, 12 trophies and 30 XP; a tie gives 1 trophy, and a loss takes 8 and gives
// 4 XP. World 1 holds at most 30 trophies, but world 2 already opens at 24, so a player can move
// on before filling it.
const Options kRules{.tuning = R"({
    "energy": {"Enabled": true, "StadiumEntryRequirements": [1, 2, 3, 4], "CoinRewards": [50, 100, 200, 400]},
    "rank": {"StartingCurrency": {"Energy": 20, "Regular": 500}, "EntryFee": [10, 30, 60, 90],
        "MaxTrophies": [200, 30, 400, 800], "TrophyRewards": [[1, 0, -1], [12, 1, -8], [20, 0, -10], [30, 0, -15]],
        "WinXP": [1, 30, 40, 50], "LossXP": [1, 4, 5, 6]},
    "game": {"LossStreakManagement": {"MatchesToConsider": 3}},
    "world": {"Worlds": [{"MinTrophyCount": 0}, {"MinTrophyCount": 0}, {"MinTrophyCount": 24},
        {"MinTrophyCount": 300}]}})"_json};

json::value Start(Kit& kit, std::string_view type = "BOT", int64_t world = 1, bool skipsFee = false)
{
    return kit.Command("StartMatch", "Rival", "match-1", type, world, "default_bat", "", skipsFee);
}

json::value End(Kit& kit, const json::value& own, const json::value& opponent)
{
    // The opponent has only 5 trophies in this world, which limits what a defeat can take from
    // them.
    const json::value report{
        {"userMatchStats", own}, {"opponentMatchStats", opponent}, {"opponentTrophyWorldProgress", 5}};
    return kit.Command("EndMatch", json::serialize(report), "");
}

json::value Play(Kit& kit, int64_t scored, int64_t conceded, std::string_view type = "BOT", int64_t world = 1)
{
    Start(kit, type, world);
    return End(kit, json::object{{"score", scored}}, json::object{{"score", conceded}});
}

TEST(Match, AWinPaysCoinsTrophiesAndXp)
{
    Kit kit(kRules);
    // With energy enabled the wager is the coin reward of world 1, and the coins are not taken at
    // the start: 500 become 600 after the win.
    EXPECT_THAT(Start(kit), Includes(R"({"cost": {"Energy": 2}, "matchInput": {"opponentId": "Rival",
        "divisionIndex": 1, "wager": {"Regular": 100}, "opType": "Invalid", "shouldTrackMedals": true}})"_json));
    EXPECT_EQ(kit.Balance("Energy"), 18);
    EXPECT_EQ(kit.Ask("match_manager", "has_match_in_progress"), 1);
    EXPECT_EQ(kit.Ask("match_manager", "get_coins_wager_win_amount"), 100);
    EXPECT_EQ(kit.Ask("match_manager", "get_match_input_should_track_trophies"), 1);

    // The losing opponent would drop 8 trophies but has 5, so the report says -5.
    EXPECT_THAT(End(kit, R"({"score": 3})"_json, R"({"score": 1})"_json),
                Includes(R"({"matchUID": "match-1", "matchType": "BOT", "matchDivisionIndex": 1,
        "rewards": {"currency": {"Regular": 100, "Trophy": 12}, "cards": null}, "xpGained": 30, "teamLevelChange": 0,
        "opponent": {"rewards": {"currency": {"Trophy": -5}}}, "opXpGained": 4})"_json));
    EXPECT_THAT(kit.Ask("currencies_core", "get_dict"), Includes(R"({"Regular": 600, "Trophy": 12, "XP": 30})"_json));
    EXPECT_EQ(kit.Ask("match_manager", "has_match_in_progress"), 0);
    EXPECT_EQ(kit.Ask("match_manager", "get_all_matches_played"), 1);

    // The second win brings the XP from 30 to 60, which is enough for the next team level.
    EXPECT_THAT(Play(kit, 1, 0), Includes(R"({"teamLevelChange": 1, "PendingRewardId": "1_teamlevel_small"})"_json));
}

TEST(Match, WithoutEnergyTheWinnerTakesBothStakesAndATieReturnsThem)
{
    Options options = kRules;
    // With energy off, the entry fee of 30 coins is paid instead. A loss goes from 500 to 470 and
    // gives the opponent 60; a win pays 30 and takes 60, back to 500; a tie returns each side its
    // 30.
    options.tuning.at_pointer("/energy/Enabled") = false;
    Kit kit(options);

    EXPECT_THAT(Play(kit, 0, 1), Includes(R"({"opponent": {"rewards": {"currency": {"Regular": 60}}}})"_json));
    EXPECT_EQ(kit.Balance("Regular"), 470);
    Play(kit, 1, 0);
    EXPECT_EQ(kit.Balance("Regular"), 500);
    EXPECT_THAT(Play(kit, 2, 2), Includes(R"({"opponent": {"rewards": {"currency": {"Regular": 30}}}})"_json));
    EXPECT_EQ(kit.Balance("Regular"), 500);
    EXPECT_EQ(kit.Balance("Energy"), 20);
}

TEST(Match, TutorialAndPracticeAreFreeAndCountOnlyAsPlayed)
{
    Kit kit(kRules);
    // With no energy left, these matches can start only if they cost nothing.
    kit.SetBalance("Energy", 0);
    const json::value balance = kit.Ask("currencies_core", "get_dict");
    for (const char* type : {"TUTORIAL", "PRACTICE", "PRACTICE, BOT"})
        EXPECT_THAT(Play(kit, 5, 0, type), Includes(R"({"xpGained": 0, "matchWinCrateReward": null})"_json)) << type;

    EXPECT_EQ(kit.Ask("currencies_core", "get_dict"), balance);
    EXPECT_EQ(kit.Ask("match_manager", "get_all_matches_played"), 3);
    EXPECT_EQ(kit.Ask("match_manager", "get_games_played"), 0);

    // A practice match is not kept as one in progress, even before it ends.
    Start(kit, "PRACTICE");
    EXPECT_EQ(kit.Ask("match_manager", "has_match_in_progress"), 0);
}

TEST(Match, RefusalsChangeNothing)
{
    Kit kit(kRules);
    EXPECT_EQ(Start(kit, "BOT", 2), nullptr) << "a closed world";
    // Skipping the fee does not open a closed world.
    EXPECT_EQ(Start(kit, "BOT", 2, true), nullptr);
    EXPECT_EQ(kit.Command("StartMatch", "Rival", "id", "EVENT", 2, "default_bat", "made_up", false), nullptr);
    // One energy is less than the 2 needed. The snapshot comes after this change, so the refusals
    // below must leave the document exactly as it is here.
    kit.SetBalance("Energy", 1);
    const json::value before = kit.Document();

    EXPECT_EQ(Start(kit), nullptr);
    // The rules list worlds 0 to 3, so 4 is past the end.
    EXPECT_EQ(Start(kit, "BOT", 4, true), nullptr);
    // No match was started, so there is nothing to end.
    EXPECT_EQ(End(kit, R"({"score": 1})"_json, R"({"score": 0})"_json), nullptr);
    EXPECT_EQ(kit.Document(), before);
    // The same match is accepted without its fee, which shows that only the energy was lacking.
    EXPECT_EQ(Start(kit, "BOT", 1, true).at("cost"), json::object());
}

TEST(Match, OneThatWasCutOffIsStillThereToBeLost)
{
    Kit kit(kRules);
    Play(kit, 1, 0);
    Start(kit, "BOT", 1);
    kit.Relaunch();
    ASSERT_EQ(kit.Ask("match_manager", "has_match_in_progress"), 1);

    // Both entries were paid, so 20 energy become 16, and the loss turns 12 trophies into 4 and 30
    // XP into 34. Statistics with an empty card id must not create a career entry.
    End(kit, R"({"score": 0, "pitcherStats": {"cardId": "", "stats": [0]}})"_json, R"({"score": 1})"_json);
    EXPECT_THAT(kit.Ask("currencies_core", "get_dict"), Includes(R"({"Energy": 16, "Trophy": 4, "XP": 34})"_json));
    EXPECT_EQ(kit.Ask("match_manager", "get_pitcher_career_stats").at("playerStats"), json::object());
}

TEST(Match, StreakTrophiesAndHintsFollowTheResults)
{
    // Each row holds a score and the state expected after it. Trophies do not go below 0 in the
    // first two losses, and the third win in a row stops at the cap of 30 instead of 36. Falling
    // to 22 afterwards leaves world 2 open and the highest count at 30.
    constexpr struct {
        int64_t scored, conceded, streak, trophies, most, world;
        bool isSecondHintOver;
    } kMatches[] = {
        {0, 1, -1, 0, 0, 1, false}, {2, 9, -2, 0, 0, 1, false}, {4, 3, 1, 12, 12, 1, false},
        {5, 0, 2, 24, 24, 2, true}, {1, 0, 3, 30, 30, 2, true}, {0, 2, -1, 22, 30, 2, true},
        {6, 6, 0, 23, 30, 2, true},
    };
    Kit kit(kRules);
    for (const auto& match : kMatches) {
        SCOPED_TRACE(&match - kMatches);
        Play(kit, match.scored, match.conceded);
        EXPECT_EQ(kit.Ask("match_result_core", "get", "WinStreak"), match.streak);
        EXPECT_EQ(kit.Balance("Trophy"), match.trophies);
        EXPECT_EQ(kit.Ask("trophies_manager", "get_trophy_progress_for_world", 1), match.trophies);
        EXPECT_EQ(kit.Ask("trophies_manager", "get_max_trophy_count"), match.most);
        EXPECT_EQ(kit.Document("/GameData/Trophies/CurrentWorldIndex"), match.world);
        EXPECT_EQ(kit.Document("/GameData/User/CalloutState/MatchPrompt2"), match.isSecondHintOver);
    }

    EXPECT_EQ(kit.Ask("match_manager", "get_match_result"),
              R"({"Wins": 3, "Losses": 3, "Draws": 1, "GoalsScored": 18, "GoalsConceded": 21})"_json);
    // Only the last three score differences are kept, as many as MatchesToConsider: 1-0, 0-2 and
    // 6-6.
    EXPECT_EQ(kit.Document("/GameData/MatchResult/MatchHistory"), "[1, -2, 0]"_json);
    EXPECT_EQ(kit.Document("/GameData/Cards/Owned/Catcher0/PlayCount"), 7);
    // The highest total comes from the 6-6 tie, whose 12 points beat the 11 of the 2-9 loss. The
    // best and worst differences keep both scores of their match, 5-0 and 2-9.
    EXPECT_THAT(kit.Ask("match_manager", "get_all_time_records"), Includes(R"({"WinStreak": 3, "CoinsWon": 300,
        "PointsForInAMatch": 6, "PointsAgainstInAMatch": 9,
        "TotalPointsInAMatchPlayer": 6, "TotalPointsInAMatchOpponent": 6,
        "BestMatchScoreDifferentialPlayer": 5, "BestMatchScoreDifferentialOpponent": 0,
        "WorstMatchScoreDifferentialPlayer": 2, "WorstMatchScoreDifferentialOpponent": 9})"_json));
    // The plain getter answers 0 for a value that is a list.
    EXPECT_EQ(kit.Ask("match_result_core", "get", "MatchHistory"), 0);
}

TEST(Match, CareersAddUpByCard)
{
    Kit kit(kRules);
    json::value own = R"({"score": 4, "pointsPerTurn": [1, 3, 0], "pitcherStats": {"stats": [1, 0, 20, 3, 2, 0, 2]},
        "battersStats": {"Catcher0": {"stats": [3, 1, 0, 0, 0, 1]}, "ShortStop0": {"stats": [2]}}})"_json;
    for (const char* pitcher : {"Pitcher0", "Pitcher3", "Pitcher3"}) {
        // The same report is used three times with only the pitcher changed, so batters add up
        // over three matches and Pitcher3 over two.
        own.at("pitcherStats").as_object()["cardId"] = pitcher;
        Start(kit);
        End(kit, own, R"({"score": 2, "pointsPerTurn": [2, 0]})"_json);
    }

    // Short lists are filled up with zeros to twelve entries. The sum runs over all batters: 9
    // from Catcher0 and 6 from ShortStop0 make 15.
    EXPECT_THAT(kit.Ask("match_manager", "get_batter_career_stats"), Includes(R"({
        "playerStats": {"Catcher0": [9, 3, 0, 0, 0, 3, 0, 0, 0, 0, 0, 0]},
        "playerStatsSum": [15, 3, 0, 0, 0, 3, 0, 0, 0, 0, 0, 0]})"_json));
    EXPECT_EQ(kit.Ask("match_manager", "get_combined_pitcher_stats", 2, 0), 60);
    // Entry 2 is 20 per match: 60 over all three, and 40 here, as much as the two matches of
    // Pitcher3.
    EXPECT_EQ(kit.Ask("match_manager", "get_combined_pitcher_stats", 2, 2), 40);
    EXPECT_THAT(kit.Ask("match_manager", "get_all_time_records"),
                Includes(R"({"PointsForInATurn": 3, "PointsAgainstInATurn": 2})"_json));
}

TEST(Match, AVideoGivesBackTheLostTrophiesOnceAndInTheirWorld)
{
    Kit kit(kRules);
    // Unlocking world 2 brings 24 trophies; the win adds 20 and the loss takes 10, which leaves
    // 34.
    kit.Command("Debug_UnlockWorld", 2);
    Play(kit, 1, 0, "BOT", 2);
    Play(kit, 0, 1, "BOT", 2);
    ASSERT_EQ(kit.Balance("Trophy"), 34);

    kit.Command("ClaimPostMatchTrophyReward");
    // The second claim must add nothing. The 10 lost trophies return to world 2, raising it from
    // 10 to 20, while world 1 keeps its 24.
    kit.Command("ClaimPostMatchTrophyReward");
    EXPECT_EQ(kit.Balance("Trophy"), 44);
    EXPECT_EQ(kit.Ask("trophies_core", "get", "TrophyProgressByWorld"), "[0, 24, 20, 0]"_json);
}

TEST(Match, TheCheatPlaysAWholeOne)
{
    Kit kit(kRules);
    // The report is passed as text, and the rewards are those of world 2 although a new player has
    // not opened it.
    EXPECT_THAT(kit.Command("Debug_PlayMatch", "debug", "debug", "debug", R"({"divisionIndex": 2, "opKey": null,
        "userMatchStats": {"score": 10}, "opponentMatchStats": {"score": 0}})"),
                Includes(R"({"rewards": {"currency": {"Regular": 200, "Trophy": 20}}})"_json));
    EXPECT_EQ(kit.Ask("match_manager", "get_games_played"), 1);
}

TEST(Matchmaking, NamesATeamForABotToPlayAndAnotherAfterTheMatch)
{
    Kit kit(kRules);
    const auto find = [&] { return kit.Request("Matchmake").node.at_pointer("/Payload/Matches/0/id"); };
    const json::value team = find();
    // Asking again without playing must name the same team; only a finished match brings another.
    EXPECT_EQ(find(), team);
    kit.Command("Debug_PlayMatch", "debug", "debug", "debug", R"({"divisionIndex": 1, "opKey": null,
        "userMatchStats": {"score": 1}, "opponentMatchStats": {"score": 0}})");
    EXPECT_NE(find(), team);

    EXPECT_EQ(kit.Request("QueryPVPActive", 1).node, R"({"UsePVP": false, "UseVireo": false})"_json);
    EXPECT_EQ(kit.Ask("match_manager", "get_next_pvp_match_mode"), 0);
}

TEST(Trophies, FromElsewhereFillTheWorldsInOrderAndNeverCloseOne)
{
    Kit kit(kRules);
    // The 300 trophies fill world 1 to its cap of 30 and the other 270 go to world 2. World 0 gets
    // none.
    kit.Command("Debug_UnlockWorld", 3);
    EXPECT_EQ(kit.Ask("trophies_core", "get", "TrophyProgressByWorld"), "[0, 30, 270, 0]"_json);
    // Lowering the balance redistributes the trophies from world 1 on, but the highest count and
    // the open world stay.
    kit.SetBalance("Trophy", 10);
    EXPECT_THAT(kit.Document("/GameData/Trophies"),
                Includes(R"({"Max": 300, "CurrentWorldIndex": 3, "TrophyProgressByWorld": [0, 10, 0, 0]})"_json));

    // Each command moves up one stadium and stops at the highest open world.
    for (const int64_t claimed : {2, 3, 3}) {
        kit.Command("SetHighestUnlockedStadium");
        EXPECT_EQ(kit.Ask("trophies_manager", "get_highest_unlocked_stadium"), claimed);
    }
}

} // namespace
} // namespace kit::test

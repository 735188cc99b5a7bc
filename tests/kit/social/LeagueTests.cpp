#include "tests/kit/social/Social.h"

#include <set>

namespace kit::test {
namespace {

using namespace testing;

Options WithRivalsUpTo(const char* board, int64_t top, json::value tuning = json::object())
{
    const json::object rules{{"TopScoreByDivision", json::array(5, top)}, {"ScoreFactors", {{"pennant_race", 1}}}};
    tuning.as_object()["kitrules"] = json::object{{"Leagues", json::object{{board, rules}}}};
    return {.tuning = tuning};
}

json::value Weekly(Kit& kit)
{
    return kit.Request("GetTeamsLeagueLeaderboard", 0).node;
}

std::map<std::string, int64_t> ScoresByTeam(const json::value& board)
{
    std::map<std::string, int64_t> scores;
    for (const json::value& row : board.at("Leaderboard").as_array())
        scores[row.at("user_id").as_string().c_str()] = row.at("score").as_int64();
    return scores;
}

TEST(Leagues, TheSameRivalsGainPointsAllWeekWithoutGrowingTheSave)
{
    Kit kit;
    const json::value save = kit.Document("/KitData");
    const auto monday = ScoresByTeam(Weekly(kit).at("Current"));
    kit.Wait(5 * kDay);
    const json::value board = Weekly(kit).at("Current");
    EXPECT_EQ(kit.Document("/KitData"), save);

    int64_t gained = 0;
    for (const auto& [team, score] : ScoresByTeam(board)) {
        EXPECT_GE(score, monday.at(team));
        gained += score - monday.at(team);
    }
    EXPECT_GT(gained, 1000);

    std::set<std::string> names;
    int64_t above = INT64_MAX;
    for (const json::value& row : board.at("Leaderboard").as_array()) {
        names.emplace(row.at("team_metadata").at("Name").as_string());
        EXPECT_EQ(row.at("rank"), names.size());
        EXPECT_LE(row.at("score").as_int64(), above);
        above = row.at("score").as_int64();
    }
    EXPECT_THAT(board.at("MyTeam"), Includes({{"user_id", kit.TeamId()}, {"rank", 50}, {"score", 0}}));
    kit.Relaunch();
    EXPECT_EQ(Weekly(kit).at("Current"), board);
}

TEST(Leagues, AWeekEndsInAPromotionAndOnePrize)
{
    Kit kit(WithRivalsUpTo("Weekly", 20));
    PlayLeagueMatch(kit, true);
    PlayLeagueMatch(kit, true);
    PlayLeagueMatch(kit, false);
    PlayLeagueMatch(kit, true, "PRACTICE");
    const json::value id = Weekly(kit).at_pointer("/Current/eventId");

    kit.Command("Debug_TimeTravelAdd", 30 * kDay);
    kit.Wait(kRestOfWeek - 1);
    EXPECT_THAT(Weekly(kit), Includes({{"Prev", nullptr}, {"Current", json::object{{"eventId", id}}}}));
    kit.Wait(1);
    const json::value league = Weekly(kit);
    EXPECT_THAT(league, Includes(R"({"Prev": {"MyTeam": {"rank": 1, "score": 24, "division": 0}},
                                     "Current": {"MyTeam": {"score": 0, "division": 1}}})"_json));
    EXPECT_EQ(league.at_pointer("/Prev/eventId"), id);
    EXPECT_NE(league.at_pointer("/Current/eventId"), id);

    // Weeks without a win bring and cost nothing.
    kit.Wait(21 * kDay);
    kit.Relaunch();
    EXPECT_EQ(kit.Document("/GameData/WeeklyLeagueIndex"), 1);
    const json::array messages = Unread(kit, "TeamLeaderboardReward");
    ASSERT_THAT(messages, SizeIs(1));
    EXPECT_EQ(messages[0].at_pointer("/Payload/Parameters/EventId"), id);
    EXPECT_THAT(messages[0].at_pointer("/Payload/Parameters"), Includes(R"({"Rewards": {"crateKey": "gold"},
        "FinalPlacing": {"Score": 24, "Rank": 1, "Division": 0, "PromoteRank": 10, "DemoteRank": 40}})"_json));
    EXPECT_EQ(kit.Command("InboxReadMsg", messages[0].at("MsgId")).at("rewardId"), "gold");
}

TEST(Leagues, TheLastAreDemotedAndAWinAfterTheEndCountsForTheNextWeek)
{
    Kit kit(WithRivalsUpTo("Weekly", 1'000'000));
    kit.Command("Debug_OffsetWeeklyRank", 9);
    PlayLeagueMatch(kit, true);
    kit.Wait(kRestOfWeek);
    PlayLeagueMatch(kit, true);

    EXPECT_THAT(Weekly(kit), Includes(R"({"Prev": {"MyTeam": {"score": 12, "division": 4}},
                                          "Current": {"MyTeam": {"score": 12, "division": 3}}})"_json));
    EXPECT_EQ(Unread(kit, "TeamLeaderboardReward").at(0).at_pointer("/Payload/Parameters/Rewards/crateKey"), "bronze");
}

Options WithGameMode()
{
    json::value tuning =
        R"({"gamemodes": {"RequiredMatches": 0, "Schedule": {"Schedules": {"default": {"Start": 0}}}}})"_json;
    tuning.at_pointer("/gamemodes/Schedule/Schedules/default/Start") = kStartTime;
    return WithRivalsUpTo("GameMode", 10, tuning);
}

TEST(Leagues, AMatchThatOutlastsItsGameModeStillCounts)
{
    Kit kit(WithGameMode());
    const json::value id = kit.Ask("game_modes_manager", "get_active_game_mode", kit.Now()).at("Id");
    kit.Command("StartGameModeMatch", id, "pennant_race");
    kit.Command("EndGameModeMatch", id, 30);
    kit.Wait(kDay);
    kit.Command("StartGameModeMatch", id, "pennant_race");
    kit.Wait(4 * kDay);
    const auto score = [&] { return kit.Request("GetGameModeLeaderboard", 0).node.at_pointer("/Prev"); };
    EXPECT_EQ(score(), nullptr);
    kit.Command("EndGameModeMatch", id, 12);
    EXPECT_THAT(score(), Includes(R"({"MyTeam": {"score": 42}})"_json));
}

TEST(Leagues, AGameModePaysItsBracketHoweverLongThePlayerStaysAway)
{
    Kit kit(WithGameMode());
    const json::value id = kit.Ask("game_modes_manager", "get_active_game_mode", kit.Now()).at("Id");
    for (const int64_t score : {30, 12}) {
        kit.Command("StartGameModeMatch", id, "pennant_race");
        kit.Command("EndGameModeMatch", id, score);
        EXPECT_EQ(kit.Request("GetGameModeLeaderboard", 0).node.at_pointer("/Current/eventId"), id);
        kit.Wait(kDay);
    }

    kit.Wait(40 * kDay);
    kit.Relaunch();
    EXPECT_THAT(kit.Request("GetGameModeLeaderboard", 0).node, Includes(R"({
        "Prev": {"MyTeam": {"rank": 1, "score": 42, "team_metadata": {"Scores": [30, 12]}}},
        "Current": {"MyTeam": {"division": 1}}})"_json));
    const json::array messages = Unread(kit, "GameModeLeaderboardReward");
    ASSERT_THAT(messages, SizeIs(1));
    EXPECT_THAT(messages[0].at_pointer("/Payload/Parameters"),
                Includes(R"({"GameModeKey": "pennant_race", "Percentile": 0.02})"_json));
    EXPECT_EQ(kit.Command("InboxReadMsg", messages[0].at("MsgId")).at("currency"), R"({"EventToken": 120})"_json);
}

TEST(Leagues, TheRacePaysAShareOfThePot)
{
    for (const auto& [top, coins] : {std::pair(1, 5000), std::pair(1'000'000, 200)}) {
        Kit kit(WithRivalsUpTo("Race", top, R"({"metagames": {"Settings": {"MinGP": 0}}})"_json));
        PlayLeagueMatch(kit, true);
        kit.Wait(5 * kDay);

        const json::value league = kit.Request("GetMetagameLeaderboard", 0).node;
        EXPECT_THAT(league.at_pointer("/Prev/Leaderboard").as_array(), SizeIs(100));
        EXPECT_GT(league.at_pointer("/Current/StartTime").as_int64(), kit.Now());
        EXPECT_THAT(Unread(kit, "GameModeLeaderboardReward"), IsEmpty());
        EXPECT_EQ(Unread(kit, "MetagameLeaderboardReward").at(0).at_pointer("/Payload/Parameters/Rewards/currency"),
                  (json::object{{"Regular", coins}}));
    }
}

TEST(Leagues, WhoIsInALeagueThatAnUpdateDropsGoesOnInTheHighestThatIsLeft)
{
    Kit kit(WithRivalsUpTo("Weekly", 20));
    kit.Command("Debug_OffsetWeeklyRank", 4);
    PlayLeagueMatch(kit, true);
    json::value leagues = kit.Tuning("tournaments", "/TournamentsByLeague");
    leagues.as_array().resize(2);
    kit.InstallUpdate({{"tournaments", {{"TournamentsByLeague", leagues}}},
                       {"kitrules", {{"Leagues", {{"Weekly", {{"MaxDivision", 1}}}}}}}});
    EXPECT_EQ(Weekly(kit).at_pointer("/Current/MyTeam/division"), 1);
    kit.Wait(kRestOfWeek);
    PlayLeagueMatch(kit, true);
    EXPECT_THAT(Unread(kit, "TeamLeaderboardReward"), SizeIs(1));
}

TEST(Leagues, ARaceIsStillPaidOnceTheCalendarHasChanged)
{
    Kit kit(WithRivalsUpTo("Race", 1, R"({"metagames": {"Settings": {"MinGP": 0}}})"_json));
    PlayLeagueMatch(kit, true);

    json::value calendar = R"({"metagames": {"Schedule": {"Schedules": {"default": {"Start": 0}}}}})"_json;
    calendar.at_pointer("/metagames/Schedule/Schedules/default/Start") = kStartTime - 2 * kDay;
    kit.InstallUpdate(calendar);
    PlayLeagueMatch(kit, true);

    // Then there are no more races.
    kit.Wait(5 * kDay);
    kit.InstallUpdate(R"({"metagames": {"Settings": {"Enabled": false},
                                        "Schedule": {"Schedules": {"default": {"Order": []}}}}})"_json);
    EXPECT_THAT(Unread(kit, "MetagameLeaderboardReward"), SizeIs(2));
}

TEST(Leagues, ARaceThatAnUpdateHasRenamedIsStillPaid)
{
    Kit kit(WithRivalsUpTo("Race", 1, R"({"metagames": {"Settings": {"MinGP": 0}}})"_json));
    PlayLeagueMatch(kit, true);
    kit.Wait(5 * kDay);
    const json::value race = kit.Tuning("metagames", "/Metagames/big_swing_race");
    kit.InstallUpdate({{"metagames",
                        {{"Metagames", {{"big_swing_race", nullptr}, {"long_race", race}}},
                         {"Schedule", {{"Schedules", {{"default", {{"Order", {"long_race"}}}}}}}}}}});
    EXPECT_THAT(Unread(kit, "MetagameLeaderboardReward"), SizeIs(1));
}

TEST(Leagues, AGameModeThatAnUpdateHasDroppedIsStillRankedByItsOwnScores)
{
    Options options = WithGameMode();
    options.tuning.at_pointer("/gamemodes/Schedule/Schedules/default").as_object()["Order"] = {"homerun_derby"};
    options.tuning.at_pointer("/kitrules/Leagues/GameMode/ScoreFactors/pennant_race") = 1000;
    Kit kit(options);
    const json::value id = kit.Ask("game_modes_manager", "get_active_game_mode", kit.Now()).at("Id");
    kit.Command("StartGameModeMatch", id, "homerun_derby");
    kit.Command("EndGameModeMatch", id, 100);
    kit.Wait(5 * kDay);
    kit.InstallUpdate(R"({"gamemodes": {"GameModes": {"homerun_derby": null},
                                        "Schedule": {"Schedules": {"default": {"Order": ["pennant_race"]}}}}})"_json);
    const json::array messages = Unread(kit, "GameModeLeaderboardReward");
    ASSERT_THAT(messages, SizeIs(1));
    EXPECT_EQ(messages[0].at_pointer("/Payload/Parameters/FinalPlacing/Rank"), 1);
}

TEST(Leagues, EachRunOfAGameModeIsPaidOnceWhereverANewCalendarPutsTheNext)
{
    for (const int64_t daysEarlier : {0, 3}) {
        Kit kit(WithGameMode());
        const auto play = [&] {
            const json::value mode = kit.Ask("game_modes_manager", "get_active_game_mode", kit.Now());
            kit.Command("StartGameModeMatch", mode.at("Id"), mode.at("Key"));
            kit.Command("EndGameModeMatch", mode.at("Id"), 30);
        };
        play();
        json::value modes = kit.Tuning("gamemodes");
        json::value& rotation = modes.at_pointer("/Schedule/Schedules/default");
        rotation.at("Start") = kStartTime - daysEarlier * kDay;
        std::ranges::reverse(rotation.at("Order").as_array());
        kit.InstallUpdate({{"gamemodes", modes}});
        play();
        kit.Wait((5 - daysEarlier) * kDay);
        kit.Relaunch();
        play();
        for (int start = 0; start < 2; ++start) {
            kit.Wait(5 * kDay);
            kit.Relaunch();
        }
        EXPECT_THAT(Unread(kit, "GameModeLeaderboardReward"), SizeIs(3)) << daysEarlier;
    }
}

TEST(Leagues, EveryTeamOnABoardHasAProfileThatAgreesWithItsRow)
{
    Kit kit;
    const json::value board = Weekly(kit).at("Current");
    for (const json::value& row : board.at("Leaderboard").as_array()) {
        const json::value team = kit.Request("GetTeamProfile", row.at("user_id")).node.at_pointer("/Payload/Matches/0");
        const json::value& info = team.at("playerInfo");
        EXPECT_EQ(info.at("Name"), row.at_pointer("/team_metadata/Name"));
        const json::value& club = row.at_pointer("/team_metadata/club_metadata");
        EXPECT_EQ(info.at("ClanId"), club.is_null() ? "" : club.at("ClanId"));
        EXPECT_THAT(info.at_pointer("/Decks/0").as_array(), SizeIs(10));
        for (const json::value& card : info.at_pointer("/Decks/0").as_array())
            EXPECT_TRUE(info.at("OwnedCards").as_object().contains(card.as_string()));
    }
    for (const char* unknown : {"", "team_0_9999", "team_9_1", "team_0_01"})
        EXPECT_EQ(kit.Request("GetTeamProfile", unknown).error, "UnknownTeam") << unknown;
    EXPECT_EQ(kit.Request("GetWeeklyTournamentTeams", "round", 7).node.at_pointer("/Payload/MatchPoolSize"), 7);
}

} // namespace
} // namespace kit::test

/*
 * Plays short stories through the running game, from videos, notices and links to the reports of a
 * match and a season. Most tests start a stage, act through managers or screens, and then check
 * what is visible, what was paid or what the services received. Where ServiceCalls is used, the
 * moment it is created matters, because the expectations are meant for what happens after it.
 */
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/HelpShiftManager.h"
#include "client/services/ads/AdManager.h"
#include "client/services/links/RatingsPopupScreen.h"
#include "client/session/GameStateApi.h"
#include "client/ui/store/videos/WatchVideoWidget.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/LocalService.h"
#include "tests/support/MatchStage.h"
#include "tests/support/ServiceCalls.h"

#include <gmock/gmock.h>

using namespace testing;

TEST(ServiceStories, AVideoPaysAfterThreeSecondsAndNotWhenItIsClosedEarly)
{
    GameStage game(Player::Calm);
    std::vector<std::string> heard;
    // Starts a video and waits until its screen is visible. The routine runs on the manager, and
    // both outcomes are collected in heard.
    const auto watch = [&] {
        const auto ads = AdManager::Instance();
        ads->StartRoutine(ads->ShowAd([&] { heard.push_back("paid"); }, "GearAdPack",
                                      [&](AdManager::Failure) { heard.push_back("unpaid"); }));
        game.See("Video Break");
    };

    watch();
    game.Tap("#closeButton");
    // Longer than a whole video, so a payment that still came after the early close would show up
    // in heard.
    game.Run(4);
    watch();
    // Just short of three seconds: the second video must not have paid yet. The 0.5 seconds
    // allowed below then reach past the three.
    game.Run(2.7);
    EXPECT_THAT(heard, ElementsAre("unpaid"));
    game.SeeNo("Video Break", 0.5);
    EXPECT_THAT(heard, ElementsAre("unpaid", "paid"));
}

TEST(ServiceStories, AVideoThatEndsInAMatchStillPays)
{
    MatchStage game;
    auto& network = Local<platform::LocalAdNetwork>();
    network.video = platform::LocalAdNetwork::Video::Watched;
    // Slows the events of the video down, so that it is still running when the match starts.
    network.framesPerEvent = 60;
    game.Add<WatchVideoWidget>()->OnWatchVideoButton();
    game.Start();
    const auto energy = [&] { return game.State()->Currency().GetBalance("Energy"); };
    // Read after the match has begun and before the video pays, so the later rise can only come
    // from within the match.
    const int64_t before = energy();
    game.Run(4);
    // The match must still be going on, or the payment would prove nothing about videos that end
    // in one.
    EXPECT_TRUE(game.match);
    EXPECT_GT(energy(), before);
}

TEST(ServiceStories, TheBackKeyClosesANoticeAndLeavesTheScreenBelow)
{
    GameStage game(Player::Calm);
    RatingsPopupScreen::Show();
    // Opened above the rating prompt. One press of the back key must remove this notice alone.
    HelpShiftManager::ShowFAQ();
    game.See("Help Desk");
    game.PressBack();
    game.SeeNo("Help Desk");
    game.See("Having Fun?");
}

TEST(ServiceStories, TheRatingPromptRemembersARatingForGoodAndARefusalForOneVersion)
{
    GameStage game(Player::Calm);
    RatingsPopupScreen::Show();
    game.Tap("No Thanks");
    // Asking for help is not a refusal, so the prompt may show again afterwards.
    game.Tap("Sure");
    game.See("Help Desk");
    game.Tap("OK");
    EXPECT_TRUE(RatingsPopupScreen::ShouldShow());

    RatingsPopupScreen::Show();
    game.Tap("No Thanks");
    game.Tap("Not Now");
    EXPECT_FALSE(RatingsPopupScreen::ShouldShow());
    // A refusal is stored with a version. Replacing it with another one stands for an update of
    // the game, after which the prompt is due again.
    Preferences::SetText(RatingsPopupScreen::PREF_KEY_FOR_VERSION_WHEN_RATING, "1.0");
    EXPECT_TRUE(RatingsPopupScreen::ShouldShow());

    RatingsPopupScreen::Show();
    game.Tap("Rate It");
    game.SeeNo("Having Fun?");
    EXPECT_FALSE(RatingsPopupScreen::ShouldShow());
}

TEST(ServiceStories, ALinkThatArrivesIsAnnounced)
{
    GameStage game(Player::Calm);
    Application::ReportAppLink("https://links.diamondrally.example/?event_id=7");
    game.See("A link is waiting");
}

TEST(ServiceStories, AMatchReportsItsStartItsTurnsItsEndAndThePlayersAtBats)
{
    using enum ScoreTypes;
    MatchStage game;
    // The opponent and the match are set up before calls are collected. The id 7713 given here is
    // repeated in the match data below, and the records must carry it.
    GameStage::State()->CreateBotOpponent(std::nullopt, 1);
    GameStage::State()->StartMatch("7713", "BOT", GameServer::OpsTuningType::Invalid, 1, "", "", "", false);
    ServiceCalls calls;
    game.Start({.innings = 1, .amend = [](PreMatchData& match) { match.matchUID = "7713"; }});
    // The first five results are the player's half, ended by three outs, and the other four the
    // opponent's. The double and the home run bring in two runs, hence the score of 2 to 0.
    game.Pitch({DOUBLE, HOME_RUN, OUT, OUT, OUT, SINGLE, OUT, OUT, OUT});
    game.PlayToEnd();

    std::vector<std::string> records = calls.Take("records");
    // The player is batting in these five turns, although player_at_bat is 0. In the opponent's
    // four turns it is 1.
    EXPECT_THAT(records, Contains(StartsWith("startTurn Instance=1 player_at_bat=0")).Times(5));
    EXPECT_THAT(records, Contains(MatchesRegex("startTurn Instance=2 player_at_bat=1 .* player_score=2 .*")).Times(4));
    // Runs after the turns have been counted, since it removes them. What is left can be compared
    // in exact order.
    std::erase_if(records, [](const std::string& line) {
        return !line.starts_with("Match") && !line.starts_with("battingResult") && !line.starts_with("Collect");
    });
    const auto atBat = [](const char* outcome, const char* batter, int runs) {
        return MatchesRegex(
            Format("battingResult Instance={0} .* card_at_bat={1} .* runs_scored={2}", outcome, batter, runs));
    };
    // Only the player's five at-bats appear. The double scores 0 by itself, and the home run 2,
    // for the runner and the batter.
    EXPECT_THAT(
        records,
        ElementsAre(
            MatchesRegex("MatchStart Instance=BOT .*=7713 .* enemy_strategy=easy_bot_1 .*"),
            MatchesRegex("MatchEnd Instance=BOT .* result=win .* user_score=2 opp_score=0 .* num_player_hit_success=2 "
                         "num_player_hit_out_wall=3 .* num_player_at_bats=5 .*=7713 .*"),
            atBat("DOUBLE", "Catcher0", 0), atBat("HOME_RUN", "FirstBase0", 2), atBat("OUT", "SecondBase0", 0),
            atBat("OUT", "ThirdBase0", 0), atBat("OUT", "ShortStop0", 0), EndsWith("type=matchRewards")));
}

TEST(ServiceStories, TheEntryToASeasonIsReportedWithItsFirstRound)
{
    using namespace GameServer;
    GameStage game(Player::Rich);
    const OpEventInfo event = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::SeasonTournament);
    // The event is still to come, so time moves to one hour after its start before the entry.
    game.Wait(OpScheduler::GetEventTimeLeftToStart(event) + TimeSpan::FromHours(1));
    const auto entry = GameStage::State()->ExecuteCommand(CommandApi::SeasonTournament::CreateSeasonTournament{
        .difficultyKey = "Rookie", .tournamentTuningKey = event.modeKey});
    // Created after the command, so that only the report itself is compared.
    ServiceCalls calls;
    Analytics::startNewSeasonTournament(event.modeKey, "Rookie", entry.value());
    EXPECT_THAT(calls.Take("records"),
                ElementsAre(MatchesRegex("startNewSeasonTournament .*=Rookie .*activeRound=0 leaderboardId=.+")));
}

TEST(ServiceStories, TheSplashNamesTheBuildForCrashReports)
{
    GameStage game(Player::Calm, "Development");
    // The stage has already booted once. The restart shows the splash again with the calls being
    // collected, and other calls may arrive beside the four expected ones.
    ServiceCalls calls;
    game.Restart();
    EXPECT_THAT(calls.Take(), IsSupersetOf<Matcher<std::string>>(
                                  {MatchesRegex("SetUserMetadata CL=[0-9.]+"), "SetUserMetadata Build=local",
                                   "SetUserMetadata IsDevBuild=True", "SetUserMetadata IsDevServer=True"}));
}

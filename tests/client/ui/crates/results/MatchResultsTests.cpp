#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/crates/results/MatchPotWidget.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/crates/results/ScoreBox.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/store/BankButton.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/core/Scene.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/text/Text.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/Balance.h"
#include "tests/support/FullDisk.h"
#include "tests/support/LocalService.h"
#include "tests/support/MatchStage.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Sounds.h"

#include <gmock/gmock.h>

using namespace GameServer;
using testing::ElementsAre;
using Video = platform::LocalAdNetwork::Video;

namespace {

struct ResultsStage : GameStage {
    explicit ResultsStage(Player player = Player::Calm, Video video = Video::None)
        : GameStage(player)
    {
        Local<platform::LocalAdNetwork>().video = video;
    }

    static Ref<ScorePanel> Scores() { return Scenes::FindComponent<ScorePanel>(); }
    static const MatchResults& Granted() { return GameManager::Instance()->postMatchData->results.value(); }
    static int64_t ShownCoins(Ref<ScoreBox> box = Scores()->GetUserScoreBox())
    {
        return std::stoll(box->GetMatchPotWidget()->GetValueText()->GetText());
    }

    void SeeTheEnd()
    {
        See("Tap to continue");
        Run(0.5);
    }
};

TEST(MatchResults, ShowWhatTheRulesGaveForEveryOutcome)
{
    struct Case {
        Results::Match match;
        const char* header;
        std::vector<std::string> tags;
        MatchRecord change;
    };
    const Case cases[] = {
        {{.score = 5, .opponentScore = 3}, "Victory", {"WIN", "LOSS"}, {.Wins = 1}},
        {{.score = 3, .opponentScore = 5}, "Defeat", {"WIN", "LOSS"}, {.Losses = 1}},
        {{.score = 7, .opponentScore = 7}, "It's a Tie", {"TIE"}, {.Draws = 1}},
        {{.score = 9, .opponentScore = 2, .forfeitedBy = 0}, "Match Forfeited", {"WIN"}, {.Losses = 1}},
        {{.score = 2, .opponentScore = 9, .forfeitedBy = 1}, "Victory", {"WIN"}, {.Wins = 1}},
    };
    for (const auto& [match, header, tags, change] : cases) {
        SCOPED_TRACE(header);
        ResultsStage game;
        Results::SetSlots(game, {});
        const MatchRecord before = game.State()->Match().GetMatchRecord();
        const int64_t coins = Balance("Regular");
        const int64_t trophies = Balance("Trophy");

        Results::Show(match);
        game.See(header);
        EXPECT_TRUE(game.Sees(std::to_string(trophies)));
        game.SeeTheEnd();

        const MatchRecord after = game.State()->Match().GetMatchRecord();
        EXPECT_EQ(after.Wins - before.Wins, change.Wins);
        EXPECT_EQ(after.Losses - before.Losses, change.Losses);
        EXPECT_EQ(after.Draws - before.Draws, change.Draws);
        for (const char* tag : {"WIN", "LOSS", "TIE"})
            EXPECT_EQ(game.Sees(tag), std::ranges::count(tags, tag) > 0) << tag;
        EXPECT_TRUE(game.Sees(std::to_string(match.score)) && game.Sees(std::to_string(match.opponentScore)));
        EXPECT_TRUE(game.Sees(std::to_string(Balance("Trophy"))));
        EXPECT_EQ(game.Sees("-4"), change.Draws == 0) << "of the loser, whoever it is";
        EXPECT_EQ(game.ShownCoins(), Balance("Regular") - coins);
        EXPECT_EQ(game.State()->Crates().GetOwnedMatchWinCratesCount(), change.Wins);
        EXPECT_EQ(game.Sees("Silver Crate") || game.Sees("Golden Crate"), change.Wins == 1);
        EXPECT_EQ(game.Sees("Beat your next rival"), game.ShownCoins() == 0);
        EXPECT_FALSE(game.Sees("POT"));
        EXPECT_FALSE(game.Sees("Practice Your Swing"));
    }
}

TEST(MatchResults, AreHeardForAsLongAsThePlayerStays)
{
    for (const auto& [score, tune] : {std::pair{5, "event:/Music/EndgameWin"}, {2, "event:/Music/EndgameLose"}}) {
        ResultsStage game;
        Results::Show({.score = score});
        game.Run(60);
        EXPECT_THAT(Sounds().AudibleOn("bus:/Music"), ElementsAre(tune));
        game.Tap("Tap to continue");
        game.Run(2);
        EXPECT_THAT(Sounds().AudibleOn("bus:/Music"), ElementsAre("event:/Music/Menu"));
    }
}

TEST(MatchResults, BringTheBankAlsoAfterADefeatAndTakeItAway)
{
    for (const int score : {5, 2}) {
        ResultsStage game(Player::Rich);
        Results::Show({.score = score});
        const auto isShowing = [] { return BankButton::Instance()->IsShowing(); };
        EXPECT_TRUE(game.RunUntil(isShowing, 8));
        EXPECT_TRUE(game.RunUntil([&] { return !isShowing(); }, 8));
    }
}

TEST(MatchResults, SayWhyNoCrateCame)
{
    const std::pair<Results::Match, const char*> cases[] = {
        {{.score = 5, .opponentScore = 3}, "No free slot!"},
        {{.score = 3, .opponentScore = 5}, "Your crate slots are full. Open a crate to make room for the next!"}};
    for (const auto& [match, message] : cases) {
        ResultsStage game;
        Results::SetSlots(game, std::vector<std::string>(4, "matchwin_silver_1"));
        Results::Show(match);
        game.SeeTheEnd();
        EXPECT_TRUE(game.Sees(message)) << message;
        EXPECT_EQ(!!Scenes::FindObject("crateWell/icon"), match.score > match.opponentScore);
    }
}

TEST(MatchResults, WhoHurriesOnStartsNoVideo)
{
    ResultsStage game(Player::Calm, Video::Watched);
    Results::Show();
    game.See("More Coins");
    game.Run(1);
    const int64_t coins = Balance("Regular");
    for (const float x : {300.0f, 540.0f, 780.0f})
        game.Play(InputScript().Tap({x, 94}).Wait(1));
    EXPECT_TRUE(game.Sees("More Coins"));
    EXPECT_EQ(Balance("Regular"), coins);

    game.Tap("No Thanks");
    game.SeeTheEnd();
    const Rect button = Onlooker::BoundsOf(*Scenes::FindObject("tapToContinueText"));
    EXPECT_TRUE(button.Contains({300, 94}) && button.Contains({780, 94}));
}

TEST(MatchResults, FollowAMatchOnTheFieldAndLeadHome)
{
    MatchStage game;
    const int losses = game.State()->Match().Losses();
    game.Start({.innings = 1, .bot = "hard_bot_3", .amend = [&](PreMatchData& match) {
                    game.State()->StartMatch("test", "BOT", OpsTuningType::Invalid, match.worldId, "default_bat",
                                             "default_bat", "", false);
                }});
    game.PlayToEnd();
    game.See("Defeat");
    EXPECT_EQ(game.State()->Match().Losses(), losses + 1);
    game.Tap("No Thanks");
    game.See("Tap to continue");
    game.Run(0.5);
    game.Tap("Tap to continue");
    EXPECT_TRUE(MenuManager::GetTopMenu() == HubScreen::Instance());
}

TEST(MatchResults, AVictoryCountsThoughThePlayerLeavesAtItsLastBoardOrTheDiskIsFull)
{
    using enum ScoreTypes;
    MatchStage game;
    const std::function<void()> endings[] = {[&] {
                                                 game.See("You Win!");
                                                 game.Restart();
                                             },
                                             [&] { OnAFullDisk(game, [&] { game.See("You Win!"); }); }};
    for (const auto& end : endings) {
        const int wins = game.State()->Match().Wins();
        game.Start({.innings = 1, .startingPlayer = 1, .amend = [&](PreMatchData& match) {
                        game.State()->StartMatch("test", "BOT", OpsTuningType::Invalid, match.worldId, "default_bat",
                                                 "default_bat", "", false);
                    }});
        game.Pitch({OUT, OUT, OUT});
        game.Force(HOME_RUN);
        end();
        EXPECT_TRUE(game.RunUntil([&] { return game.State()->Match().Wins() == wins + 1; }));
        EXPECT_FALSE(game.Sees("Match Lost"));
    }
}

TEST(MatchResults, AVictoryThatCannotBeSavedCountsOnceTheDiskHasRoom)
{
    ResultsStage game;
    const int wins = game.State()->Match().Wins();
    Results::Play();
    OnAFullDisk(game, [] { MatchResultsScreen::Show(); });
    EXPECT_EQ(game.State()->Match().Wins(), wins + 1);
}

TEST(MatchResults, CanOnlyBeLeftAtTheEndAndLeadToTheNewLevel)
{
    ResultsStage game;
    const int level = game.State()->Cards().GetTeamLevel();
    Results::Show();
    game.Tap("Victory!");
    game.PressBack();
    game.Run(0.5);
    EXPECT_TRUE(MenuManager::GetTopMenu() == MatchResultsScreen::Instance());

    game.SeeTheEnd();
    ASSERT_GT(game.State()->Cards().GetTeamLevel(), level);
    game.Tap("Tap to continue");
    EXPECT_TRUE(game.RunUntil([] { return MenuManager::GetTopMenu() == TeamLevelScreen::Instance(); }));
}

TEST(MatchResults, CanBeLeftAfterAnotherScreenCutThemShort)
{
    ResultsStage game;
    Results::Show({.score = 0});
    game.Run(1);
    StoreScreen::Show();
    game.Run(1);
    StoreScreen::Close();
    game.Tap("Tap to continue");
    EXPECT_TRUE(MenuManager::GetTopMenu() == HubScreen::Instance());
}

TEST(MatchResults, OfASeasonsMatchLeadHomeWhenItsRoundIsOver)
{
    ResultsStage game;
    Results::Play({.score = 0});
    PreMatchData& match = GameManager::PreMatch();
    match.opsTuningType = OpsTuningType::SeasonTournament;
    match.opsEventEndTime = ServerTime::UtcNow() + TimeSpan::FromSeconds(1);
    MatchResultsScreen::Show();
    game.SeeTheEnd();
    game.Tap("Tap to continue");
    game.SeeNo("Defeat");
}

TEST(MatchResults, CountTheFameOfARaceInAPotOfItsOwn)
{
    ResultsStage game;
    Results::JoinRace();
    Results::Show({.bat = "maple_bat"});
    game.See("Win: +2 fame");
    const std::string fame = std::to_string(game.Granted().rewards.currency.ValueOr("Fame", 0));
    ASSERT_NE(fame, "0");

    game.See("POT");
    const auto pot = Scenes::FindObject("famePotWidget")->GetComponent<MatchPotWidget>();
    EXPECT_TRUE(game.RunUntil([&] { return pot->GetValueText()->GetText() == fame; }, 1));
    game.SeeTheEnd();
    EXPECT_FALSE(pot->Owner()->IsActiveSelf());
}

TEST(MatchResults, ShowNothingForAnOpponentWithoutAMatch)
{
    ResultsStage game;
    Results::Play({.score = 0});
    GameServerManager::ResetOpponent();
    MatchResultsScreen::Show();
    game.SeeTheEnd();
    EXPECT_EQ(game.ShownCoins(game.Scores()->GetOpponentScoreBox()), 0);
}

TEST(MatchResults, OfferPracticeAfterAHeavyLossAndKeepItsNewTeamLevelForTheHub)
{
    ResultsStage game;
    RulesStage::Do("Debug_AddTeamXP", 4);
    RulesStage::Do("Debug_GrantBats", "maple_bat", 2);
    Results::Show({.score = 1, .opponentScore = 5, .bat = "maple_bat"});
    game.SeeTheEnd();
    const int bats = game.State()->Bats().GetBatCount("maple_bat");
    game.Tap("Practice Your Swing");
    const PreMatchData& match = GameManager::PreMatch();
    EXPECT_EQ(match.matchType, MatchType::PRACTICE);
    EXPECT_EQ(Scenes::Active()->Name(), match.fieldScene);
    game.Tap("Leave");
    EXPECT_EQ(game.State()->Bats().GetBatCount("maple_bat"), bats);
    game.See("Choose a Game");
    game.PressBack();
    game.See("Your team has reached this level!");
}

TEST(MatchResults, AddTheVideosCoinsOnlyWhenItWasWatched)
{
    const std::tuple<const char*, Video, bool> cases[] = {{"More coins", Video::Watched, true},
                                                          {"More coins", Video::ClosedEarly, false},
                                                          {"More coins", Video::None, false},
                                                          {"No thanks", Video::Watched, false}};
    for (const auto& [button, video, pays] : cases) {
        ResultsStage game(Player::Calm, Video::Watched);
        Results::Show();
        const int64_t coins = Balance("Regular");
        game.See("1.5x");
        game.Run(0.5);
        Local<platform::LocalAdNetwork>().video = video;
        game.Tap(button);
        game.SeeTheEnd();

        const int64_t bonus = pays ? game.Granted().bonusRewardOffer->ValueOr("Regular", 0) : 0;
        EXPECT_EQ(Balance("Regular"), coins + bonus);
        EXPECT_EQ(game.ShownCoins(), game.Granted().rewards.currency.ValueOr("Regular", 0) + bonus);
    }
}

TEST(MatchResults, CountTheBatsBonusOnFromTheVideos)
{
    ResultsStage game(Player::Rich, Video::Watched);
    const OpEventInfo event = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::BatTournament);
    game.Wait(OpScheduler::GetEventTimeLeftToStart(event));
    game.State()->ExecuteCommand(CommandApi::Debug_GrantBats{.batId = "maple_bat", .amount = 1});
    Results::Play({.bat = "maple_bat", .eventKey = event.modeKey});
    const int64_t coins = Balance("Regular");
    MatchResultsScreen::Show();
    ASSERT_GT(game.Granted().batTournamentData.value().bonusCoins, 0);
    game.See("+100% to +300% coins");
    game.Tap("More coins");

    int64_t shown = 0;
    EXPECT_TRUE(game.RunUntil([&] {
        EXPECT_GE(game.ShownCoins(), std::exchange(shown, game.ShownCoins()));
        return game.Sees("Tap to continue");
    }));
    EXPECT_EQ(shown, Balance("Regular") - coins);
}

TEST(MatchResults, AddTheCoinsOfACompletedRaceChallengeLast)
{
    ResultsStage game(Player::Rich, Video::Watched);
    Results::JoinRace();
    // Up to the one that completes "Win 10 games".
    for (int win = 0; win < 4; ++win)
        RulesStage::WinMatch();
    const int64_t coins = Balance("Regular");
    Results::Show();
    ASSERT_GT(game.Granted().challengeCoins, 0);
    game.Tap("More coins");
    game.SeeTheEnd();
    EXPECT_EQ(game.ShownCoins(), Balance("Regular") - coins);
}

TEST(MatchResults, KeepTheirRewardsOnceWhereverTheGameStops)
{
    for (const double seconds : {0.0, 0.05, 3.0, 9.0}) {
        SCOPED_TRACE(seconds);
        ResultsStage game;
        Results::SetSlots(game, {});
        const int64_t coins = Balance("Regular");
        const int64_t trophies = Balance("Trophy");
        Results::Show();
        const CurrencyDict granted = game.Granted().rewards.currency;
        game.Run(seconds);

        game.Restart();
        game.Run(2);
        EXPECT_EQ(Balance("Regular"), coins + granted.ValueOr("Regular", 0));
        EXPECT_EQ(Balance("Trophy"), trophies + granted.ValueOr("Trophy", 0));
        EXPECT_EQ(game.State()->Crates().GetOwnedMatchWinCratesCount(), 1);
    }
}

} // namespace

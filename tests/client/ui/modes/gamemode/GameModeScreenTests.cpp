#include "client/match/presentation/hud/MatchGameModeHud.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/rules/core/tuning/GameModesTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/AutocheckRefresher.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/modes/EventUnlockedScreen.h"
#include "client/ui/modes/GameModeEndPopup.h"
#include "client/ui/modes/GameModeHubButton.h"
#include "client/ui/modes/GameModeTuning.h"
#include "client/ui/modes/gamemode/GameModeEndScreen.h"
#include "client/ui/modes/gamemode/GameModeStartScreen.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/Absence.h"
#include "tests/support/Balance.h"
#include "tests/support/GameModes.h"
#include "tests/support/LocalService.h"
#include "tests/support/Sounds.h"

#include <gmock/gmock.h>

#include <set>

namespace {

using namespace GameModes;
using namespace GameServer;
using enum GameModeScreen::GameModeScreenTab;

// The client's copy.
GameModesTuningData::GameModesNode& TuningOf(const char* key)
{
    return const_cast<GameModesTuningData&>(*GameServerManager::Tuning()->gamemodes).GameModes.At(key);
}

struct GameModeFront : testing::Test {
    void Await(std::string_view screen)
    {
        ASSERT_TRUE(game.RunUntil([&] { return TopScreen() == screen; }, 10)) << TopScreen();
    }

    // Past whatever else the days have brought.
    void GoHomeUntil(std::string_view screen)
    {
        HubScreen::Show();
        for (int popups = 0; popups < 20; ++popups) {
            game.Run(1);
            if (TopScreen() == screen || TopScreen() == "HubScreen")
                break;
            game.Run(2);
            const std::string anywhere = "#" + TopScreen();
            anywhere.ends_with("UnlockedScreen") ? game.Tap(anywhere) : game.PressBack();
        }
        ASSERT_EQ(TopScreen(), screen);
    }

    void TapTileOf(const char* key)
    {
        const std::string icon = Tuning::gameModes()->GetGameModeHubIconName(key);
        const Onlooker onlooker;
        for (const Onlooker::SeenControl& control : onlooker.Controls())
            if (control.object->GetComponent<GameModeHubButton>() &&
                control.object->GetComponentInChildren<DynamicImage>()->spriteName() == icon)
                return game.Play(InputScript().Tap(control.tapPlace.value()));
        FAIL() << onlooker.Describe();
    }

    MatchStage game{Player::Rich};
};

struct Mode {
    const char* key;
    const char* title;
};

struct GameModeStory : GameModeFront, testing::WithParamInterface<Mode> {};

TEST_P(GameModeStory, FromTheHubsTileToTheRewardsThoughTheEventEndsDuringTheMatch)
{
    WaitFor(game, GetParam().key);
    const Ref<GameModeData> mode = GameModeScreen::GameMode();
    const std::string id = RunId();
    mode->numPitches = 1;
    mode->maxEarnedPitches = 0;
    GoHomeUntil("HubScreen");
    TapTileOf(GetParam().key);
    game.See(GetParam().title);
    game.Tap("Next");
    game.Tap("Let's Go!");
    game.See("3 free");

    const auto isPlaying = [] { return AutocheckRefresher::Instance()->IsSet(GameStatus::PLAYING_MATCH); };
    EXPECT_FALSE(isPlaying());
    TakeTheField(game);
    EXPECT_TRUE(isPlaying());
    game.Wait(TimeSpan::FromDays(4));
    for (Ref<MatchGameModeHud> hud = game.match->GameModeHud;
         MatchStage::After().FinalScore() < mode->GetThresholdScore(1); hud->DEBUG_AddScore())
        game.Frame();
    const int score = game.PlayToEnd().FinalScore();
    game.See("Reward 1 of 2");
    EXPECT_FALSE(isPlaying());
    TakeCrate(game);
    game.See("Reward 2 of 2");
    TakeCrate(game);
    game.Tap("Continue");
    game.See("This event is over");
    game.Tap("OK");
    Await("ModeSelectScreen");
    EXPECT_EQ(Rules().GetRewardsLeftCount(id), 1);

    const int64_t tokens = Balance("EventToken");
    // The hub keeps its news until the sixth match.
    RulesStage::WinMatch();
    RulesStage::Do("SetHighestUnlockedStadium");
    game.Restart();
    GoHomeUntil("GameModeEndPopup");
    game.See(GetParam().title);
    game.See(ToText(score, "N0"));
    game.Tap("Claim");
    game.Tap("Close");
    EXPECT_EQ(Balance("EventToken"), tokens + 20);
    EXPECT_THAT(QSDKManager::GetGameModeLeaderboardRewardMessages(false).value(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, GameModeStory,
                         testing::Values(Mode{kPennantRace, "Pennant Race"}, Mode{kDerby, "Home Run Blast"}),
                         [](auto& each) { return each.param.key; });

TEST_F(GameModeFront, ABetterBatCouldHaveTripledEachHomeRunOfADerby)
{
    WaitFor(game, kDerby);
    const Ref<GameModeData> mode = GameModeScreen::InitializePreMatchData();
    GameStage::State()->StartGameModeMatch(MatchStage::Before(), RunId(), kDerby);
    // The first is the score before the match.
    MatchStage::After().Reset().hitdata = {{ScoreTypes::SINGLE}, {ScoreTypes::SINGLE, 8}};
    GameModeEndScreen::Show(mode, 8);
    // The refresh that follows makes the match's records anew.
    StayAway(game, TimeSpan::FromMinutes(4));
    game.See("Could add +16");
}

TEST_F(GameModeFront, FreeEntriesGiveWayToCoinsThenTicketsThenTomorrow)
{
    WaitFor(game, kDerby);
    UseEntries(3);
    Open();
    game.See("PLAY 300");

    TuningOf(kDerby).EntryCost = {{"Regular", 1'000'000'000}};
    const int64_t gems = Balance("Premium");
    Open();
    game.Tap("#premiumButton");
    Await("GameModeBatSelectScreen");
    EXPECT_EQ(Balance("Premium"), gems - 10);
    game.PressBack();
    game.See("1 free");

    UseEntries(7);
    Open();
    game.See("Come back tomorrow");
    game.Wait(TimeSpan::FromDays(1));
    Await("ModeSelectScreen");
    Open();
    game.See("3 free");

    game.Wait(TimeSpan::FromDays(2));
    UseEntries(10);
    Open();
    game.See("your last game");
    game.SeeNo("Next game in");
}

TEST_F(GameModeFront, ThePriceGivesWayToTheNextDaysFreeEntriesUnderAPlayerWhoWaits)
{
    WaitFor(game, kDerby);
    UseEntries(3);
    Open();
    game.See("PLAY 300");
    game.Wait(TimeSpan::FromDays(1));
    game.See("3 free");
}

TEST_F(GameModeFront, NoMatchStartsWithoutABatAnEntryOrARunningEvent)
{
    WaitFor(game, kPennantRace);
    Open();
    game.Tap("#GameModeScreen/playButton");
    game.Tap("PLAY BALL!");
    game.See("Tap a bat first!");

    game.Tap("#ownBat");
    UseEntries(10);
    game.Tap("PLAY BALL!");
    game.See("Nothing was charged");
    game.Tap("OK");
    Await("GameModeScreen");

    game.Wait(TimeSpan::FromDays(1));
    Await("ModeSelectScreen");
    Open();
    game.Tap("#GameModeScreen/playButton");
    game.Tap("#ownBat");
    game.Wait(TimeSpan::FromDays(3));
    game.Tap("PLAY BALL!");
    game.See("This event is over");
    game.Tap("OK");
    Await("ModeSelectScreen");
    EXPECT_FALSE(MatchStage::Before().gameModeData);
}

TEST_F(GameModeFront, AMatchStartsAfterAVisitToTheStore)
{
    WaitFor(game, kDerby);
    Open();
    game.Tap("Packs");
    game.Run(1);
    Open();
    TakeTheField(game);
    EXPECT_EQ(MatchStage::Before().startingMatchPhase, MatchPhases::HOMERUN_DERBY_MATCH_SETUP);
    game.See("Pitches left");
}

TEST_F(GameModeFront, TheBoardShowsBracketsWithThePrizesThatTheRulesPayAndEachTeamsDays)
{
    WaitFor(game, kPennantRace);
    RulesStage::Do("Debug_PlayGameMode", RunId(), 900'000);
    game.Wait(TimeSpan::FromDays(1));
    Open(None);
    game.See("Day 2 of 4");
    game.See("Top 5");
    game.See("120");
    game.See("Today: 0");
    game.Tap("#userEntry/userContainer");
    game.See("Rank 1");
    game.See("Prize: 120");
    game.See("Total: 900,000");
    game.PressBack();

    TuningOf(kPennantRace).EnableLeaderboard = false;
    Open(Leaderboard);
    game.See("Score 2,000");
    game.SeeNo("Leaderboard", 1);
}

TEST_F(GameModeFront, TheMascotLeadsToTheBoardOnceAllRewardsAreWon)
{
    WaitFor(game, kPennantRace);
    RulesStage::Do("Debug_PlayGameMode", RunId(), 900'000);
    RulesStage::Do("Debug_ResetCallouts");
    RulesStage::Do("EventTokenFTUE");
    Open(None);
    game.See("You've won every prize");
    game.Play(InputScript().Wait(0.5).Tap({540, 1000}));
    game.See("Keep scoring");
    game.Tap("Leaderboard");
    game.Tap("OK");
    game.See("Top 5");
    game.Run(1);
    EXPECT_EQ(TopScreen(), "GameModeScreen");
    EXPECT_FALSE(game.Sees("You've won every prize"));
}

TEST_F(GameModeFront, WhoHasNoCoinsForAnEntryPlaysForAVideo)
{
    RunOutOfEntries(game);
    Open();
    game.Tap("#videoButton");
    auto& video = Local<platform::LocalAdNetwork>().video;
    const auto usual = std::exchange(video, platform::LocalAdNetwork::Video::None);
    game.Tap("Watch Video");
    game.See("There are no videos right now");
    game.Tap("OK");

    video = usual;
    game.Tap("Watch Video");
    game.See("Free", 60);
    game.Tap("#GameModeStartScreen/playButton");
    game.Tap("#ownBat");
    game.Tap("PLAY BALL!");
    game.Join(1);
    EXPECT_EQ(MatchStage::Before().gameModeData->gameModeTuningKey, kPennantRace);
    EXPECT_EQ(Balance("Regular"), 0);
    EXPECT_FALSE(GameStage::State()->GameModes().HasVideoLeft(MatchStage::Before().gameModeData->gameModeId));
}

TEST_F(GameModeFront, ResultsWaitForTheirTurnAndEachCurrencyForItsPress)
{
    GameModeLeaderboardMessageData first, second, third;
    first.MsgId = "debug";
    first.Payload.Parameters.GameModeKey = kPennantRace;
    first.Payload.Parameters.Rewards.emplace().currency = {{"Premium", 7}, {"Regular", 5'000'000'000}, {"Unknown", 1}};
    second.MsgId = "gone";
    second.Payload.Parameters.GameModeKey = kDerby;
    third.MsgId = "of a mode that an update has dropped";
    third.Payload.Parameters.GameModeKey = "dropped";
    for (const auto& message : {first, second, first, third})
        GameModeEndPopup::Show(message);

    game.See("+7");
    game.Tap("Claim");
    game.See("+5000000000");
    game.Tap("Claim");
    game.Tap("Close");
    game.See("No prize this time");
    game.See("Home Run Blast");
    game.Tap("Close");
    game.See("Event Over");
    game.Tap("Close");
    Await("HubScreen");
}

TEST_F(GameModeFront, EachRunOfAnEventIsAnnouncedOnceAndItsKindIsNewOnlyAtFirst)
{
    for (const char* title : {"Event Unlocked!", "New Event!"}) {
        game.Wait(TimeSpan::FromDays(21));
        const auto next = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::EliminationTournament);
        game.Wait(OpScheduler::GetEventTimeLeftToStart(next));
        ASSERT_TRUE(EventUnlockedScreen::AttemptShowEventUnlockedScreen(GameStage::State(), false));
        game.See(title);
        game.Tap("#EventUnlockedScreen");
        game.PressBack();
        game.See("Ends in");
        game.Run(1);
        ASSERT_EQ(TopScreen(), "EventUnlockedScreen");
        game.Tap("#EventUnlockedScreen");
        game.Frame();
        EXPECT_FALSE(EventUnlockedScreen::AttemptShowEventUnlockedScreen(GameStage::State(), false));
    }
}

TEST_F(GameModeFront, AHuntIsAnnouncedWithItsOwnStingOnceThoughTheScreenIsRefreshed)
{
    const auto hunt = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::BossHunt);
    EventUnlockedScreen::Show(hunt, false);
    EventUnlockedScreen::Show(hunt, false);
    game.Run(3);
    EXPECT_THAT(TakePlayedSounds(), testing::Contains(testing::HasSubstr("ZombieEventUnlocked")).Times(1));
}

TEST_F(GameModeFront, InTenYearsBothModesStillTakeTurnsAndSomethingAlwaysRuns)
{
    game.Wait(TimeSpan::FromDays(3650));
    std::set<std::string> keys;
    // The rotation and the events' schedule come round together after 210 days.
    for (int day = 0; day < 210; ++day) {
        game.Wait(TimeSpan::FromDays(1));
        keys.insert(Rules().GetActiveGameMode().Key);
        EXPECT_TRUE(Rules().IsModeActive() || OpScheduler().GetActiveEventMode(OpsTuningType::Invalid).IsValid());
    }
    EXPECT_THAT(keys, testing::IsSupersetOf({kPennantRace, kDerby}));
}

} // namespace

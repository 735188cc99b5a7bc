#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/rules/core/tuning/EnergyTuningData.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/startup/LoadingTips.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/hub/worlds/ModeUnlockedScreen.h"
#include "client/ui/hub/worlds/SpecialGameButtons.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "client/ui/hub/worlds/WorldUnlockProgressionScreen.h"
#include "client/ui/hub/worlds/WorldUnlockedScreen.h"
#include "client/ui/modes/EventUnlockedScreen.h"
#include "client/ui/store/RefillEnergyPopup.h"
#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/controls/PageSnap.h"
#include "engine/core/Scene.h"
#include "engine/device/Folders.h"
#include "tests/support/GameStage.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/RulesStage.h"

#include <gtest/gtest.h>

using namespace GameServer;

namespace {

class Worlds : public testing::Test {
protected:
    template<class Screen>
    static bool IsOnTop()
    {
        return static_cast<bool>(MenuManager::GetTopMenu().As<Screen>());
    }

    template<class Screen>
    bool Reaches()
    {
        return game.RunUntil(IsOnTop<Screen>, 10);
    }

    int PageAtRest()
    {
        game.Run(1);
        return MenuManager::GetTopMenu()->Owner()->GetComponentInChildren<PageSnap>()->Page();
    }

    static const PreMatchData& Match() { return GameManager::PreMatch(); }

    static void Win(int matches)
    {
        for (int match = 0; match < matches; ++match)
            RulesStage::WinMatch();
        GameServerManager::LoadGameState(false, false);
    }

    // In the first world, and with its win track emptied.
    static void WinTheSecondWorld()
    {
        while (GameStage::State()->Trophies().GetCurrentWorldIndex() < 2)
            Win(1);
        RulesStage::Do("ResetWinTracks");
    }

    static void LeaveEnergy(int64_t energy)
    {
        const int64_t held = GameStage::State()->Currency().GetBalance("Energy");
        RulesStage::Do("Debug_GrantCurrency", "Energy", std::to_string(energy - held));
        GameServerManager::LoadGameState(false, false);
    }

    GameStage game{Player::Calm};
};

TEST_F(Worlds, TheRoadLeadsFromTheModesThroughAStadiumToTheLineupAndBack)
{
    GameManager::PreMatch().worldId = 3;
    ModeSelectScreen::Show();
    EXPECT_EQ(Match().worldId, -1);
    game.Tap("One on One");
    game.See("Willow Park");
    game.See("+12");
    game.Tap("#playButton");
    ASSERT_TRUE(Reaches<MatchSetupScreen>());
    EXPECT_EQ(Match().worldId, 1);

    game.PressBack();
    ASSERT_TRUE(Reaches<WorldSelectScreen>());
    game.PressBack();
    ASSERT_TRUE(Reaches<ModeSelectScreen>());
    game.Tap("#backButton");
    EXPECT_TRUE(Reaches<HubScreen>());
}

TEST_F(Worlds, TheModesOpenAtTheLastOnePressedUnlessVersusIsAskedFor)
{
    ModeSelectScreen::Show();
    EXPECT_EQ(PageAtRest(), 1);
    ModeSelectScreen::Instance()->ModeSelectButtonPressed(2);
    game.PressBack();
    ModeSelectScreen::Show();
    EXPECT_EQ(PageAtRest(), 2);
    ModeSelectScreen::Show(true);
    EXPECT_EQ(PageAtRest(), 1);
}

TEST_F(Worlds, AModeExplainsTeamXpOnlyWhileItWaitsForATeamLevel)
{
    const auto showLockedMode = [&] {
        ModeSelectScreen::Show();
        ModeSelectScreen::Instance()->ModeSelectButtonPressed(2);
        ModeSelectScreen::Show();
        game.Run(1);
    };
    showLockedMode();
    game.See("Play 5 more games to join in!");
    EXPECT_FALSE(game.CanTap("#lockInfoButton"));

    constexpr auto kFile = "tuning/gamemodes.json";
    game.WriteContent(kFile, Replace(Files::ReadText(Folders::Packaged() / kFile), "GAME_MODE_LOCKED_TEXT",
                                     "BOSS_HUNT_TEAMLEVEL_REQUIREMENT_TEXT"));
    game.Restart();
    showLockedMode();
    game.Tap("#lockInfoButton");
    EXPECT_TRUE(Reaches<LoadingTipPopupScreen>());
}

TEST_F(Worlds, AnEventThatHasJustBegunIsAnnouncedOverTheModes)
{
    Win(24);
    game.Wait(TimeSpan::FromDays(31));
    ModeSelectScreen::Show();
    ASSERT_TRUE(Reaches<EventUnlockedScreen>());
    game.Run(5);
    game.Tap("#EventUnlockedScreen");
    EXPECT_TRUE(Reaches<ModeSelectScreen>());
}

TEST_F(Worlds, PracticeIsPlayedOnThePracticeLot)
{
    ModeSelectScreen::Show();
    game.Tap("Practice");
    EXPECT_EQ(Match().matchType, MatchType::PRACTICE);
    EXPECT_EQ(Match().players[1].name, "Trainer");
    EXPECT_TRUE(game.RunUntil([] { return Scenes::Active()->Name() == "PracticeLot"; }, 5));
}

TEST_F(Worlds, ItOpensAtTheHighestWorldThatThePlayerCanPayFor)
{
    WinTheSecondWorld();
    for (const auto& [energy, page] : {std::pair{3, 1}, {2, 0}, {0, 0}}) {
        LeaveEnergy(energy);
        WorldSelectScreen::Show();
        EXPECT_EQ(PageAtRest(), page) << energy;
    }
    EXPECT_EQ(GameStage::State()->Trophies().GetHighestStadiumUnlocked(), 1);

    game.Tap("#playButton");
    EXPECT_TRUE(Reaches<RefillEnergyPopup>());
    game.Run(2);
    EXPECT_FALSE(IsOnTop<MatchSetupScreen>());
}

TEST_F(Worlds, AFeeInCoinsOpensTheLineupAtOnceOrNotAtAll)
{
    std::const_pointer_cast<TuningData>(GameServerManager::Tuning())->energy->Enabled = false;
    WorldSelectScreen::Show();
    game.Tap("#playButton");
    EXPECT_TRUE(IsOnTop<MatchSetupScreen>());

    game.PressBack();
    const int64_t coins = GameStage::State()->Currency().GetBalance("Regular");
    RulesStage::Do("Debug_GrantCurrency", "Regular", std::to_string(-coins));
    game.Tap("#playButton");
    game.Run(2);
    EXPECT_FALSE(IsOnTop<MatchSetupScreen>() || IsOnTop<RefillEnergyPopup>());
}

TEST_F(Worlds, BackClosesTheStadiumRewardBeforeTheScreen)
{
    WorldSelectScreen::Show();
    WorldSelectScreen::Instance()->ShowWorldRewardPopup(1);
    game.See("Great!");
    game.PressBack();
    game.SeeNo("Great!");
    EXPECT_TRUE(IsOnTop<WorldSelectScreen>());
}

TEST_F(Worlds, AnUnknownWorldShowsTheFirstAndALockedOneCannotBePlayed)
{
    WorldSelectScreen::Show("atlantis");
    EXPECT_EQ(PageAtRest(), 0);

    // The second page turns in the middle of the first one's fade.
    WorldSelectScreen::Instance()->OnClickNextWorldButton();
    game.Run(0.35);
    WorldSelectScreen::Instance()->OnClickNextWorldButton();
    EXPECT_EQ(PageAtRest(), 2);
    EXPECT_EQ(WorldSelectScreen::Instance()->Owner()->GetComponentInChildren<DynamicImage>()->spriteName(),
              "background_summit_dome");
    game.See("more to unlock");
    EXPECT_FALSE(game.CanTap("#playButton"));
}

TEST_F(Worlds, LeavingWhileTheFeeFliesOpensNoLineupAndBlocksNoLaterPress)
{
    WorldSelectScreen::Show();
    game.Tap("#playButton");
    game.PressBack();
    game.Run(2);
    EXPECT_FALSE(IsOnTop<MatchSetupScreen>());

    WorldSelectScreen::Show();
    game.Tap("#playButton");
    EXPECT_TRUE(Reaches<MatchSetupScreen>());
}

TEST_F(Worlds, AFullWinTrackIsCollected)
{
    Win(5);
    ASSERT_TRUE(GameStage::State()->Crates().CanClaimWinTrackCrate(1));
    WorldSelectScreen::Show(3);
    game.Tap("Collect");
    EXPECT_TRUE(Reaches<OpenCrateScreen>());
    EXPECT_FALSE(GameStage::State()->Crates().CanClaimWinTrackCrate(1));
}

TEST_F(Worlds, AWinTrackThatBeginsAnewUnderItsCrateLeadsToTheHubWhereTheCrateWaits)
{
    Win(5);
    WorldSelectScreen::Show();
    game.See("Collect");
    game.Wait(TimeSpan::FromDays(1));
    game.Run(2);
    game.Tap("Collect");
    // The hub has other news first.
    game.See("New Way to Play!");
    game.Run(5);
    game.Tap("Tap to continue");
    EXPECT_TRUE(Reaches<OpenCrateScreen>());
}

TEST_F(Worlds, AWinTrackCrateThatGetsNoAnswerIsNotRevealed)
{
    Win(5);
    WorldSelectScreen::Show();
    game.See("Collect");
    Plugin::CallQSDKFunction("DebugCommandError", "Client");
    game.Tap("Collect");
    game.See("Connection Lost");
    EXPECT_FALSE(OpenCrateScreen::Instance());
    EXPECT_FALSE(game.TakeErrors().empty());
}

TEST_F(Worlds, TrophiesAreCountedAndThenWaitForATap)
{
    WorldUnlockProgressionScreen::Show(-1, false, 20, 32);
    game.See("Harbor Field");
    game.PressBack();
    EXPECT_TRUE(IsOnTop<WorldUnlockProgressionScreen>());
    game.See("68 more");
    game.Tap("Tap to continue");
    EXPECT_TRUE(Reaches<HubScreen>());
}

TEST_F(Worlds, AReachedWorldIsCelebratedInPlaceOfTheMode)
{
    WinTheSecondWorld();
    WorldUnlockProgressionScreen::Show(2, true, 96, 108);
    game.See("You have unlocked this stadium!");
    game.See("New Stadium!");
    WorldUnlockedScreen::Instance()->OnTapped();
    EXPECT_TRUE(IsOnTop<WorldUnlockedScreen>());
    game.Run(4);
    game.Tap("Tap to continue");
    EXPECT_FALSE(IsOnTop<WorldUnlockedScreen>());
    EXPECT_FALSE(IsOnTop<WorldUnlockProgressionScreen>());
}

TEST_F(Worlds, AReachedWorldIsCelebratedOnceAlsoWhenTheGameWasClosedBefore)
{
    const int64_t trophies = GameStage::State()->Trophies().GetTrophyCount();
    RulesStage::Do("Debug_GrantCurrency", "Trophy", std::to_string(99 - trophies));
    Results::Show();
    game.Restart();
    // After the new level of the team.
    ASSERT_TRUE(Reaches<TeamLevelScreen>());
    game.PressBack();
    game.See("New Stadium!");
    game.Restart();
    game.Run(3);
    EXPECT_TRUE(IsOnTop<HubScreen>());
}

TEST_F(Worlds, WithoutAGainTheModeIsAnnouncedAtOnceAndOnlyOnce)
{
    Win(5);
    WorldUnlockProgressionScreen::Show(-1, true, 20, 16);
    ASSERT_TRUE(IsOnTop<ModeUnlockedScreen>());
    int closings = 0;
    ModeUnlockedScreen::SetOnCloseCallback([&] { ++closings; });
    ModeUnlockedScreen::Instance()->OnTapped();
    game.PressBack();
    EXPECT_EQ(closings, 0);

    game.Run(3);
    game.Tap("Tap to continue");
    EXPECT_EQ(closings, 1);
    EXPECT_FALSE(ModeUnlockedScreen::AttemptShowGameModeUnlockedScreen(GameStage::State()));
    WorldUnlockProgressionScreen::Show(-1, true, 20, 16);
    EXPECT_FALSE(IsOnTop<ModeUnlockedScreen>());
}

} // namespace

TEST(TestBossHunt, LeadsOntoTheFieldOnlyInADevelopmentBuild)
{
    for (const bool isDevelopment : {false, true}) {
        GameStage game(Player::Rich, isDevelopment ? "Development" : "Local");
        ModeSelectScreen::Show();
        Scenes::FindComponent<SpecialGameEventButtonWidget>(Inactive::Include)->DEBUG_LoadBossHunt();
        game.Run(3);
        const Ref<MatchManager> match = Scenes::FindComponent<MatchManager>();
        EXPECT_EQ(match && match->CurrentMatchPhase == MatchPhases::BOSS_HUNT_MATCH_LOOP, isDevelopment);
    }
}

#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "client/ui/modes/race/BigSwingRacePopupScreen.h"
#include "client/ui/modes/race/BigSwingRaceWidget.h"
#include "client/ui/modes/race/MetagameBatSelectScreen.h"
#include "client/ui/modes/race/TierChallenge.h"
#include "client/ui/modes/race/TrackWidget.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"
#include "tests/support/MatchStage.h"
#include "tests/support/Race.h"

#include <gmock/gmock.h>

using namespace GameServer;
using namespace RaceSteps;
using testing::ElementsAre;

namespace {

using Board = MetagameLeaderboardStateData;

class BigSwingRace : public testing::Test {
protected:
    BigSwingRace() { Results::JoinRace(); }

    static Ref<BigSwingRaceWidget> Widget()
    {
        return HubScreen::Instance()->Owner()->GetComponentInChildren<BigSwingRaceWidget>(Inactive::Include);
    }

    static int64_t Coins() { return GameStage::State()->Currency().GetBalance("Regular"); }

    // A rich player has earned one, which lies over the parks.
    void CollectWinTrackCrate()
    {
        const auto reveal = [] { return MenuManager::PeekMenuStack().As<OpenCrateScreen>(); };
        game.Tap("Collect");
        ASSERT_TRUE(game.RunUntil([&] { return static_cast<bool>(reveal()); }));
        ASSERT_TRUE(game.RunUntil([&] { return OpenCrateScreen::Instance()->OnClaimClick(), !reveal(); }));
        if (!MenuManager::PeekMenuStack().As<WorldSelectScreen>())
            game.PressBack();
        game.Run(2);
    }

    void EndRace() { game.Wait(Race().GetActiveTimeRemaining() + TimeSpan::FromMinutes(1)); }

    MatchStage game{Player::Rich};
};

TEST_F(BigSwingRace, FromTheHubThroughAMatchToItsPrize)
{
    Win(game, 0);
    game.Tap("#widgetContainer");
    game.Tap("#infoButton");
    game.See("50% of the pot");
    game.Tap("Next");
    game.See("Win: +8 fame");
    game.Tap("Close");
    game.See("YOU");
    const double fame = Race().GetScore("big_swing_race");

    game.Tap("Challenges");
    game.See("Win 2 games");
    game.Tap("Go");
    CollectWinTrackCrate();
    game.Tap("#playButton");
    game.See("Line-up");
    game.Run(1);
    game.Tap("#playButton");
    game.Tap("PLAY BALL!");
    game.See("Race bats earn extra fame!");
    game.Tap("Maple Bat");
    game.Tap("#startButton");
    game.batter.timingError = 0.03f;
    game.Join();
    game.PlayToEnd();
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("Win: +2 fame") || game.Sees("Loss: +1 fame"); }));
    EXPECT_GT(Race().GetScore("big_swing_race"), fame);

    EndRace();
    game.Restart();
    const int64_t coins = Coins();
    game.Tap("Claim");
    game.Tap("Close");
    EXPECT_GE(Coins(), coins + 200);
}

TEST_F(BigSwingRace, AMatchThatOutlastsTheRaceCountsAndThePrizeIsPaidOnce)
{
    Win(game, 1);
    const double fame = Race().GetScore("big_swing_race");
    game.batter.timingError = 0.03f;
    game.Start({.innings = 1});
    GameStage::State()->StartMatch("", "BOT", OpsTuningType::Invalid, 1, "default_bat", "default_bat", "", false);
    game.AwaitRelease();
    EndRace();
    game.Force(ScoreTypes::HOME_RUN);
    game.PlayToEnd();
    game.Tap("No Thanks");
    game.See("Tap to continue", 40);
    EXPECT_FALSE(MatchResultsScreen::Instance()->Owner()->GetComponentInChildren<BigSwingRaceWidget>());
    EXPECT_GT(Race().GetScore("big_swing_race"), fame);

    game.Restart();
    game.See("You finished");
    const int64_t before = Coins();
    game.Tap("Claim");
    game.Tap("Close");
    EXPECT_GE(Coins(), before + 200);
    game.Restart();
    game.Run(3);
    EXPECT_FALSE(game.Sees("You finished"));
}

TEST_F(BigSwingRace, ANewStandingDoesNotStopTheWidgetOnItsWayIntoTheResults)
{
    Win(game, 1);
    Results::Show();
    const auto widget = MatchResultsScreen::Instance()->Owner()->GetComponentInChildren<BigSwingRaceWidget>();
    const auto height = [&] { return widget->GetRectTransform()->AnchoredPosition().y; };
    const float offScreen = height();
    ASSERT_TRUE(game.RunUntil([&] { return height() < offScreen; }, 20));
    BigSwingRaceWidget::AttemptInit();
    game.Run(0.5);
    EXPECT_LT(height(), 0);
}

TEST_F(BigSwingRace, TheWidgetCountsDownToTheStartAndShowsOnceThePlayerHasScored)
{
    const TimeSpan untilStart = WaitForPreview(game);
    BigSwingRaceWidget::AttemptInit();
    game.See("Big Swing Race in");
    game.Wait(untilStart + TimeSpan::FromMinutes(1));
    game.SeeNo("Big Swing Race in");
    Win(game, 1);
    game.See("YOU");
}

TEST_F(BigSwingRace, TheFirstVisitOpensTheRulesAndTheEndClosesEverything)
{
    Win(game, 1);
    RulesStage::Do("Debug_ResetCallouts");
    game.Tap("#widgetContainer");
    game.See("How to Race");
    EXPECT_FALSE(CalloutManager::BigSwingRaceFTUE());
    RulesStage::Do("SkipAllFTUE");
    EndRace();
    game.SeeNo("How to Race");
    game.SeeNo("Prize pot");
    EXPECT_TRUE(game.RunUntil([] { return !Widget()->Owner()->IsActiveSelf(); }, 3));
}

TEST_F(BigSwingRace, APlayerOnATiersBoundaryStandsOnItsOwnTrack)
{
    Win(game, 1);
    const std::tuple<int, const char*, size_t> cases[] = {
        {1, "league_diamond", 1}, {2, "league_gold", 9},    {10, "league_gold", 9},
        {11, "league_silver", 8}, {50, "league_bronze", 9}, {100, "league_sandlot", 11},
    };
    for (const auto& [rank, badge, teams] : cases) {
        Board::Instance->Current->MyTeam->rank = rank;
        Widget()->Init(false, false);
        const Ref<SceneObject> track = Widget()->Owner()->FindChild("widgetContainer/track");
        EXPECT_EQ(track->FindChild("tierBadgeImage")->GetComponent<DynamicImage>()->spriteName(), badge) << rank;
        EXPECT_EQ(track->GetComponentsInChildren<TrackPlayerIcon>().size(), teams) << rank;
        EXPECT_TRUE(track->FindChild("iconsContainer")->Children().back()->FindChild("youText")->IsActiveSelf());
    }
}

TEST(RaceTiers, AShortLeagueLeavesTheLowerTiersEmpty)
{
    const std::vector<MetagameLeaderboardEntry> league(12);
    const RaceTiers::Threshold thresholds[] = {{0.01f}, {0.1f}, {0.25f}, {0.5f}};
    std::vector<size_t> sizes;
    for (const RaceTiers::Teams tier : RaceTiers::Divide(league, thresholds))
        sizes.push_back(tier.size());
    EXPECT_THAT(sizes, ElementsAre(1, 9, 2, 0));
}

TEST_F(BigSwingRace, EveryVisitToTheBatsNeedsAChoiceWhileTheRaceRuns)
{
    int plays = 0;
    for (int visit = 0; visit < 2; ++visit) {
        MetagameBatSelectScreen::Show([&] { ++plays; });
        game.Tap("#startButton");
        game.See("Tap a bat first!");
        game.Tap("Maple Bat");
        game.Tap("#startButton");
        EXPECT_EQ(plays, visit + 1);
        game.See("No bonus");
        game.Tap("Comet Bat");
        game.PressBack();
        EXPECT_EQ(GameStage::State()->Bats().GetActiveBat(), "comet_bat") << "it stays in hand";
    }

    EndRace();
    MetagameBatSelectScreen::Show([&] { ++plays; });
    EXPECT_EQ(plays, 3);
}

} // namespace

#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/modes/pegball/PegballScreen.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"
#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/physics/Body.h"
#include "engine/physics/StrayBallRescue.h"
#include "engine/text/Text.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/Absence.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/GameStage.h"
#include "tests/support/LocalService.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>

#include <map>

using namespace GameServer;
using testing::AllOf, testing::PrintToString;

namespace {

class Pegball : public testing::Test {
protected:
    static int Calls(std::string_view command)
    {
        return static_cast<int>(
            std::ranges::count_if(backend.calls, [&](const std::string& call) { return call.starts_with(command); }));
    }

    static int Hits() { return Calls("Command_Hit_Pegball_Peg"); }
    static int Payments() { return Calls("Command_End_Pegball"); }
    static int Cancels() { return Calls("Command_Cancel_Pegball"); }
    static bool IsOpen() { return static_cast<bool>(MenuManager::PeekMenuStack().As<PegballScreen>()); }
    static Ref<FlatBody> Ball() { return Scenes::FindComponent<FlatBody>(); }
    static Ref<SceneObject> Part(std::string_view path) { return PegballScreen::Instance()->Owner()->FindChild(path); }
    static Ref<SceneObject> Strip() { return Part("field/targetMask/targetContainer"); }

    static void SpendGame()
    {
        const Param board = RulesStage::Do("Start_Pegball");
        RulesStage::Do("End_Pegball", board.GetJSONNode()["UID"].GetString(), 0);
    }

    void OpenFreeGame()
    {
        PegballScreen::Show(true);
        game.See("SWING!");
    }

    // Answers the seconds of flight.
    double AwaitTarget()
    {
        int frames = 0;
        EXPECT_TRUE(game.RunUntil([&] { return ++frames, Ball()->Velocity() == Vector3(); }, 12));
        return frames / 60.0;
    }

    // The prize that is being presented: what it was dealt as, and the amount that it shows.
    std::pair<std::string, int> AwaitPrize()
    {
        const Ref<SceneObject> stand = Part("field/prizeStand");
        EXPECT_TRUE(game.RunUntil([&] { return stand->ChildCount() > 0; }, 2));
        return {stand->Child(0)->Name(), std::stoi(stand->GetComponentInChildren<Text>()->GetText())};
    }

    GameStage game{Player::Calm};
};

TEST_F(Pegball, TheDailyGamePaysThePrizeThatItShowsAndComesBackTomorrow)
{
    const auto owned = [](const std::string& item) -> int64_t {
        const auto state = GameStage::State();
        return item.ends_with("_bat") ? state->Bats().GetBatCount(item) : state->Currency().GetBalance(item);
    };
    std::map<std::string, int64_t> before;
    for (const auto& prize : GameStage::State()->MinigamesTuning().Pegball->Rewards)
        before[prize.item] = owned(prize.item);
    EXPECT_FALSE(Scenes::FindObject("pegballVideo"));
    game.Tap("#pegballButton");
    game.Tap("SWING!");
    AwaitTarget();
    const auto [prize, amount] = AwaitPrize();
    const std::string item = prize.substr(prize.find('_') + 1, prize.rfind('_') - prize.find('_') - 1);

    game.See("Bonus Game");
    EXPECT_EQ(owned(item), before.at(item) + amount) << prize;
    EXPECT_EQ(Payments(), 1);
    EXPECT_EQ(Cancels(), 0);
    EXPECT_FALSE(GameStage::State()->IsFreePegballGameAvailable());
    game.Tap("Cancel");
    EXPECT_TRUE(Scenes::FindObject("pegballVideo")) << "the button doesn't say what the next game costs";

    game.Wait(TimeSpan::FromDays(1));
    HubScreen::Instance()->StartPegball(true);
    game.See("SWING!");
    EXPECT_EQ(Strip()->ChildCount(), 7) << "six targets and the duplicate, and none of the last game";
}

TEST_F(Pegball, ClosingCancelsAGameAtAnyTimeButAnEnteredTargetStillPays)
{
    PegballScreen::Show(true);
    game.Run(0.6);
    PegballScreen::Close();
    EXPECT_EQ(Cancels(), 1) << "during the entrance";

    OpenFreeGame();
    game.Tap("#closeButton");
    EXPECT_EQ(Cancels(), 2) << "while aiming";

    OpenFreeGame();
    game.Tap("SWING!");
    AwaitTarget();
    PegballScreen::Close();
    game.Run(3);
    EXPECT_EQ(Cancels(), 2);
    EXPECT_EQ(Payments(), 1);
}

TEST_F(Pegball, LeavingBeforeTheFirstPegGivesTheHubBackAndKeepsTheGameWithItsPrizes)
{
    const auto prizes = [] {
        std::vector<std::string> names;
        for (int target = 0; target < 6; ++target)
            names.push_back(Strip()->Child(target)->Name());
        return names;
    };
    game.Tap("#pegballButton");
    game.Tap("SWING!");
    const std::vector<std::string> dealt = prizes();
    Application::Leave();
    Application::Return();
    game.Run(5);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Cancels(), 1);
    EXPECT_EQ(Payments(), 0);
    EXPECT_TRUE(HeaderPanelWidget::Instance()->Owner()->GetComponentInChildren<Button>()->IsEnabled());
    game.Tap("#pegballButton");
    game.See("SWING!");
    EXPECT_EQ(prizes(), dealt);
}

TEST_F(Pegball, ABallInFlightCannotBeCalledBackAndPaysAtTheHubIfThePlayerLeavesAfterAHit)
{
    game.Tap("#pegballButton");
    game.Tap("SWING!");
    ASSERT_TRUE(game.RunUntil([] { return Hits() > 0; }, 5));
    game.PressBack();
    EXPECT_TRUE(IsOpen());
    Application::Leave();
    Application::Return();
    EXPECT_FALSE(IsOpen());
    EXPECT_TRUE(GameStage::State()->PendingRewards().HasPendingRewards(PendingReward::Type::Support));
}

TEST_F(Pegball, APrizeThatIsBeingPresentedIsPaidAlreadyAndWaitsForAPlayerWhoLeaves)
{
    OpenFreeGame();
    game.Tap("SWING!");
    AwaitTarget();
    EXPECT_EQ(Payments(), 1);
    game.PressBack();
    StayAway(game, TimeSpan::FromHours(4));
    ASSERT_TRUE(IsOpen());
    AwaitPrize();
    ASSERT_TRUE(game.RunUntil([] { return !IsOpen(); }, 10));
    EXPECT_EQ(Payments(), 1);
}

TEST_F(Pegball, OnlyAWatchedVideoGivesABonusGameAndTheOfferOutlastsTheOthers)
{
    using Video = platform::LocalAdNetwork::Video;
    const auto acceptOffer = [&](Video video) {
        Local<platform::LocalAdNetwork>().video = video;
        game.Tap("#pegballButton");
        game.See("Bonus Game");
        game.Tap("OK");
    };
    SpendGame();

    acceptOffer(Video::ClosedEarly);
    game.Run(3);
    acceptOffer(Video::None);
    game.See("There are no videos right now");
    game.Tap("OK");
    EXPECT_EQ(Calls("Command_Add_VideoReward"), 0);

    for (int bonusGame = 1; bonusGame <= 2; ++bonusGame) {
        acceptOffer(Video::Watched);
        game.See("SWING!");
        EXPECT_EQ(Calls("Command_Add_VideoReward"), bonusGame);
        SpendGame();
        game.PressBack();
    }
    game.Tap("#pegballButton");
    game.See("No Games Left");
}

TEST_F(Pegball, TheBonusGameIsStillOfferedWhenThePageHasTurnedUnderTheQuestion)
{
    SpendGame();
    RosterScreen::Show();
    HubScreen::Instance()->StartPegball(true);
    Local<platform::LocalAdNetwork>().video = platform::LocalAdNetwork::Video::Watched;
    game.Tap("OK");
    game.See("SWING!");
}

TEST_F(Pegball, WithoutAGameFromTheRulesItClosesAndSaysSo)
{
    SpendGame();
    const auto before = Payments();
    PegballScreen::Show(false);
    game.See("No Games Left");
    game.Tap("OK");
    game.Tap("Roster");
    EXPECT_EQ(Payments() + Cancels(), before);
}

TEST_F(Pegball, TheDuplicateWinsThePrizeOfTheTargetThatIsLeavingOnTheRight)
{
    OpenFreeGame();
    game.Run(0.3);
    const Ref<RectTransform> duplicate = Strip()->Child(6)->GetRectTransform();
    Ball()->SetPosition(duplicate->PointToWorld(WithZ(duplicate->GetRect().Center())));
    ASSERT_TRUE(game.RunUntil([] { return !IsOpen(); }, 10));
    EXPECT_THAT(backend.calls,
                testing::Contains(AllOf(testing::StartsWith("Command_End_Pegball"), testing::EndsWith(", 5)"))));
}

// The arrow turns on while the finger rests on the button.
TEST_F(Pegball, TheBallFliesAsSoonAsTheFingerIsDown)
{
    OpenFreeGame();
    Input::Feed({PointerChange::Kind::Down, 0, Onlooker().FindControl("SWING!").value()});
    game.Frame();
    EXPECT_FALSE(game.Sees("SWING!"));
    EXPECT_GT(Ball()->Velocity().y, 0);
}

TEST_F(Pegball, ABallThatNeverClimbsStillEndsInATarget)
{
    OpenFreeGame();
    game.Tap("SWING!");
    Ball()->SetVelocity({600, 0, 0});
    ASSERT_TRUE(game.RunUntil([] { return !IsOpen(); }, 20));
    EXPECT_EQ(Payments(), 1);
}

TEST_F(Pegball, SoakEveryLaunchReachesATargetByItself)
{
    const long long launches = SoakCount(2);
    std::map<std::string, std::pair<int, int>> prizes;
    std::map<int, int> pegs;
    double longestFlight = 0;
    for (int launch = 0; launch < launches; ++launch) {
        backend.calls.clear();
        OpenFreeGame();
        game.Run(launch * 37 % 120 / 60.0);
        PegballScreen::Instance()->HitBall();
        longestFlight = std::max(longestFlight, AwaitTarget());
        const auto [prize, amount] = AwaitPrize();
        PegballScreen::Close();
        ASSERT_EQ(Payments(), 1) << "launch " << launch;
        ++pegs[Hits()];
        ++prizes[prize].first;
        prizes[prize].second += amount;
    }
    EXPECT_LT(longestFlight, StrayBallRescue().longestFlight);
    std::cout << "Longest flight " << longestFlight << " s. Launches by pegs hit: " << PrintToString(pegs)
              << ". Times won and total paid: " << PrintToString(prizes) << "\n";
}

} // namespace

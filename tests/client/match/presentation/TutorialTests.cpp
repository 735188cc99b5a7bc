#include "client/common/events/BootEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/match/presentation/tutorial/TutorialVideoPlayer.h"
#include "client/services/Analytics.h"
#include "client/session/Tuning.h"
#include "engine/core/Scene.h"
#include "engine/device/InputScript.h"
#include "engine/render/Renderer.h"
#include "tests/support/MatchStage.h"
#include "tests/support/Pupil.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

using namespace testing;
using Timing = Pupil::Timing;

namespace {

struct TutorialTest : Test {
    TutorialTest() { pupil.Arrive(); }

    MatchStage game{Player::New};
    Pupil pupil{game};
};

} // namespace

TEST_F(TutorialTest, FourLessonsTakeAboutAMinuteAndCountAsTheFirstMatch)
{
    pupil.Graduate();
    EXPECT_EQ(Tutorial::GetMatchCount(), 1);
    EXPECT_LT(Clock::RealTime(), 75);
}

TEST_F(TutorialTest, EachLimitEndsAtItsOwnCount)
{
    TutorialTuning& tuning = *Tuning::tutorial();
    tuning.numberOfBotMatches = 6;
    const std::pair<std::function<bool()>, std::string> table[] = {
        {Tutorial::IsInOtisMatch, ".x........."},
        {Tutorial::AreFeesSkipped, "xx........."},
        {Tutorial::HasTutorialMatchLeft, "xxx........"},
        {Tutorial::IsActive, "xxx........"},
        {Tutorial::IsSkippingPopups, "xxxxxx....."},
        {Tutorial::IsForcedBotMatch, "xxxxxxxxx.."},
        {[&] { return tuning.ShowInterstitialAds(); }, "...xxxxxxxx"},
    };
    for (int count = 0; count <= 10; ++count, RulesStage::WinMatch())
        for (const auto& [holds, counts] : table)
            EXPECT_EQ(holds(), counts[count] == 'x') << counts << " at " << count;
}

TEST_F(TutorialTest, TheVideoTakesNoTapBeforeItsFirstEnd)
{
    game.Play(InputScript().Tap({540, 900}));
    game.Run(20);
    EXPECT_TRUE(game.Sees("How to Play"));
    pupil.WatchVideo();
    EXPECT_FALSE(game.Sees("How to Play"));
}

TEST_F(TutorialTest, AVideoThatCannotPlayIsFinishedOnceAtItsLimit)
{
    int finishes = 0;
    GameEvents::TutorialVideoEvent video;
    video.OnVideoFinished = [&] { ++finishes; };
    Scenes::FindComponent<TutorialVideoPlayer>()->clipName = "Lost";
    Analytics::debugFtueReset();
    EventManager::Raise(video);
    EXPECT_THAT(game.TakeErrors(), ElementsAre(StartsWith("Received tutorial video error: ")));
    game.Run(14.5);
    EXPECT_EQ(finishes, 0);
    game.Run(5);
    EXPECT_EQ(finishes, 1);
}

TEST_F(TutorialTest, MissesAndOutsBringTheirGuidesAndTheLessonWaits)
{
    pupil.WatchVideo();
    pupil.PractiseSwings();
    pupil.Continue();
    game.See("Too late!");
    game.See("Swing when the ball is here!");
    EXPECT_FALSE(game.Sees("Too late!"));
    pupil.PractiseHits();

    pupil.HitWall(Timing::Late);
    EXPECT_FALSE(game.Sees("Tap to continue"));
    pupil.Swing(Timing::Late);
    game.See("Tap to continue");
    EXPECT_TRUE(game.Sees("Swing early"));
    for (const auto& door : Scenes::FindComponent<MatchManager>()->Field->fieldDoors)
        EXPECT_EQ(door->doorRenderer->SharedMaterial()->GetFloat(Material::kSheen) > 0, !door->IsOutDoor());
    pupil.HitWall(Timing::Early);
    game.See("Swing late");
    pupil.Continue();
    game.See("Too late!");
    game.See("Tap to continue");
    EXPECT_TRUE(Scenes::FindObject("panelSpot")) << "the circle lies beside the lesson's box";
}

TEST_F(TutorialTest, AHomeRunIsNamedAndItsBatterCountsBeforeTheNextLesson)
{
    pupil.WatchVideo();
    pupil.PractiseSwings();
    pupil.PractiseHits();
    pupil.HitWall(Timing::Early);
    game.See("Grand Slam!");
    game.See("4-0");
    EXPECT_FALSE(game.Sees("Swing late"));
}

TEST_F(TutorialTest, TheBallGuideIsExplainedOnceTheBannerHasMadeRoom)
{
    pupil.Graduate();
    game.See("You bat first!");
    pupil.Continue();
    game.See("Pitching");
    EXPECT_FALSE(game.Sees("blue mark!"));
    game.See("blue mark!");
}

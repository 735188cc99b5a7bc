#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/presentation/hud/MatchGameModeHud.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/core/tuning/GameModesTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/session/Tuning.h"
#include "client/startup/BootFlow.h"
#include "engine/core/RectTransform.h"
#include "engine/device/InputScript.h"
#include "engine/text/Text.h"
#include "tests/support/FullDisk.h"
#include "tests/support/GameModes.h"
#include "tests/support/Soak.h"
#include "tests/support/Sounds.h"

#include <gmock/gmock.h>

#include <iostream>

namespace {

using namespace GameModes;
using testing::AllOf, testing::ElementsAre, testing::FieldsAre, testing::Ge, testing::Le;
using Round = GameModeData::PitchRoundScoreModifier;

struct GameModeMatch : testing::Test {
    Ref<GameModeData> Reach(const char* key)
    {
        WaitFor(game, key);
        RulesStage::Do("SwapActiveBat", "default_bat");
        return GameModeScreen::GameMode();
    }

    void Begin(int seed = 1)
    {
        Open();
        TakeTheField(game, "#ownBat", seed);
    }

    // The next pitch is hit, and the ball reaches nothing by itself.
    void HitIntoNowhere()
    {
        ASSERT_TRUE(game.RunUntil([&] { return game.match->IsPitchLive(); }));
        game.Run(0.3);
        game.match->Ball->ResetBall({0, 0.1f, 0});
        game.match->OnBatterHit();
    }

    // -1 is over the wall.
    void HitDoor(int index)
    {
        HitIntoNowhere();
        (index < 0 ? game.match->Field->homerunDoor : game.match->Field->fieldDoors.at(index))->Hit();
    }

    void SetWall(std::vector<std::string> doors, std::vector<bool> extraPitch, int pitches)
    {
        const auto mode = Reach(kPennantRace).As<PennantRaceGameModeData>();
        mode->rounds.resize(1);
        Round& round = mode->rounds.front();
        round.sizes.assign(doors.size(), 100.f / static_cast<float>(doors.size()));
        round.doors.values = std::move(doors);
        round.extraPitch.values = std::move(extraPitch);
        mode->numPitches = pitches;
        mode->maxEarnedPitches = 1;
        mode->OnLoaded();
    }

    static std::vector<int> Scores()
    {
        std::vector<int> scores;
        for (const PostMatchData::HitData& hit : MatchStage::After().hitdata)
            scores.push_back(hit.score + hit.bonus);
        return scores;
    }

    MatchStage game{Player::Rich};
};

TEST(GameModeData, ReadsItsDoorsAndKnowsTheBestWayThroughThem)
{
    Stage stage;
    const auto mode = CreateAsset<PennantRaceGameModeData>();
    mode->rounds.resize(2);
    mode->rounds[0].doors.values = {"100", "x2", "out"};
    mode->rounds[1].doors.values = {"x3.5", "50"};
    mode->OnLoaded();
    EXPECT_THAT(mode->rounds[0].doorModifiers,
                ElementsAre(FieldsAre(false, 0, 100), FieldsAre(false, 2, 0), FieldsAre(true, 0, 0)));
    EXPECT_EQ(mode->highestScorePossible, 350);
    for (const char* bad : {"2x", "many", ""}) {
        mode->rounds[1].doors.values = {bad};
        EXPECT_THROW(mode->OnLoaded(), Error) << bad;
    }

    const auto derby = CreateAsset<HomerunDerbyGameModeData>();
    derby->rounds.emplace_back().ramps = {1, 1};
    derby->OnLoaded();
    EXPECT_THAT(derby->rounds[0].ramps, ElementsAre(0, 0, 0));
}

TEST_F(GameModeMatch, PennantDoorsAddMultiplyAndGiveOnlyAsManyPitchesAsAllowed)
{
    SetWall({"250", "x3", "out", "0"}, {true}, 5);
    RulesStage::Do("Debug_PlayGameMode", RunId(), 1000);
    Begin();
    for (const int door : {0, 0, 1, 2, 3})
        HitDoor(door);
    game.See("2,500");
    HitIntoNowhere();

    EXPECT_EQ(game.PlayToEnd().Misses(), 3);
    // The multiplier leaves the score of earlier matches alone.
    EXPECT_THAT(Scores(), ElementsAre(1000, 250, 250, 1000, 0, 0, 0));
    game.See("3 of 6");
    game.See("50%");
    game.See("Could add +1,125");
}

TEST_F(GameModeMatch, AScoreThatCannotBeSavedCountsOnceTheDiskHasRoom)
{
    SetWall({"1000"}, {}, 2);
    const std::string run = RunId();
    Begin();
    HitDoor(0);
    game.See("1,000");
    OnAFullDisk(game, [&] { game.match->RaiseForfeitEvent(); });
    EXPECT_EQ(Rules().GetHighScore(run), 1000);
}

TEST_F(GameModeMatch, TheScoreCountsFromTheLastBallOn)
{
    SetWall({"1000"}, {}, 1);
    const std::string run = RunId();
    Begin();
    HitDoor(0);
    game.Frame(2);
    game.Restart();
    EXPECT_EQ(Rules().GetHighScore(run), 1000);
}

TEST_F(GameModeMatch, TheBallStandsStillUntilTheOptionsAreGone)
{
    Reach(kPennantRace);
    Begin();
    ASSERT_TRUE(game.RunUntil([&] { return game.match->IsPitchLive(); }));
    const auto ball = [&] { return game.match->Ball->GetTransform()->Position(); };
    const auto pressBack = [&] { game.Play(InputScript().Press(Key::Escape)); };
    pressBack();
    const Vector3 place = ball();
    // The third opens them again while they close.
    pressBack();
    pressBack();
    game.Run(2);
    EXPECT_EQ(ball(), place);

    pressBack();
    ASSERT_TRUE(game.RunUntil([&] { return ball() != place; }, 1));
    EXPECT_FALSE(game.CanTap("#options/closeButton"));
}

TEST_F(GameModeMatch, TimeGoesOnHoweverAMatchEndsBehindItsOptions)
{
    Reach(kPennantRace);
    const std::function<void()> ends[] = {
        [&] { game.match->RaiseForfeitEvent(); },
        [] { BootFlow::StartReboot(); },
    };
    for (const auto& end : ends) {
        Begin();
        ASSERT_TRUE(game.RunUntil([&] { return game.match->IsPitchLive(); }));
        game.PressBack();
        end();
        ASSERT_TRUE(game.RunUntil([&] { return !game.match; }));
        game.Frame(2);
        EXPECT_EQ(Clock::TimeScale(), 1);
    }
}

TEST_F(GameModeMatch, EvenThePlayersLastPennantBatAddsAShareOfTheDoor)
{
    SetWall({"1000"}, {}, 1);
    RulesStage::Do("Debug_GrantBats", "thunder_bat", 1);
    Open();
    TakeTheField(game, "#bat2");
    HitDoor(0);
    const PostMatchData& post = game.PlayToEnd();
    EXPECT_EQ(post.Score(), 1000);
    EXPECT_THAT(post.BonusScore(), AllOf(Ge(200), Le(500)));
}

TEST_F(GameModeMatch, OnlyHomeRunsScoreInTheDerbyAndEachIsCelebratedOnce)
{
    const auto mode = Reach(kDerby).As<HomerunDerbyGameModeData>();
    mode->rounds.resize(2);
    for (auto& round : mode->rounds) {
        round.doors = {ScoreTypes::HOME_RUN, ScoreTypes::SINGLE};
        round.sizes = {50, 50};
    }
    mode->rounds[1].ramps = {0, 0, 1};
    mode->rounds[1].pitchSpeedIncrease = 0.1f;
    mode->numPitches = 4;
    Begin();
    mode->batBonus = {1, 2.9f};

    const std::string cheer = Tuning::gameplayAudioEvents()->doorHitHR.Event;
    for (const auto& [door, cheers, hasRamp] : {std::tuple{-1, 1, false}, {0, 1, true}, {1, 0, false}}) {
        TakePlayedSounds();
        HitDoor(door);
        game.Frame(2);
        EXPECT_EQ(std::ranges::count_if(TakePlayedSounds(), [&](auto& s) { return s.starts_with(cheer); }), cheers)
            << door;
        EXPECT_EQ(game.match->Field->fieldDoors.size(), 2u);
        EXPECT_EQ(game.match->Field->ramps[2]->isUp, hasRamp) << door;
    }
    EXPECT_FALSE(game.Sees("+1"));
    ASSERT_TRUE(game.RunUntil([&] { return game.match->IsPitchLive(); }));
    EXPECT_FLOAT_EQ(game.match->Ball->roundSpeedModifier, 1.1f * 1.1f);

    // The last is a strike, which is no swing.
    game.See("Too late!");
    game.PlayToEnd();
    EXPECT_THAT(Scores(), ElementsAre(0, 2, 2, 0));
}

TEST_F(GameModeMatch, GivingUpKeepsTheScoreAndTheStripStandsStillWithoutThresholds)
{
    Reach(kDerby);
    RulesStage::Do("Debug_PlayGameMode", RunId(), 2);
    const_cast<GameServer::GameModesTuningData&>(*GameServerManager::Tuning()->gamemodes)
        .GameModes.At(kDerby)
        .Thresholds.clear();
    Begin();
    game.Run(1.5);
    EXPECT_EQ(game.match->GameModeHud->totalScoreText->GetText(), "2");
    EXPECT_EQ(game.match->GameModeHud->rewardProgressContainer->AnchoredPosition().x, 0);

    game.Tap("#menuButton");
    game.Tap("#forfeitButton");
    game.Tap("#confirmForfeit");
    EXPECT_EQ(game.PlayToEnd().FinalScore(), 2);
    game.See("0 of 0");
    game.See("0%");
    game.Tap("Continue");
    game.See("2 free");
}

// What a person would go for: the richest door, or the widest way to a home run.
Vector3 BestPrize(const MatchManager& match)
{
    std::pair<float, Vector3> best{-1, {}};
    const auto consider = [&](float worth, const Component& target) {
        if (worth > best.first)
            best = {worth, target.GetTransform()->Position()};
    };
    const auto soFar = static_cast<float>(match.PostMatchData->FinalScore());
    for (const Ref<Door>& door : match.Field->fieldDoors) {
        const DoorScoreModifier& prize = door->GetScoreModifier();
        const float homeRun = door->scoreType == ScoreTypes::HOME_RUN ? door->doorState.width : 0;
        consider(homeRun + static_cast<float>(prize.points) + std::max(prize.multiplier - 1, 0.f) * soFar, *door);
    }
    for (const Ref<Ramp>& ramp : match.Field->ramps)
        if (ramp->isUp)
            consider(ramp->GetTransform()->LocalScale().x, *ramp);
    return best.second;
}

struct GameModeSoak : GameModeMatch, testing::WithParamInterface<const char*> {};

TEST_P(GameModeSoak, EveryMatchEndsAndTheFirstRewardComesUsuallyAndTheLastRarely)
{
    const Ref<GameModeData> mode = Reach(GetParam());
    game.batter = {.timingError = 0.04f, .aim = BestPrize};
    const int runs = SoakCount(1);
    std::vector<int> scores;
    for (int seed = 1; seed <= runs; ++seed) {
        RulesStage::Do("DEBUG_ClearParticipatingGameModes");
        Begin(seed);
        scores.push_back(game.PlayToEnd().FinalScore());
        ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "GameModeEndScreen"; })) << seed;
    }

    const auto reaching = [&](int threshold) {
        return std::ranges::count_if(scores, [&](int score) { return score >= mode->GetThresholdScore(threshold); });
    };
    std::cout << testing::PrintToString(scores) << ": " << reaching(2) << ", " << reaching(1) << " and " << reaching(0)
              << " of " << runs << " reach the three rewards\n";
    EXPECT_GT(reaching(2) * 2, runs);
    EXPECT_LE(reaching(0) * 5, runs);
}

INSTANTIATE_TEST_SUITE_P(, GameModeSoak, testing::Values(kPennantRace, kDerby), [](auto& each) { return each.param; });

} // namespace

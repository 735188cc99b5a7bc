#include "client/match/engine/MatchUI.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/camera/IntenseMomentTrigger.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/HomeRunEffectSpawner.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchOptionsMenu.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/animation/AnimationClip.h"
#include "engine/core/Scene.h"
#include "engine/core/Transform.h"
#include "engine/physics/Collider.h"
#include "tests/support/Absence.h"
#include "tests/support/MatchStage.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs, testing::Test;
using enum ScoreTypes;
using GameServer::BatterStatKey;

namespace {

struct MatchTest : MatchStage, Test {
    using MatchStage::Run;

    std::vector<int> Bases() const
    {
        std::vector<int> bases;
        for (const Ref<Batter>& runner : match->batters)
            bases.push_back(runner->currentBase);
        return bases;
    }

    int Count(BatterStatKey key, int side = 0) const { return After().playersMatchStats[side].GetBattersStatSum(key); }

    void Forfeit()
    {
        EventManager::Raise(GameEvents::MatchMenuEvent());
        match->MatchHud->options->OnForfeitButtonPressed();
    }
};

TEST_F(MatchTest, OneTableSettlesWhenAMatchIsOver)
{
    constexpr int kNoLimit = -1;
    // Runs by half inning, in a match of two innings. The last half inning has just started, or is being played.
    const struct {
        std::vector<int> halves;
        int extraInnings;
        bool isOver;
        const char* story;
    } cases[] = {
        {{9}, kNoLimit, false, "the first half inning"},
        {{0, 9}, kNoLimit, false, "the second side leads, but early"},
        {{0, 9, 0}, kNoLimit, false, "the first side still has its last turn"},
        {{0, 1, 0, 0}, kNoLimit, true, "the second side leads and need not bat"},
        {{1, 0, 0, 0}, kNoLimit, false, "the second side trails and bats"},
        {{1, 0, 0, 1}, kNoLimit, false, "it has drawn level"},
        {{1, 0, 0, 2}, kNoLimit, true, "it has taken the lead"},
        {{1, 0, 1, 1, 0}, kNoLimit, true, "it has fallen short"},
        {{1, 0, 0, 1, 0}, kNoLimit, false, "level after the last inning"},
        {{1, 0, 0, 1, 0}, 0, true, "level, and extra innings are off"},
        {{1, 0, 0, 1, 3}, kNoLimit, false, "a lead in the top of an extra inning"},
        {{1, 0, 0, 1, 3, 0}, kNoLimit, false, "the second side may answer it"},
        {{1, 0, 0, 1, 3, 4}, kNoLimit, true, "it has"},
        {{1, 0, 0, 1, 3, 2, 0}, kNoLimit, true, "it has not"},
        {{1, 0, 0, 1, 3, 3, 0}, kNoLimit, false, "level again"},
        {{1, 0, 0, 1, 0, 0}, 1, false, "the one extra inning is played out"},
        {{1, 0, 0, 1, 3, 3, 0}, 1, true, "level after the one extra inning"},
    };
    Start();
    for (const int first : {0, 1}) {
        Before().startingPlayerIndex = static_cast<uint16_t>(first);
        for (const auto& [halves, extraInnings, isOver, story] : cases) {
            GameTuning().Gameplay->ExtraInnings = extraInnings;
            match->innings = match->scores = {};
            match->scoreTracker = {};
            match->currentPlayerIndex = 1 - first;
            for (const int runs : halves) {
                match->SwitchSides();
                match->RunsOfThisHalfInning() = runs;
                match->scores[match->currentPlayerIndex] += runs;
            }
            EXPECT_EQ(match->ShouldEndGame(), isOver) << story << ", with side " << first << " first";
            EXPECT_EQ(match->lastInning, halves.size() >= 4) << story;
        }
    }
}

TEST_F(MatchTest, HitsMoveTheRunnersAndAGrandSlamClearsTheBases)
{
    Start();
    Pitch({SINGLE, DOUBLE});
    EXPECT_THAT(Bases(), ElementsAre(3, 2));
    Pitch({SINGLE});
    EXPECT_THAT(Bases(), ElementsAre(3, 1));
    EXPECT_THAT(match->scores, ElementsAre(1, 0));

    match->LoadRunnerAtBase(1, match->Side(0).battingOrder[8]);
    Pitch({HOME_RUN});
    EXPECT_THAT(Bases(), IsEmpty());
    EXPECT_THAT(match->scores, ElementsAre(5, 0));
    EXPECT_EQ(After().GrandSlams(), 1);
    EXPECT_EQ(match->Stats(0).GetBatterStats(match->Side(0).battingOrder[3]).RBI(), 4);
    EXPECT_EQ(match->Stats(0).highestHitStreak, 4);
    EXPECT_EQ(match->Stats(1).pitcherStats.HomeRunsAllowed(), 1);
}

TEST_F(MatchTest, AHalfInningEndsOnThreeOutsOrOnTheLastPitch)
{
    GameTuning().Gameplay->MaxPitches = 5;
    Start({.innings = 3});
    const std::vector<std::vector<ScoreTypes>> halves{
        {STRIKE, STRIKE, STRIKE, DOUBLE_OUT}, {SINGLE, TRIPLE_OUT}, {SINGLE, STRIKE, OUT, SINGLE, STRIKE}};
    for (int half = 1; const std::vector<ScoreTypes>& outcomes : halves) {
        for (const ScoreTypes outcome : outcomes) {
            ASSERT_EQ(match->HalfInningsStarted(), half);
            Pitch({outcome});
        }
        ASSERT_EQ(match->HalfInningsStarted(), ++half);
        EXPECT_THAT(Bases(), IsEmpty());
    }
    EXPECT_EQ(Count(BatterStatKey::StrikeOuts), 1);
    // The order goes on where it stopped.
    EXPECT_THAT(match->currentBatterCardIndex, ElementsAre(5, 1));
}

TEST_F(MatchTest, ARunnerWhoOutlastsThePitchStillWinsTheMatchForHisOwnSide)
{
    GameTuning().PlayerWalkSpeed = 0.2f;
    Start({.innings = 1, .startingPlayer = 1});
    Pitch({TRIPLE_OUT, TRIPLE, SINGLE});
    EXPECT_THAT(match->scores, ElementsAre(1, 0));

    const PostMatchData& result = PlayToEnd();
    EXPECT_TRUE(result.victory());
    EXPECT_THAT(result.playersMatchStats[0].pointsPerTurn, ElementsAre(1));
    EXPECT_EQ(result.playersMatchStats[0].score, 1);
    EXPECT_EQ(result.playersMatchStats[1].score, 0);
}

TEST_F(MatchTest, ALevelMatchGoesOnWithRunnersOnBaseAndForgetsThatAfterwards)
{
    Start({.innings = 1});
    Pitch({TRIPLE_OUT, TRIPLE_OUT});
    AwaitRelease();
    const int loaded = State()->Match().GetNumLoadedBasesForExtraInning(1);
    ASSERT_GT(loaded, 0);
    EXPECT_EQ(std::ssize(match->batters), loaded);
    EXPECT_EQ(match->GetRunnerIDAtBaseIndex(1), match->Side(0).battingOrder[0]);

    Pitch({HOME_RUN, TRIPLE_OUT, TRIPLE_OUT});
    EXPECT_EQ(PlayToEnd().playersMatchStats[0].extraTurns, 1);
    EXPECT_EQ(After().playersMatchStats[0].score, loaded + 1);

    Start();
    EXPECT_EQ(match->Stats(0).extraTurns, 0);
    EXPECT_EQ(match->Stats(0).highestHitStreak, 0);
}

TEST_F(MatchTest, ACelebrationHoldsThePitchAndItsRunCountsWhenItIsOver)
{
    Start();
    Pitch({SINGLE});
    const HomeRunEffectTuning::HomeRunEffect& effect = *match->HomeRunEffectSpawner->HomeRunInfo;
    effect.mainPlayerAnimation->length = 8;
    Force(HOME_RUN);
    Run(8);
    EXPECT_EQ(match->CurrentMatchPhase, MatchPhases::TURN_RESOLUTION);
    EXPECT_EQ(match->scores[0], 1);
    EXPECT_THAT(match->WorldRoot->Owner()->GetComponentsInChildren<Batter>(),
                SizeIs(1 + effect.otherPlayerAnimations_2.size()));

    AwaitPhase(MatchPhases::SCORE_RESOLUTION);
    EXPECT_EQ(match->scores[0], 2);
    EXPECT_THAT(match->WorldRoot->Owner()->GetComponentsInChildren<Batter>(), IsEmpty());
}

TEST_F(MatchTest, APitchHasOneOutcome)
{
    Start();
    Force(SINGLE);
    match->OnStrikeOutTriggerEnter(match->Ball->GetComponent<Collider>());
    match->OnScore(match->Field->fieldDoors[1], OUT);
    EXPECT_EQ(match->strikes + match->outs, 0);

    // A ball in the strike zone still lies within the bat's reach.
    AwaitRelease();
    ASSERT_TRUE(RunUntil([&] { return match->strikes == 1; }));
    match->Ball->GetTransform()->SetPosition(match->Bat->meshTransform->Position());
    match->OnHitAreaButtonPress();
    EXPECT_FALSE(match->Ball->hit);
}

TEST_F(MatchTest, AMissTellsThePlayerWhetherHeWasEarlyOrLate)
{
    Start();
    AwaitRelease();
    match->OnHitAreaButtonPress();
    See("Strike! Too early!");
    AwaitRelease();
    See("Strike! Too late!");

    // In the last frame before the strike he sees the ball leave his reach.
    AwaitRelease();
    ASSERT_TRUE(RunUntil([&] { return !match->Bat->IsBallComing() && !match->Bat->IsBallInRange(); }));
    ASSERT_TRUE(match->IsPitchLive());
    match->OnHitAreaButtonPress();
    See("Strikeout! Too late!");
}

TEST_F(MatchTest, ASwingDuringTheWindUpIsTooEarly)
{
    Start();
    ASSERT_TRUE(RunUntil([&] { return match->Stats(1).pitcherStats.PitchCount() == 1; }));
    match->OnHitAreaButtonPress();
    See("Strike! Too early!");
}

TEST_F(MatchTest, TheHitLogHasThePlayersAtBatsAndThePitcherWhoThrew)
{
    std::vector<std::string> pitchers;
    EventManager::AddListener<GameEvents::Match::StartAtBat>(
        [&](const GameEvents::Match::StartAtBat& atBat) { pitchers.push_back(atBat.PitcherId); });
    Start({.amend = [](PreMatchData& record) { record.players[1].pitcher = "Pitcher1"; }});
    Pitch({TRIPLE_OUT, SINGLE});
    EXPECT_THAT(pitchers, ElementsAre("Pitcher1"));
}

TEST_F(MatchTest, ABonusDoorComesWhenPitchesRunLowAndGivesOneBack)
{
    auto& rules = *GameTuning().Gameplay;
    rules.ExtraPitchInning = 1;
    rules.ExtraPitchThreshhold = rules.MaxPitches - 1;
    Start({.amend = [](PreMatchData& record) { record.worldId = -1; }});
    const auto bonusDoors = [&] {
        std::vector<Ref<Door>> doors = match->Field->fieldDoors;
        std::erase_if(doors, [](Ref<Door> door) { return !door->doorState.bonusPitch; });
        return doors;
    };
    Force(STRIKE);
    EXPECT_THAT(bonusDoors(), IsEmpty());
    Force(STRIKE);
    AwaitRelease();
    ASSERT_THAT(bonusDoors(), SizeIs(1));

    bonusDoors().front()->Hit();
    EXPECT_EQ(match->TotalPitchesLeft(), rules.MaxPitches - 2);
    EXPECT_EQ(match->ExtraPitchesEarned, 1);
}

TEST_F(MatchTest, TheVersusPresentationAndTheSpinnersLeadToAPitchAtOpenDoors)
{
    GameTuning().GamePresentation->SkipVersusPresentation = false;
    GameTuning().GamePresentation->SkipAbilitySpinner = false;
    GameTuning().Gameplay->RefreshFiledersPerBatting = false;
    Start();
    AwaitRelease();
    EXPECT_TRUE(std::ranges::all_of(match->AllDoors(), [](Ref<Door> door) { return door->IsOpen(); }));
    EXPECT_THAT(match->fielders, SizeIs(2));
}

TEST_F(MatchTest, EveryWayOutOfASlowMotionGivesTheClocksBack)
{
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"forfeit", [&] { Forfeit(); }},
        {"disconnection", [&] { match->Disconnect(); }},
        {"cheat", [] { EventManager::Raise(GameEvents::DebugQuitEvent()); }},
        {"straight to the menus", [] { MatchUI::ReturnToMainMenu(); }},
    };
    const float step = Clock::PhysicsStep();
    for (const auto& [name, leave] : ways) {
        SCOPED_TRACE(name);
        Start();
        AwaitRelease();
        IntenseMomentManager::EnterIntenseMoment(match->Field->fieldDoors[0]->intenseMomentTrigger);
        ASSERT_LT(Clock::PhysicsStep(), step);

        leave();
        PlayToEnd();
        EXPECT_EQ(Clock::TimeScale(), 1);
        EXPECT_EQ(Clock::PhysicsStep(), step);
    }
}

TEST_F(MatchTest, ASlowMotionThatNothingEndsTimesOutInGameTime)
{
    GameTuning().IntenseMoment->MaxDuration = 0.25f;
    Start();
    AwaitRelease();
    IntenseMomentManager::EnterIntenseMoment(match->Field->fieldDoors[0]->intenseMomentTrigger);
    const float slow = Clock::TimeScale();
    Run(0.25 / slow - 0.1);
    EXPECT_EQ(Clock::TimeScale(), slow);
    Run(0.2);
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(MatchTest, AForfeitLosesWhateverTheScore)
{
    for (const auto& [kind, ownScore] : {std::pair(MatchType::BOT, 1), std::pair(MatchType::EVENT, 0)}) {
        Start({.kind = kind});
        Pitch({HOME_RUN});
        Forfeit();
        const PostMatchData& result = PlayToEnd();
        EXPECT_TRUE(result.forfeited());
        EXPECT_FALSE(result.victory());
        EXPECT_EQ(result.resultType, "forfeit");
        EXPECT_EQ(result.playersMatchStats[0].score, ownScore);
        EXPECT_EQ(result.playersMatchStats[0].pitcherStats.Wins(), 0);
    }
}

TEST_F(MatchTest, AForfeitAfterTheWinningHitComesTooLateToLose)
{
    for (const MatchType kind : {MatchType::BOT, MatchType::EVENT}) {
        Start({.kind = kind, .innings = 1, .startingPlayer = 1});
        Pitch({OUT, OUT, OUT});
        AwaitRelease();
        match->RequestForfeitMatchUI();
        Force(HOME_RUN);
        match->MatchHud->options->OnForfeitButtonPressed();
        EXPECT_FALSE(match->MatchHud->options->IsOpen());

        See("You Win!");
        PressBack();
        See("Music");
        EXPECT_FALSE(Sees("Forfeit"));
        EXPECT_TRUE(PlayToEnd().victory());
    }
}

TEST_F(MatchTest, TheLastPitchDecidesTheMatchForWhoeverClosesTheGameBeforeTheBoard)
{
    using Scores = std::array<int, 2>;
    const struct {
        const char* story;
        int startingPlayer, innings, maxPitches;
        std::vector<ScoreTypes> pitches;
        std::optional<Scores> decision;
    } cases[] = {
        {"the winning run is on its way home", 1, 1, 10, {TRIPLE_OUT, HOME_RUN}, Scores{1, 0}},
        {"the last out", 0, 1, 10, {HOME_RUN, TRIPLE_OUT, TRIPLE_OUT}, Scores{1, 0}},
        {"the second side need not bat again", 1, 2, 10, {TRIPLE_OUT, HOME_RUN, TRIPLE_OUT, TRIPLE_OUT}, Scores{1, 0}},
        {"no pitch is left", 1, 1, 1, {HOME_RUN, STRIKE}, Scores{0, 1}},
        {"the last run may count twice", 0, 1, 2, {SINGLE, HOME_RUN, STRIKE, HOME_RUN}, std::nullopt},
        {"the first side has two innings", 0, 2, 10, {HOME_RUN, TRIPLE_OUT}, std::nullopt},
    };
    for (const auto& [story, startingPlayer, innings, maxPitches, pitches, decision] : cases) {
        GameTuning().Gameplay->MaxPitches = maxPitches;
        RulesStage::Do("Debug_StartMatch", 1, "default_bat", "");
        Start({.innings = innings, .startingPlayer = startingPlayer});
        Pitch({pitches.begin(), pitches.end() - 1});
        Force(pitches.back());
        std::optional<Scores> kept;
        if (const auto stats = State()->Match().GetDecision())
            kept = {stats->first.score, stats->second.score};
        EXPECT_EQ(kept, decision) << story;
    }
}

TEST_F(MatchTest, WaitsForAPlayerWhoIsAwayForHours)
{
    Start({.innings = 1, .startingPlayer = 1});
    Pitch({TRIPLE_OUT});
    AwaitRelease();
    StayAway(*this, TimeSpan::FromHours(4));
    Run(2);
    ASSERT_TRUE(match);
    Force(HOME_RUN);
    EXPECT_TRUE(PlayToEnd().victory());
}

TEST_F(MatchTest, APracticeVariesItsPitchesAndCountsAsAMatchWhenThePlayerLeaves)
{
    const int played = State()->Match().AllMatchesPlayed();
    batter.timingError = 0.05f;
    Start({.kind = MatchType::PRACTICE, .world = 0});
    std::vector<std::string> pitches;
    std::vector<bool> hands;
    match->Ball->OnPitched.Add([&](float, Ref<PitchData> pitch) {
        pitches.push_back(pitch->Name());
        hands.push_back(match->Bat->isLeftHanded);
    });
    ASSERT_TRUE(RunUntil([&] { return pitches.size() == 10; }));
    EXPECT_THAT(pitches, ElementsAre("Fastball", "Fastball", "Fastball", "Curveball", "Curveball", "Curveball",
                                     "Changeup", "Changeup", "Changeup", "Slider"));
    EXPECT_EQ(std::ranges::count(hands, hands.back()), 1);
    EXPECT_EQ(match->Field->fieldDoors[5]->scoreType, OUT);

    // A ball that comes to no end does not end the practice.
    match->Ball->ResetBall({0, 0.1f, 0});
    ASSERT_TRUE(RunUntil([&] { return pitches.size() == 11; }, 10));

    MatchUI::ReturnToMainMenu();
    MatchUI::ReturnToMainMenu();
    EXPECT_THAT(TakeErrors(), ElementsAre("Attempt to call ReturnToUI while already in progress"));
    PlayToEnd();
    EXPECT_EQ(State()->Match().AllMatchesPlayed(), played + 1);
    EXPECT_FALSE(GameServerManager::IsInMatch());
}

TEST_F(MatchTest, ABotThatNeverErrsHitsTheBestDoorUntilItMustNotScore)
{
    Start({.startingPlayer = 1, .amend = [](PreMatchData& record) { record.players[0].fieldersToAdd = 0; }});
    BotData& bot = *match->Bot->botData;
    // More than the pitcher's effectiveness takes off.
    bot.botSwingChances = {{BotSwingTypes::PERFECT_HIT, 100}};
    bot.swingChancePerStrike = {1, 1, 1};
    bot.accuracySpread = 0;
    bot.runsAllowedPerInning = 1;

    // One door stands out.
    AwaitPhase(MatchPhases::TURN);
    match->SetAllDOorsType(OUT);
    const Ref<Door> best = match->Field->fieldDoors[5];
    best->SetScoreType(HOME_RUN, 1);
    best->SetWidth(1);
    for (const int neighbour : {4, 6})
        match->Field->fieldDoors[neighbour]->SetWidth(0.01f);
    AwaitPhase(MatchPhases::SCORE_RESOLUTION);
    const int runs = match->scores[1];
    ASSERT_EQ(runs, 1);
    ASSERT_TRUE(RunUntil([&] { return match->currentPlayerIndex == 0; }, 120));
    EXPECT_EQ(match->scores[1], runs);

    bot.runsAllowedPerInning = -1;
    bot.forceLose = true;
    for (const auto& [lead, mustMiss] : {std::pair(1, true), std::pair(2, false)}) {
        match->scores[0] = runs + lead;
        EXPECT_EQ(match->Bot->ShouldMissCheck(), mustMiss);
    }
}

TEST_F(MatchTest, ABotThatMustLoseHitsTheOneDoorThatBringsNobodyHome)
{
    Start({.startingPlayer = 1, .bot = "loss_streak_bot", .amend = [](PreMatchData& record) {
               record.players[0].fieldersToAdd = 0;
           }});
    for (const int harmless : {1, 4, 6}) {
        AwaitPhase(MatchPhases::TURN);
        match->SetAllDOorsType(HOME_RUN);
        match->Field->fieldDoors[harmless]->SetScoreType(OUT, 1);
        AwaitPhase(MatchPhases::SCORE_RESOLUTION);
    }
    ASSERT_TRUE(RunUntil([&] { return match->currentPlayerIndex == 0; }, 120));
    EXPECT_EQ(match->scores[1], 0);
}

TEST_F(MatchTest, ABeginnerWhoNeverHitsIsReleasedAfterNineInningsWithABotThatMustLose)
{
    Start({.bot = "loss_streak_bot"});
    const PostMatchData& result = PlayToEnd();
    EXPECT_TRUE(result.tie());
    EXPECT_THAT(result.playersMatchStats[0].pointsPerTurn, SizeIs(9));
}

} // namespace

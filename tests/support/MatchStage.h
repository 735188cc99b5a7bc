#pragma once

#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/rules/core/tuning/GameTuningData.h"
#include "tests/support/GameStage.h"

// The player's thumb. At each release it picks the best door and taps when the ball would go there, give or take.
struct ScriptedBatter {
    // The deviation of its timing, in seconds. With none it never swings.
    std::optional<float> timingError;
    // The place that it goes for, where the best door is not the one that a bot would choose.
    std::function<Vector3(const MatchManager&)> aim;
};

struct MatchTerms {
    MatchType kind = MatchType::BOT;
    // Of the field, the bot and the batter's errors.
    int seed = 1;
    int innings = 2;
    int startingPlayer = 0;
    int world = 1;
    std::string bot = "easy_bot_1";
    // The last word on the record. By then side 0 is the player, and side 1 a bot with the starter cards.
    std::function<void(PreMatchData&)> amend;
};

// The whole game, with matches in the real field scenes.
//
//     MatchStage game;
//     game.batter.timingError = 0.04f;
//     game.Start({.seed = 7, .bot = "hard_bot_3"});
//     EXPECT_TRUE(game.PlayToEnd().victory());
class MatchStage : public GameStage {
public:
    explicit MatchStage(Player = Player::Calm, std::string buildConfig = "Local");

    // As matchmaking does. It returns with the field awake, and before its first frame.
    void Start(const MatchTerms& = {});
    // Waits for a match against a bot that the game starts by itself, and takes the bat in it.
    void Join(int seed = 1);

    // Each of these ends the test when it waits in vain.
    void AwaitPhase(MatchPhases);
    void AwaitRelease();
    // Makes that the outcome of the next pitch, whoever bats, and returns at once.
    void Force(ScoreTypes);
    // The same, one after another, and it returns when the last has been resolved.
    void Pitch(const std::vector<ScoreTypes>&);
    // Until the field is gone.
    const PostMatchData& PlayToEnd();

    // The client's copy. A test may change it, and the kit does not notice.
    static GameServer::GameTuningData& GameTuning();
    static PreMatchData& Before();
    static PostMatchData& After();

    Ref<MatchManager> match;
    ScriptedBatter batter;

private:
    void Await(const std::function<bool()>& happens, std::string_view what, double atMostSeconds = 60);
    void PlanSwing(float speed, const PitchData&);
    void SwingIfDue();

    vtRandom m_nerves;
    // In game time.
    std::optional<double> m_swingTime;
};

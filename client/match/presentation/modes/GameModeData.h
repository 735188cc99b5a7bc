#pragma once

#include "client/Prelude.h"
#include "client/common/TuningValues.h"
#include "client/match/engine/ScoreTypes.h"
#include "client/match/engine/field/DoorScoreModifier.h"
#include "client/rules/competition/BatBonus.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/base/DateTime.h"

class PitchData;

// One game mode, as its designer describes it. All its matches share it, so it carries the event's values of the one
// that was prepared last.
class GameModeData : public Asset {
public:
    using DoorScoreModifier = ::DoorScoreModifier;

    // One pitch, and the wall that stands for it.
    struct PitchRound {
        Ref<PitchData> pitchData;
        // In percent.
        float pitchEffectiveness = 0;
        // The pennant race leaves the batter on his own side.
        bool leftHandBatting = false;
        // For each door: its share of the wall in percent, and whether it gives another pitch.
        std::vector<float> sizes;
        HorizontalBoolList extraPitch;
        float sizeSum = 100;
        // It stays for the rest of the match: 0.1 makes this pitch and all later ones a tenth faster.
        float pitchSpeedIncrease = 0;

        BOOST_DESCRIBE_CLASS(PitchRound, (),
                             (pitchData, pitchEffectiveness, leftHandBatting, sizes, extraPitch, pitchSpeedIncrease),
                             (), ())
    };

    struct PitchRoundScoreType : PitchRound {
        std::vector<ScoreTypes> doors;
        // The widths of the field's three. 0 lowers one.
        std::vector<float> ramps;

        BOOST_DESCRIBE_CLASS(PitchRoundScoreType, (PitchRound), (doors, ramps), (), ())
    };

    struct PitchRoundScoreModifier : PitchRound {
        // "out", "x2" or "250".
        HorizontalStringList doors;
        std::vector<DoorScoreModifier> doorModifiers;

        BOOST_DESCRIBE_CLASS(PitchRoundScoreModifier, (PitchRound), (doors), (), ())
    };

    // These read the rules' tuning, and throw for a key or an index that it lacks.
    int GetThreshouldCount() const;
    int GetThresholdScore(int index) const;
    std::string GetThresholdReward(int index) const;
    // Where the way to that threshold begins. They are listed from the highest down.
    int GetScoreBelowThreshold(int index) const;
    // 0 without thresholds.
    int GetMaxScore() const;
    std::vector<std::string> GetAvailableBats() const;
    vtDictionary<std::string, GameServer::CurrencyDict> GetBatPrices() const;

    virtual int GetRoundCount() const { return 0; }

    std::string fieldScene;
    std::string gameModeTuningKey;
    std::string pitcherId;
    int numPitches = 0;
    int maxEarnedPitches = 0;

    // Of the bat that the player takes into the match. In the derby it is a chance and a multiplier, and in the pennant
    // race the least and the greatest share that is added to a door's points.
    std::optional<GameServer::BatBonus> batBonus;
    // Of the running event. A match counts on from the high score.
    std::string gameModeId;
    DateTime gameModeEndTime;
    int highScore = 0;

    BOOST_DESCRIBE_CLASS(GameModeData, (Asset),
                         (fieldScene, gameModeTuningKey, pitcherId, numPitches, maxEarnedPitches), (), ())
};

class HomerunDerbyGameModeData : public GameModeData {
public:
    void OnLoaded() override;
    int GetRoundCount() const override { return static_cast<int>(rounds.size()); }

    std::vector<PitchRoundScoreType> rounds;

    BOOST_DESCRIBE_CLASS(HomerunDerbyGameModeData, (GameModeData), (rounds), (), ())
};

class PennantRaceGameModeData : public GameModeData {
public:
    // Throws for a door's text that cannot be read.
    void OnLoaded() override;
    int GetRoundCount() const override { return static_cast<int>(rounds.size()); }
    const std::vector<std::string>& GetRoundDoors(int roundIndex) const;
    const std::vector<float>& GetWallSizePercentage(int roundIndex) const;

    // With the best door of each round in turn.
    int highestScorePossible = 0;
    std::vector<PitchRoundScoreModifier> rounds;

    BOOST_DESCRIBE_CLASS(PennantRaceGameModeData, (GameModeData), (rounds), (), ())
};

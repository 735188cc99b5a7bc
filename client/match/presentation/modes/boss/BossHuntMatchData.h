#pragma once

#include "client/match/engine/abilities/AbilityData.h"

// What shapes a hunt's match: its waves of minions and the abilities on its doors.
class BossHuntMatchData : public Asset {
public:
    enum class MinionSizes { SMALL, MEDIUM, BIG };
    BOOST_DESCRIBE_NESTED_ENUM(MinionSizes, SMALL, MEDIUM, BIG)

    struct MinionSizeMap {
        MinionSizes Size = MinionSizes::SMALL;
        float Scale = 1;
        float Speed = 1;

        BOOST_DESCRIBE_CLASS(MinionSizeMap, (), (Size, Scale, Speed), (), ())
    };

    struct DifficultyMap {
        std::string Difficulty;
        float RampSize = 1;
        std::vector<MinionSizeMap> SizeMap;

        BOOST_DESCRIBE_CLASS(DifficultyMap, (), (Difficulty, RampSize, SizeMap), (), ())
    };

    // The minions that come with one pitch.
    struct RoundData {
        std::vector<MinionSizes> SpawnSizes;

        BOOST_DESCRIBE_CLASS(RoundData, (), (SpawnSizes), (), ())
    };

    struct MatchData {
        // The last round repeats. Null for a negative index.
        const RoundData* GetRound(int index) const;

        // In percent.
        int HealthThreshold = 0;
        std::vector<RoundData> Rounds;

        BOOST_DESCRIBE_CLASS(MatchData, (), (HealthThreshold, Rounds), (), ())
    };

    struct DoorAbilityData {
        bool IsOneTimeUse = false;
        int Weight = 0;
        Ref<AbilityData> Data;

        BOOST_DESCRIBE_CLASS(DoorAbilityData, (), (IsOneTimeUse, Weight, Data), (), ())
    };

    struct DoorAbilityRoundData {
        bool ShouldSpawnDoorAtPitchIndex(int pitchIndex) const;

        std::vector<int> PitchIndexes;
        std::vector<DoorAbilityData> DoorAbilities;

        BOOST_DESCRIBE_CLASS(DoorAbilityRoundData, (), (PitchIndexes, DoorAbilities), (), ())
    };

    // Throws unless a match can be played by it.
    void Validate() const;
    // The first whose threshold the health, from 0 to 1, is not below. Else the very first.
    const MatchData& GetMatchDataByBossHealth(float healthPercentage) const;
    // These three are 1 for what is not listed.
    float GetRampSize(std::string_view difficulty) const;
    float GetMinionSize(std::string_view difficulty, MinionSizes size) const { return Find(difficulty, size).Scale; }
    float GetMinionSpeed(std::string_view difficulty, MinionSizes size) const { return Find(difficulty, size).Speed; }

    std::vector<DifficultyMap> DifficultySeteup;
    // By falling threshold.
    std::vector<MatchData> Matches;
    DoorAbilityRoundData Abilities;

private:
    MinionSizeMap Find(std::string_view difficulty, MinionSizes) const;

    BOOST_DESCRIBE_CLASS(BossHuntMatchData, (Asset), (DifficultySeteup, Matches, Abilities), (), ())
};

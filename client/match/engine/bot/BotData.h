#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/match/engine/ScoreTypes.h"
#include "engine/core/Object.h"
#include "engine/math/Vector.h"

BOOST_DEFINE_ENUM_CLASS(BotSwingTypes, PERFECT_HIT, PERFECT_MISS, RANDOM_SWING, EARLY_SWING, LATE_SWING, NO_SWING)
BOOST_DEFINE_ENUM_CLASS(BotEmotePersonalities, NONE, BALANCED, ALWAYS_HAPPY, ALWAYS_UPSET, RESPOND, REACT)

// What makes a door worth aiming at.
class DoorRatingData : public Asset {
public:
    struct RatedDoor {
        ScoreTypes scoreType;
        Vector3 position;
    };

    // For the doors from left to right, with the fielders at those positions.
    std::vector<int> RetrieveDoorRatings(const std::vector<RatedDoor>& doors, const std::vector<Vector3>& fielders,
                                         Vector3 battingPosition) const;
    static bool IsFilderinFront(Vector3 doorPosition, const std::vector<Vector3>& fielders, Vector3 battingPosition);

    int OUT_DOOR_VALUE = 0;
    int SINGLE_DOOR_VALUE = 50;
    int DOUBLE_DOOR_VALUE = 60;
    int TRIPPLE_DOOR_VALUE = 70;
    int HR_DOOR_VALUE = 80;
    int blockedByFielderModifier = -30;
    int outNeighbor = -10;
    int hitNeighbor = 5;
    int edgeModifier = 10;

private:
    // None for a door that puts nobody on base.
    std::optional<int> HitValue(ScoreTypes) const;

    BOOST_DESCRIBE_CLASS(DoorRatingData, (Asset),
                         (OUT_DOOR_VALUE, SINGLE_DOOR_VALUE, DOUBLE_DOOR_VALUE, TRIPPLE_DOOR_VALUE, HR_DOOR_VALUE,
                          blockedByFielderModifier, outNeighbor, hitNeighbor, edgeModifier),
                         (), ())
};

// How well one bot bats.
class BotData : public Asset {
public:
    struct SerializableBotSwingChance {
        BotSwingTypes type = BotSwingTypes::PERFECT_HIT;
        int chance = 0;

        BOOST_DESCRIBE_CLASS(SerializableBotSwingChance, (), (type, chance), (), ())
    };

    // The overrides change the chances, by the types' names, for each point of effectiveness. A type that they do not
    // name is never drawn.
    BotSwingTypes GetRandomSwingType(const vtDictionary<std::string, float>& overrides, float effectiveness) const;
    BotEmotePersonalities GetRandomPersonality() const;

    std::vector<BotEmotePersonalities> emotePersonalityList;
    std::vector<SerializableBotSwingChance> botSwingChances;
    Ref<DoorRatingData> DoorRating;
    // The mean and the deviation of what is added to the x of its aim.
    float accuracyOffset = 0;
    float accuracySpread = 0.25f;
    // That it swings at all, by the strikes so far.
    std::vector<float> swingChancePerStrike{0.7f, 0.7f, 1};
    // -1 for no limit.
    int runsAllowedPerInning = -1;
    bool forceLose = false;

    BOOST_DESCRIBE_CLASS(BotData, (Asset),
                         (emotePersonalityList, botSwingChances, DoorRating, accuracyOffset, accuracySpread,
                          swingChancePerStrike, runsAllowedPerInning, forceLose),
                         (), ())
};

// The bots by the ids that the rules know: Tuning::botDataTuning().
class BotDataTuning : public Asset {
public:
    struct BotDataEntry {
        std::string Id;
        Ref<::BotData> BotData;

        BOOST_DESCRIBE_CLASS(BotDataEntry, (), (Id, BotData), (), ())
    };

    void OnLoaded() override;
    // Throws vtKeyNotFoundException for an unknown id.
    Ref<BotData> GetBotData(const std::string& id) const { return m_dataById.At(id); }

    std::vector<BotDataEntry> BotDataEntries;

private:
    vtDictionary<std::string, Ref<BotData>> m_dataById;

    BOOST_DESCRIBE_CLASS(BotDataTuning, (Asset), (BotDataEntries), (), ())
};

/*
 * Groups small data structs for boss hunts, emotes, cards, equipment and energy conversion, with
 * the enum of emote moods. They carry no logic, and their Boost.Describe lists make them readable
 * by field name.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/BossHunt.h"
#include "client/rules/core/CurrencyDict.h"

namespace GameServer {

// Small answers of rule modules.

struct ClanBossHuntTuning {
    int64_t BossHealth = 0;
    int64_t MascotCount = 0;
    double HealthHighlightPercent = 0;
    double HealthHighlightPercentIncreasePerBar = 0;
    CurrencyDict EntryCost;
    std::vector<BossHunt::BossHuntRewardData> Rewards;
    std::string Pitcher;
    // Unset means that no level was given, which a plain 0 could not tell apart from a level of 0.
    std::optional<int> PitcherLevel;
};
BOOST_DESCRIBE_STRUCT(ClanBossHuntTuning, (),
                      (BossHealth, MascotCount, HealthHighlightPercent, HealthHighlightPercentIncreasePerBar, EntryCost,
                       Rewards, Pitcher, PitcherLevel))

BOOST_DEFINE_ENUM_CLASS(EmotePersonalityType, HAPPY, CONFIDENT, SILLY, LAUGH, LOVE, SURPRISE, WORRIED, SAD, MAD, ROAR,
                        NEUTRAL)

struct EmoteData {
    std::string TextLoc;
    std::string VisualKey;
    // The default is the first enum value, not a mark for "unset": an emote without a given type
    // counts as HAPPY, not as NEUTRAL.
    EmotePersonalityType PersonalityType = EmotePersonalityType::HAPPY;
};
BOOST_DESCRIBE_STRUCT(EmoteData, (), (TextLoc, VisualKey, PersonalityType))

struct OwnedCard {
    std::string CardId;
    // Held toward the next upgrade.
    int64_t Duplicates = 0;
    int64_t Level = 0;
};
BOOST_DESCRIBE_STRUCT(OwnedCard, (), (CardId, Duplicates, Level))

struct EquipmentData {
    int64_t Duplicates = 0;
    std::string CardId;
    // An int, while OwnedCard keeps its level in 64 bits; copying from there to here narrows the
    // value.
    int Level = 0;
    bool New = false;
    bool Locked = false;
};
BOOST_DESCRIBE_STRUCT(EquipmentData, (), (Duplicates, CardId, Level, New, Locked))

struct EnergyConversionData {
    CurrencyDict Cost;
    int64_t Count = 0;
};
BOOST_DESCRIBE_STRUCT(EnergyConversionData, (), (Cost, Count))

struct FriendListItemData {};
// Even an empty struct needs a list, or generic code that asks for its description would not
// compile.
BOOST_DESCRIBE_STRUCT(FriendListItemData, (), ())

} // namespace GameServer

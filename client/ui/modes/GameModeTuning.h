#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/match/presentation/modes/GameModeData.h"

BOOST_DEFINE_ENUM_CLASS(GameModeVariation, PENNANT_RACE, HOMERUN_DERBY)

// The game modes by their keys: Tuning::gameModes(). So far only what the reports read, and it is not loaded yet.
class GameModeTuning : public Asset {
public:
    struct SerializedGameModeTuningItem {
        GameModeVariation variation = GameModeVariation::PENNANT_RACE;
        Ref<GameModeData> gameModeData;
    };

    // Both throw vtKeyNotFoundException for an unknown key.
    GameModeVariation GetGameVariation(std::string_view eventKey) const { return ById.At(eventKey).variation; }
    Ref<GameModeData> GetEventData(std::string_view eventKey) const { return ById.At(eventKey).gameModeData; }

    vtDictionary<std::string, SerializedGameModeTuningItem> ById;
};

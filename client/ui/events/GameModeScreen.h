#pragma once

#include "client/common/NotYetBuilt.h"

#include <string>

// The lobby of the rotating game mode. So far only what its choice of bats reads.
class GameModeScreen {
public:
    enum class GameModeType { PennantRace, HomerunBlast };

    static GameModeType GameType() { return NotYetBuilt("GameModeScreen.GameType"), GameModeType::PennantRace; }
    static std::string gameModeTuningKey() { return NotYetBuilt("GameModeScreen.gameModeTuningKey"), ""; }
};

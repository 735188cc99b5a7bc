#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/core/state/MessageData.h"

// The front of the rotating game mode.
class GameModeScreen {
public:
    enum class GameModeScreenTab { None, Rewards, Leaderboard };
    enum class GameModeType { PennantRace, HomerunBlast };

    static GameModeType GameType() { return NotYetBuilt("GameModeScreen.GameType"), GameModeType::PennantRace; }
    static std::string gameModeTuningKey() { return NotYetBuilt("GameModeScreen.gameModeTuningKey"), "pennant_race"; }
    static void Show(GameModeScreenTab) { NotYetBuilt("GameModeScreen.Show"); }
};

// The player's place and prize in a mode that is over.
class GameModeEndPopup {
public:
    static void Show(const GameServer::GameModeLeaderboardMessageData&) { NotYetBuilt("GameModeEndPopup.Show"); }
};

// The same for the race.
class MetagameEndPopup {
public:
    static void Show(const GameServer::GameModeLeaderboardMessageData&) { NotYetBuilt("MetagameEndPopup.Show"); }
};

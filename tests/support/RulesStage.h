#pragma once

#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/tuning/TuningData.h"
#include "tests/support/KitStage.h"

namespace GameServer {
enum class OpsTuningType;
struct OpEventInfo;
} // namespace GameServer

// A new player as the rules see it: the modules are bound and the shipped tuning is read.
class RulesStage : public KitStage {
public:
    RulesStage();

    // Runs a command by its name in the kit: Do("Debug_GrantBats", "maple_bat", 3).
    template<class... Values>
    static Param Do(const std::string& command, const Values&... values)
    {
        return Plugin::CallQSDKFunction("Command_" + command, values...);
    }

    // Free of charge, 4 to 1.
    static void WinMatch(int world = 1);
    // Loses until whatever opens with the number of games is open.
    static void PlayUntilAllIsOpen();

    // Until the next event of that kind begins.
    GameServer::OpEventInfo WaitFor(GameServer::OpsTuningType);
    void Restart();

    // The client's copy. A test may change it, and the kit does not notice.
    const std::shared_ptr<GameServer::TuningData> tuning;
    const GameServer::GameStateApi api;
};

// A player who has some of everything, and for whom every feature is open. RulesStage.cpp tells the story.
class RichPlayer : public RulesStage {
public:
    RichPlayer();
};

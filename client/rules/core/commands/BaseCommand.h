#pragma once

#include "client/Prelude.h"
#include "engine/base/DateTime.h"

#include <memory>

namespace GameServer {

struct GameStateData;
struct TuningData;

struct CommandContext {
    std::shared_ptr<const TuningData> tuning;
    std::optional<std::string> version;
};

// A command is one action of the player: a plain struct of its values, made with their names, as in
// `UpdatePlayerName{.name = text}`. Its `Execute()` calls the kit and returns the result, if there is one; the few that
// need more declare `Execute(GameStateData*, const CommandContext&)` instead. DefineCommand.h has the rest.
struct BaseCommand {
    // Stamped before each execution.
    DateTime commandTime;
    std::optional<std::string> version;

    // None of these reaches the kit. A few commands leave the kit alone when the last one is set.
    bool refresh_client_gamestate = false;
    bool verify_with_server = true;
    bool is_live_command = false;
    bool skip_qsdk_command = false;
};

// What it grants comes with the next post.
struct LiveCommand : BaseCommand {
    LiveCommand() { is_live_command = true; }
};

struct RefreshingLiveCommand : LiveCommand {
    RefreshingLiveCommand() { refresh_client_gamestate = true; }
};

// What a command answers that leaves its reward to ClaimPendingReward. Empty when nothing was granted.
using PendingRewardId = std::string;

template<size_t size>
struct ScriptFunction {
    consteval ScriptFunction(const char (&text)[size]) { std::char_traits<char>::copy(name, text, size); }

    char name[size];
};

void CallWithoutValues(const char* scriptFunction);

// The whole of a command that has neither values nor a result.
template<ScriptFunction function, class Base = BaseCommand>
struct PlainCommand : Base {
    void Execute() const { CallWithoutValues(function.name); }
};

} // namespace GameServer

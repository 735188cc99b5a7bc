#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace engine {
class Json;
}

namespace GameServer {

// Runs commands against one player. It checks nothing and catches nothing.
class CommandSystem {
public:
    // The session passes no state: it lives in the kit.
    CommandSystem(std::shared_ptr<GameStateData> gs, CommandContext context)
        : m_gs(std::move(gs))
        , m_context(std::move(context))
    {}

    // Returns what the command returns.
    template<class Command>
    auto Execute(Command&& command) const
    {
        Stamp(command);
        return ExecuteUnstamped(command);
    }

    template<class Command>
    auto ExecuteUnstamped(Command& command) const
    {
        if constexpr (requires { command.Execute(); })
            return command.Execute();
        else
            return command.Execute(m_gs.get(), m_context);
    }

    // Runs a command's JSON form with the stamp that it carries. Throws an InvalidCommandException unless its "_name"
    // is that of a registered command.
    void ReplayCommand(const Json& command) const;

private:
    void Stamp(BaseCommand&) const;

    std::shared_ptr<GameStateData> m_gs;
    CommandContext m_context;
};

} // namespace GameServer

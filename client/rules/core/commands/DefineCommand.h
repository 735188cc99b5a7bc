#pragma once

// For the source files that define commands.

#include "client/Prelude.h"
#include "client/backend_kit/Plugin.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/commands/CommandSystem.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"

// Enters a command into the closed table of those that can be replayed, and lists the fields of its JSON form.
// Write it once for each command, in the command's namespace.
#define REGISTER_COMMAND(Command, ...)                                                                                 \
    BOOST_DESCRIBE_STRUCT(Command, (GameServer::BaseCommand), (__VA_ARGS__))                                           \
    const GameServer::CommandClass k##Command##Class(&engine::TypeOf<Command>,                                         \
                                                     [](const GameServer::CommandSystem& system, void* command) {      \
                                                         system.ExecuteUnstamped(*static_cast<Command*>(command));     \
                                                     })

namespace GameServer {

BOOST_DESCRIBE_STRUCT(BaseCommand, (), (commandTime, version))

struct CommandClass {
    CommandClass(TypeGetter type, void (*execute)(const CommandSystem&, void* command));

    TypeGetter type;
    void (*execute)(const CommandSystem&, void* command);
};

std::string WriteJsonForm(const Type&, const void* command);

// The stamp, the registered fields and "_name", for the commands that send themselves.
template<class Command>
std::string JsonForm(const Command& command)
{
    return WriteJsonForm(TypeOf<Command>(), &command);
}

// A list travels as one text, with a blank between its items.
template<class Item>
std::string Joined(const std::vector<Item>& items)
{
    std::vector<std::string> texts;
    for (const Item& item : items)
        texts.push_back(ToText(item));
    return Join(texts, " ");
}

// The empty text for an answer that names none.
std::string PendingRewardIdOf(const Param& answer);

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::BaseCommand>();

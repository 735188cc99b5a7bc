/*
 * Keeps the list of command classes and turns commands into JSON and back. Each CommandClass adds
 * itself on construction; WriteJsonForm stores a name with the values, and ReplayCommand uses that
 * name to find the class, make a value of its type, fill it and run it.
 */
#include "client/rules/core/commands/CommandSystem.h"

#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/DefineCommand.h"
#include "engine/base/TypeName.h"
#include "engine/data/Values.h"

template const engine::Type& engine::TypeOf<GameServer::BaseCommand>();

namespace GameServer {

namespace {

std::vector<const CommandClass*>& CommandClasses()
{
    // Built on first use, so a CommandClass constructed during static initialization in another
    // source file finds it ready.
    static std::vector<const CommandClass*> s_classes;
    return s_classes;
}

// "GameServer.CommandApi+Store+PurchaseBats": the form that the backend knows.
std::string CommandName(const Type& type)
{
    // The dots become pluses, then the one after GameServer turns back:
    // GameServer.CommandApi.Store.PurchaseBats passes through
    // GameServer+CommandApi+Store+PurchaseBats.
    return Replace(Replace(TypeName(*type.id), ".", "+"), "GameServer+", "GameServer.");
}

const CommandClass& CommandClassNamed(const std::string& name)
{
    for (const CommandClass* command : CommandClasses())
        if (CommandName(command->type()) == name)
            return *command;
    throw InvalidCommandException("'" + name + "' is no known command.");
}

} // namespace

CommandClass::CommandClass(TypeGetter type, void (*execute)(const CommandSystem&, void*))
    : type(type)
    , execute(execute)
{
    // The list holds bare pointers, so a CommandClass must outlive every use of it.
    CommandClasses().push_back(this);
}

const std::vector<const CommandClass*>& CommandClass::All()
{
    return CommandClasses();
}

std::string WriteJsonForm(const Type& type, const void* command)
{
    Json form = WriteValue(type, command, Dialect::Plain);
    form.Set("_name", CommandName(type));
    return form.ToText();
}

void CommandSystem::ReplayCommand(const Json& form) const
{
    const CommandClass& commandClass = CommandClassNamed(form.At("_name").AsText());
    const TemporaryValue command(commandClass.type());
    ReadValue(form, commandClass.type(), command.Get(), Dialect::Rules);
    commandClass.execute(*this, command.Get());
}

void CommandSystem::Stamp(BaseCommand& command) const
{
    // Overwrites whatever time or version the caller had set.
    command.commandTime = ServerTime::UtcNow();
    command.version = m_context.version;
}

} // namespace GameServer

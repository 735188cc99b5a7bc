/*
 * Parses serialized commands and guards the way to the command system.
 */
#include "client/rules/core/GameStateApi.h"

#include "client/rules/core/InvalidCommandException.h"
#include "engine/data/Json.h"

namespace GameServer {

void GameStateApi::ReplayCommand(const std::string& serializedCommand) const
{
    ReplayCommand(Json::Parse(serializedCommand));
}

const CommandSystem& GameStateApi::Commands() const
{
    // A view may be built without one, so its absence shows here, at the first command.
    if (!m_commandSystem)
        throw InvalidCommandException("This view of the player has no command system.");
    return *m_commandSystem;
}

} // namespace GameServer

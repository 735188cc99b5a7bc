#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

#include <source_location>
#include <string>
#include <string_view>

// The rules' own log. Both channels start out writing to standard output.
namespace GameServer::Util::Debug {

extern Event<std::string_view> output;
extern Event<std::string_view> error_out;
extern std::string workingDir;
extern std::string logFilePath;

void Log(std::string_view message);
void LogError(std::string_view message);

// Unless the condition holds, logs the message as an error and raises it as an InvalidCommandException.
void Assert(bool condition, std::string_view message = {}, std::source_location = std::source_location::current());

} // namespace GameServer::Util::Debug

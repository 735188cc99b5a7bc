/*
 * Sends the rules' messages to two replaceable channels, one for output and one for errors, and
 * turns failed assertions into exceptions.
 */
#include "client/rules/core/util/Debug.h"

#include "client/rules/core/InvalidCommandException.h"
#include "engine/core/Engine.h"

#include <cstdio>

namespace GameServer::Util::Debug {

namespace {

void Print(std::string_view text)
{
    // The explicit length is needed because a string_view need not end in a null character.
    std::printf("%.*s\n", static_cast<int>(text.size()), text.data());
}

Event<std::string_view> PrintingChannel()
{
    Event<std::string_view> channel;
    channel.Add(&Print);
    return channel;
}

// Restores the initial values below; assigning new channels also drops the listeners that were
// added since.
void Reload()
{
    output = PrintingChannel();
    error_out = PrintingChannel();
    workingDir = std::string(".");
    logFilePath.clear();
}

const StartupHook kReload{StartupHook::Reset, &Reload};

} // namespace

Event<std::string_view> output = PrintingChannel();
Event<std::string_view> error_out = PrintingChannel();
std::string workingDir = ".";
std::string logFilePath;

void Log(std::string_view message)
{
    output(message);
}

void LogError(std::string_view message)
{
    error_out(message);
}

void Assert(bool condition, std::string_view message, std::source_location where)
{
    if (condition)
        return;
    // Logged before the throw, so the message is recorded even if the exception is caught.
    LogError(message);
    throw InvalidCommandException(std::string(message), where);
}

} // namespace GameServer::Util::Debug

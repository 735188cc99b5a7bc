#pragma once

// For the source files that define commands. Write the macros in the command's namespace.

#include "client/Prelude.h"
#include "client/backend_kit/Plugin.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/commands/CommandSystem.h"
#include "client/rules/core/commands/Purchase.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"

// Enters a command into the closed table of those that can be replayed, and lists the fields of its JSON form.
// Every command needs it once.
#define REGISTER_COMMAND(Command, ...)                                                                                 \
    BOOST_DESCRIBE_STRUCT(Command, (GameServer::BaseCommand), (__VA_ARGS__))                                           \
    const GameServer::CommandClass k##Command##Class(&engine::TypeOf<Command>,                                         \
                                                     [](const GameServer::CommandSystem& system, void* command) {      \
                                                         system.ExecuteUnstamped(*static_cast<Command*>(command));     \
                                                     })

// An `Execute` that makes one call, with the script function and its arguments as listed, and reads the answer as
// the declared result asks.
#define DEFINE_EXECUTE(Command, ...)                                                                                   \
    GameServer::ResultOf<Command> Command::Execute() const                                                             \
    {                                                                                                                  \
        return GameServer::ReadAnswer<GameServer::ResultOf<Command>>(GameServer::CallScript(__VA_ARGS__));             \
    }

// Both, for a command whose JSON form holds just the fields that it sends.
#define DEFINE_COMMAND(Command, scriptFunction, ...)                                                                   \
    DEFINE_EXECUTE(Command, scriptFunction __VA_OPT__(, ) __VA_ARGS__)                                                 \
    REGISTER_COMMAND(Command, __VA_ARGS__)

namespace GameServer {

BOOST_DESCRIBE_STRUCT(BaseCommand, (), (commandTime, version))

struct CommandClass {
    CommandClass(TypeGetter type, void (*execute)(const CommandSystem&, void* command));

    static const std::vector<const CommandClass*>& All();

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

// A list travels as one text, with a blank between its items and no escapes.
template<class Item>
Param ToArgument(const std::vector<Item>& items)
{
    std::vector<std::string> texts;
    for (const Item& item : items)
        texts.push_back(ToText(item));
    return Join(texts, " ");
}

// An enumeration travels as its name and a dictionary as JSON text. A time has no one form: the command picks its unit.
template<class Value>
Param ToArgument(const Value& value)
{
    if constexpr (std::is_enum_v<Value>)
        return EnumName(value);
    else if constexpr (requires { value.Keys(); })
        return WriteJson(value, Dialect::Plain).ToText();
    else
        return value;
}

template<class... Values>
Param CallScript(const char* function, const Values&... values)
{
    const Param list[]{function, ToArgument(values)...};
    return Plugin::CallQSDKFunction(std::span(list));
}

// The kit answers no node when the script failed. These three then raise an InvalidCommandException.
JSONNode RequiredNodeOf(const Param& answer);
std::optional<GrantedRewards> RewardsOf(const Param& answer);
Purchase PurchaseOf(const Param& answer);
// These two are empty for an answer that lacks the key.
CurrencyDict BagAt(const Param& answer, std::string_view key);
PendingRewardId PendingRewardIdOf(const Param& answer);

template<class Command>
using ResultOf = decltype(std::declval<Command>().Execute());

template<class Result>
Result ReadAnswer(const Param& answer)
{
    if constexpr (std::is_void_v<Result> || std::is_empty_v<Result>)
        return Result();
    else if constexpr (std::same_as<Result, PendingRewardId>)
        return PendingRewardIdOf(answer);
    else if constexpr (std::same_as<Result, std::optional<GrantedRewards>>)
        return RewardsOf(answer);
    else if constexpr (std::same_as<Result, Purchase>)
        return PurchaseOf(answer);
    else
        return ParamExtensions::As<typename Result::value_type>(answer);
}

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::BaseCommand>();

#pragma once

#include "kit/core/Arguments.h"
#include "kit/core/Errors.h"

#include <algorithm>

namespace kit {

// What a refused command answers, as JSON text, where that is not what its result type says.
constexpr const char* kRefusedCost = R"({"cost": {}})";
constexpr const char* kRefusedReward = "{}";
constexpr const char* kRefusedFlag = "false";

// A name and the plain function, or lambda without captures, that answers to it. Arguments.h lists the types that it
// may take, and ToValue tells what becomes of its result.
//
// Every call is all or nothing: what it wrote is saved when it returns and undone when it throws. After a refusal it
// answers `refused`, or else its result type's `kRefused`, or else JSON null.
class Rule {
public:
    template<class Function>
    Rule(Text name, Function function, const char* refused = nullptr)
        : name(name)
        , refused(refused)
    {
        Bind(+function);
    }

    Value operator()(Arguments& arguments) const { return m_invoke(m_function, arguments); }

    std::string name;
    // Null for a rule that answers nothing.
    const char* refused;

private:
    using AnyFunction = void (*)();

    // The arguments of a constructor in braces are worked out from left to right, those of a function in any order.
    template<class Result, class... Parameters>
    struct Invocation {
        Invocation(AnyFunction any, Parameters... parameters)
        {
            const auto function = reinterpret_cast<Result (*)(Parameters...)>(any);
            if constexpr (std::is_void_v<Result>)
                function(parameters...);
            else
                answer = ToValue(function(parameters...));
        }

        Value answer;
    };

    template<class Result, class... Parameters>
    void Bind(Result (*function)(Parameters...))
    {
        m_function = reinterpret_cast<AnyFunction>(function);
        m_invoke = [](AnyFunction any, [[maybe_unused]] Arguments& arguments) {
            return Invocation<Result, Parameters...>{
                any, arguments.Take(Arguments::As<std::remove_cvref_t<Parameters>>())...}
                .answer;
        };
        if (refused)
            return;
        if constexpr (requires { Result::kRefused; })
            refused = Result::kRefused;
        else if constexpr (!std::is_void_v<Result>)
            refused = "null";
    }

    AnyFunction m_function;
    Value (*m_invoke)(AnyFunction, Arguments&);
};

enum class RuleKind {
    Function,
    // A function whose name is "Command_" and the rule's.
    Command,
    // Called with the client's request object before its arguments. It runs on the next frame, and its result is the
    // answer. A refusal is answered as a success whose error text is the reason.
    Request,
    // A request that runs at once and also answers at once. The rule takes the arguments that follow the time of the
    // client's last answer. Refusing with "Disabled" switches the document off.
    PolledDocument,
    // Run by the kit itself, at the time of a Game::BroadcastAfter. The client listens for its name.
    Broadcast,
};

void Register(RuleKind, Rule);
void RegisterMethods(Text module, std::initializer_list<Rule>);

// A feature adds its rules by defining a constant of one of these types at the end of its file. Names with "Debug_",
// "DEBUG_" or "DebugCommand" are cheats, which only development builds can call.
template<RuleKind kind>
struct RuleTable {
    RuleTable(std::initializer_list<Rule> rules)
    {
        for (const Rule& rule : rules)
            Register(kind, rule);
    }
};

using Functions = RuleTable<RuleKind::Function>;
using Commands = RuleTable<RuleKind::Command>;
using Requests = RuleTable<RuleKind::Request>;
using PolledDocuments = RuleTable<RuleKind::PolledDocument>;
using Broadcasts = RuleTable<RuleKind::Broadcast>;

template<size_t size>
struct ModuleName {
    consteval ModuleName(const char (&name)[size]) { std::copy_n(name, size, letters); }

    char letters[size];
};

// Several files may add methods to one module.
template<ModuleName name>
struct Module {
    Module(std::initializer_list<Rule> methods) { RegisterMethods(name.letters, methods); }
};

// A script object whose method "get" answers this content.
ObjectHandle Boxed(json::value content);

} // namespace kit

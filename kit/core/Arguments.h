#pragma once

#include "kit/core/Bag.h"
#include "kit/core/Game.h"
#include "kit/core/Value.h"

#include <span>

namespace kit {

class Session;

// For one function that serves several names.
struct RuleName {
    Text name;
};

// For a seed or a count of ticks, which may use all 64 bits.
struct Unbounded {
    int64_t value;
};

// Hands a rule its parameters one after the other, each by its type. Arguments that the rule does not take are ignored;
// a missing one, or one of the wrong kind, is an error. Numbers, also those inside a node, are cut off at ±2^38: that
// is beyond any count or date, and leaves the rules room to add them up and to turn seconds into ticks.
class Arguments {
public:
    template<class T>
    using As = std::type_identity<T>;

    Arguments(Session&, Game&, Text ruleName, std::span<const Value>);

    // These three use up no argument.
    Session& Take(As<Session>) { return m_session; }
    Game& Take(As<Game>) { return m_game; }
    RuleName Take(As<RuleName>) { return {m_ruleName}; }

    const Value& Take(As<Value>);
    int64_t Take(As<int64_t>);
    Unbounded Take(As<Unbounded>);
    double Take(As<double>);
    bool Take(As<bool>);
    Text Take(As<Text>);
    // From one text with blanks between them.
    Ids Take(As<Ids>);
    // From a node or from JSON text. The empty text gives a missing node.
    Node Take(As<Node>);
    Bag Take(As<Bag>);
    ObjectHandle Take(As<ObjectHandle>);

    template<class T>
    std::optional<T> Take(As<std::optional<T>>)
    {
        return m_taken < m_values.size() ? std::optional<T>(Take(As<T>())) : std::nullopt;
    }

private:
    json::value TakeNumber();
    std::string NameOfLast() const;

    Session& m_session;
    Game& m_game;
    Text m_ruleName;
    std::span<const Value> m_values;
    size_t m_taken = 0;
};

} // namespace kit

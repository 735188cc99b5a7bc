#include "kit/core/Arguments.h"

#include "kit/core/Errors.h"

#include <algorithm>
#include <cmath>

namespace kit {
namespace {

constexpr int64_t kLargest = int64_t{1} << 38;

json::value Bounded(json::value value)
{
    if (value.is_double())
        return std::isnan(value.get_double()) ? 0.0 : std::clamp<double>(value.get_double(), -kLargest, kLargest);
    if (value.is_number())
        return std::clamp(ToInt(value), -kLargest, kLargest);
    if (auto* list = value.if_array())
        for (json::value& element : *list)
            element = Bounded(std::move(element));
    if (auto* object = value.if_object())
        for (auto& member : *object)
            member.value() = Bounded(std::move(member.value()));
    return value;
}

const json::value* JsonIn(const Value& value)
{
    const auto* node = std::get_if<JsonValue>(&value);
    return node ? node->json.get() : nullptr;
}

} // namespace

Arguments::Arguments(Session& session, Game& game, Text ruleName, std::span<const Value> values)
    : m_session(session)
    , m_game(game)
    , m_ruleName(ruleName)
    , m_values(values)
{}

const Value& Arguments::Take(As<Value>)
{
    if (++m_taken > m_values.size())
        throw Error(NameOfLast() + " is missing");
    return m_values[m_taken - 1];
}

int64_t Arguments::Take(As<int64_t>)
{
    return ToInt(Bounded(TakeNumber()));
}

Unbounded Arguments::Take(As<Unbounded>)
{
    return {ToInt(TakeNumber())};
}

double Arguments::Take(As<double>)
{
    return ToNumber(Bounded(TakeNumber()));
}

bool Arguments::Take(As<bool>)
{
    return ToInt(TakeNumber()) != 0;
}

Text Arguments::Take(As<Text>)
{
    const Value& value = Take(As<Value>());
    if (const auto* text = std::get_if<std::string>(&value))
        return *text;
    if (const json::value* node = JsonIn(value); node && node->is_string())
        return node->get_string();
    throw Error(NameOfLast() + " is not a text");
}

Ids Arguments::Take(As<Ids>)
{
    return Split(Take(As<Text>()));
}

Node Arguments::Take(As<Node>)
{
    const Value& value = Take(As<Value>());
    if (const json::value* node = JsonIn(value))
        return Node(NameOfLast(), Bounded(*node));
    if (const auto* text = std::get_if<std::string>(&value))
        return Node(NameOfLast(), text->empty() ? json::value() : Bounded(ParseJson(*text, NameOfLast())));
    throw Error(NameOfLast() + " is neither a node nor JSON text");
}

Bag Arguments::Take(As<Bag>)
{
    return Bag(Take(As<Node>()));
}

ObjectHandle Arguments::Take(As<ObjectHandle>)
{
    if (const auto* object = std::get_if<ObjectHandle>(&Take(As<Value>())))
        return *object;
    throw Error(NameOfLast() + " is not an object");
}

json::value Arguments::TakeNumber()
{
    const Value& value = Take(As<Value>());
    if (const auto* whole = std::get_if<int64_t>(&value))
        return *whole;
    if (const auto* number = std::get_if<double>(&value))
        return *number;
    if (const json::value* node = JsonIn(value); node && (node->is_number() || node->is_bool()))
        return *node;
    throw Error(NameOfLast() + " is not a number");
}

std::string Arguments::NameOfLast() const
{
    return "argument " + std::to_string(m_taken);
}

} // namespace kit

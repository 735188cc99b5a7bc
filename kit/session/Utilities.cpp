// Functions that belong to no feature: JSON text, random draws for the client, time, log lines.

#include "kit/session/Handles.h"
#include "kit/session/Session.h"

namespace kit {
namespace {

json::value Parse(Text text)
{
    json::value value = ParseJson(text, "The text");
    CheckStorable(value, "The text");
    return value;
}

std::string Format(const json::value& value, const std::string& indent = "")
{
    const std::string inner = indent + "    ";
    std::string lines;
    if (const auto* object = value.if_object())
        for (const auto& [key, member] : *object)
            lines += ",\n" + inner + json::serialize(key) + ": " + Format(member, inner);
    if (const auto* list = value.if_array())
        for (const auto& element : *list)
            lines += ",\n" + inner + Format(element, inner);

    if (lines.empty())
        return json::serialize(value);
    const Text brackets = value.is_object() ? "{}" : "[]";
    return brackets[0] + lines.substr(1) + '\n' + indent + brackets[1];
}

json::value AsJson(const Value& value)
{
    if (const auto* whole = std::get_if<int64_t>(&value))
        return *whole;
    if (const auto* number = std::get_if<double>(&value))
        return *number;
    if (const auto* text = std::get_if<std::string>(&value))
        return json::value(*text);
    const auto* node = std::get_if<JsonValue>(&value);
    return node && node->json ? *node->json : json::value();
}

// The id gets a changed copy, because other ids may point into the object.
void SetMember(const Value& dictionary, Text key, const Value& member)
{
    const auto* node = std::get_if<JsonValue>(&dictionary);
    if (!node || !node->id || !node->json)
        throw Error("argument 1 is not a node");
    const auto copy = std::make_shared<Document>("argument 1", *node->json);
    Edit(copy)[key].Set(AsJson(member));
    handles::ReplaceNode(*node->id, SharedJson(copy, &copy->root));
}

json::object CountHandles()
{
    const handles::Counts counts = handles::Count();
    return {{"Nodes", counts.nodes}, {"Texts", counts.texts}, {"BadReleases", counts.badReleases}};
}

const Functions kJson{
    {"ParseJSON", Parse},
    {"WriteJSON", [](const Value& value) { return json::serialize(AsJson(value)); }},
    {"WriteJSONFormatted", [](const Value& value) { return Format(AsJson(value)); }},
    {"dict", [] { return json::object(); }},
    {"dict_set", SetMember},
    {"GetHandleCounts", CountHandles},
};

json::object DrawNumber(Unbounded seed, double min, double max)
{
    Random random(seed.value);
    const double result = random.Fraction() * (max - min) + min;
    return {{"Result", result}, {"NewSeed", random.Seed()}};
}

// Cut off towards zero, as the client's own generator does.
json::object DrawWhole(Unbounded seed, double min, double max)
{
    json::object draw = DrawNumber(seed, min, max);
    draw["Result"] = ToInt(draw["Result"]);
    return draw;
}

json::object DrawGauss(Unbounded seed, double mean, double deviation)
{
    Random random(seed.value);
    const double result = random.Gauss(mean, deviation);
    return {{"Result", result}, {"NewSeed", random.Seed()}};
}

const Functions kRandom{
    {"generate_seed_from_string", SeedFromText},
    {"get_random_next", [](Unbounded seed) { return DrawWhole(seed, 0, INT32_MAX); }},
    {"get_random_next_max", [](Unbounded seed, double max) { return DrawWhole(seed, 0, max); }},
    {"get_random_next_min_max", DrawWhole},
    {"get_random_next_float", [](Unbounded seed) { return DrawNumber(seed, 0, 1); }},
    {"get_random_next_double", [](Unbounded seed) { return DrawNumber(seed, 0, 1); }},
    {"get_random_next_double_min_max", DrawNumber},
    {"get_random_next_gauss_double", DrawGauss},
};

void SimulateDeviceTime(Session& session, int64_t time)
{
    session.clock.Simulate(time);
    DrawTextsFrom(time);
}

const Functions kTime{
    {"NimbusServerTime", [](const Game& game) { return game.Now(); }},
    {"NimbusServerTimeWIthoutDebugOffset", [](const Game& game) { return game.RealNow(); }},
    {"GetDebugTimeTravelOffset", [](const Game& game) { return game.Now() - game.RealNow(); }},
    {"DebugCommandSimulateDeviceTime", SimulateDeviceTime},
    // For a client on a simulated clock.
    {"FollowDeviceTime", [](Session& session, int64_t time) { session.clock.Follow(time); }},
};

// As information: the client would send a warning back to the kit.
void LogWarning(Session& session, const Value& type, Text error)
{
    session.client.Log(QSDK_LOG_INFO,
                       "The client warns (" + json::serialize(AsJson(type)) + "): " + std::string(error));
}

const Functions kLog{
    {"CommandNimbusWarning", LogWarning},
    {"Command_RaiseWarning", LogWarning},
    // These would let a server check or copy the client's state. The kit's own document is the only one.
    {"CommandLogEngineCommand", [] {}},
    {"Command_VerifyTeamDoc", [] {}},
    {"CommandUpdateTeamDoc", [] {}},
};

} // namespace
} // namespace kit

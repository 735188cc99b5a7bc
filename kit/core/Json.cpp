#include "kit/core/Json.h"

#include "kit/core/Errors.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace kit {
namespace {

constexpr int kMaxDepth = 32;

} // namespace

json::value ParseJson(Text text, Text name)
{
    json::parse_options options;
    // Whatever bytes a player's name brought into a save must not keep it from loading.
    options.allow_invalid_utf8 = true;
    // One more for a save's seal.
    options.max_depth = kMaxDepth + 1;

    json::parser parser({}, options);
    json::error_code error;
    const size_t end = parser.write(text, error);
    if (error)
        throw Error(std::string(name) + " is not valid JSON: " + error.message() + " in line " +
                    std::to_string(std::ranges::count(text.substr(0, end), '\n') + 1));
    return parser.release();
}

void CheckStorable(const json::value& value, Text name, int depth)
{
    if (depth + value.is_structured() > kMaxDepth)
        throw Error(std::string(name) + " is nested too deeply");
    if (value.is_double() && !std::isfinite(value.get_double()))
        throw Error(std::string(name) + " holds a number that is not finite");

    if (const auto* list = value.if_array())
        for (const auto& element : *list)
            CheckStorable(element, name, depth + 1);
    if (const auto* object = value.if_object())
        for (const auto& [key, member] : *object) {
            if (key.contains(' '))
                throw Error(std::string(name) + " has a blank in the key " + Quoted(key));
            CheckStorable(member, name, depth + 1);
        }
}

int64_t ToInt(const json::value& value)
{
    if (value.is_int64())
        return value.get_int64();
    if (value.is_uint64())
        return static_cast<int64_t>(std::min<uint64_t>(value.get_uint64(), INT64_MAX));

    constexpr double kLargest = 0x1.fffffffffffffp62;
    const double number = ToNumber(value);
    return std::isnan(number) ? 0 : static_cast<int64_t>(std::clamp(number, -kLargest, kLargest));
}

double ToNumber(const json::value& value)
{
    if (value.is_bool())
        return value.get_bool();
    return value.is_number() ? value.to_number<double>() : 0;
}

Ids Split(Text text, char separator)
{
    Ids pieces;
    while (!text.empty()) {
        const Text piece = text.substr(0, text.find(separator));
        if (!piece.empty())
            pieces.emplace_back(piece);
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
    }
    return pieces;
}

int64_t ParseInt(Text text)
{
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    if (error != std::errc() || end != text.end())
        throw Error(Quoted(text) + " is not a whole number");
    return number;
}

} // namespace kit

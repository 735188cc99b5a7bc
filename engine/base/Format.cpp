#include "engine/base/Format.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>

namespace engine {

namespace {

struct Placeholder {
    size_t index = 0;
    // 16 bits, so that a mistyped translation cannot ask for gigabytes of padding.
    int16_t width = 0;
    std::string_view pattern;
    size_t length = 0;
};

template<class Number>
bool TakeNumber(std::string_view& text, Number& number)
{
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    text.remove_prefix(end - text.data());
    return error == std::errc();
}

std::optional<Placeholder> PlaceholderAtStartOf(std::string_view text)
{
    if (!text.starts_with('{'))
        return std::nullopt;
    const size_t close = text.find_first_of("{}", 1);
    if (close == text.npos || text[close] != '}')
        return std::nullopt;

    Placeholder placeholder{.length = close + 1};
    std::string_view rest = text.substr(1, close - 1);
    if (!TakeNumber(rest, placeholder.index))
        return std::nullopt;
    if (rest.starts_with(',')) {
        rest.remove_prefix(1);
        if (!TakeNumber(rest, placeholder.width))
            return std::nullopt;
    }
    if (rest.starts_with(':'))
        placeholder.pattern = rest.substr(1);
    else if (!rest.empty())
        return std::nullopt;
    return placeholder;
}

std::string Padded(std::string text, int width)
{
    if (width == 0)
        return text;
    const std::string padding(std::max<int64_t>(0, std::abs(width) - std::ssize(ToCodePoints(text))), ' ');
    return width > 0 ? padding + text : text + padding;
}

} // namespace

std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments)
{
    std::string result;
    while (!text.empty()) {
        const std::optional<Placeholder> place = PlaceholderAtStartOf(text);
        if (!place) {
            result += text.front();
            text.remove_prefix(text.starts_with("{{") || text.starts_with("}}") ? 2 : 1);
            continue;
        }
        if (place->index < arguments.size())
            result += Padded(arguments[place->index].Text(place->pattern), place->width);
        else
            result += text.substr(0, place->length);
        text.remove_prefix(place->length);
    }
    return result;
}

} // namespace engine

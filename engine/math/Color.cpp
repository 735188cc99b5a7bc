#include "engine/math/Color.h"

#include "engine/base/Error.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <ostream>

namespace engine {

namespace {

constexpr std::pair<std::string_view, std::string_view> kNamedColors[] = {
    {"aqua", "00FFFF"},     {"black", "000000"},   {"blue", "0000FF"},      {"brown", "A52A2A"},  {"cyan", "00FFFF"},
    {"darkblue", "00008B"}, {"fuchsia", "FF00FF"}, {"gray", "808080"},      {"green", "008000"},  {"grey", "808080"},
    {"lime", "00FF00"},     {"magenta", "FF00FF"}, {"lightblue", "ADD8E6"}, {"maroon", "800000"}, {"navy", "000080"},
    {"olive", "808000"},    {"orange", "FFA500"},  {"purple", "800080"},    {"red", "FF0000"},    {"silver", "C0C0C0"},
    {"teal", "008080"},     {"white", "FFFFFF"},   {"yellow", "FFFF00"},
};

std::optional<Color> FromDigits(std::string_view digits)
{
    if (digits.size() != 3 && digits.size() != 4 && digits.size() != 6 && digits.size() != 8)
        return std::nullopt;
    const size_t width = digits.size() <= 4 ? 1 : 2;
    std::array<uint8_t, 4> bytes{0, 0, 0, 255};
    for (size_t part = 0; part * width < digits.size(); ++part) {
        const char* first = digits.data() + part * width;
        if (std::from_chars(first, first + width, bytes[part], 16).ptr != first + width)
            return std::nullopt;
        if (width == 1)
            bytes[part] *= 0x11;
    }
    return Color::FromBytes(bytes[0], bytes[1], bytes[2], bytes[3]);
}

uint8_t ToByte(float part)
{
    return part > 0 ? static_cast<uint8_t>(std::min(part, 1.f) * 255 + 0.5f) : 0;
}

} // namespace

std::optional<Color> Color::TryParse(std::string_view text)
{
    if (text.starts_with('#'))
        return FromDigits(text.substr(1));
    for (const auto& [name, digits] : kNamedColors) {
        if (std::ranges::equal(text, name, [](char a, char b) { return (a | 0x20) == b; }))
            return FromDigits(digits);
    }
    return std::nullopt;
}

Color Color::Parse(std::string_view text)
{
    if (const std::optional<Color> color = TryParse(text))
        return *color;
    throw FormatError("'" + std::string(text) + "' is not a colour");
}

std::array<uint8_t, 4> Color::ToBytes() const
{
    return {ToByte(r), ToByte(g), ToByte(b), ToByte(a)};
}

std::string Color::ToHex() const
{
    char digits[9];
    std::snprintf(digits, sizeof digits, "%02X%02X%02X%02X", ToByte(r), ToByte(g), ToByte(b), ToByte(a));
    return digits;
}

std::ostream& operator<<(std::ostream& stream, Color color)
{
    return stream << '#' << color.ToHex();
}

} // namespace engine

#pragma once

#include "engine/math/Scalar.h"

#include <array>
#include <cstdint>
#include <iosfwd>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Parts run from 0 to 1. `Color{}` is transparent black.
struct Color {
    float r = 0;
    float g = 0;
    float b = 0;
    float a = 0;

    static constexpr Color FromBytes(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255)
    {
        return {r / 255.f, g / 255.f, b / 255.f, a / 255.f};
    }

    // "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a name such as "red", in either case.
    static std::optional<Color> TryParse(std::string_view);
    static Color Parse(std::string_view);

    std::array<uint8_t, 4> ToBytes() const;
    // "RRGGBBAA", upper case, without "#".
    std::string ToHex() const;
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    // At 8 bits for each part.
    bool operator==(const Color& other) const { return ToBytes() == other.ToBytes(); }
};

namespace Colors {

inline constexpr Color kClear{0, 0, 0, 0};
inline constexpr Color kBlack{0, 0, 0, 1};
inline constexpr Color kGray{0.5f, 0.5f, 0.5f, 1};
inline constexpr Color kWhite{1, 1, 1, 1};
inline constexpr Color kRed{1, 0, 0, 1};
inline constexpr Color kGreen{0, 1, 0, 1};
inline constexpr Color kBlue{0, 0, 1, 1};
inline constexpr Color kYellow{1, 1, 0, 1};

} // namespace Colors

// clang-format off
constexpr Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
constexpr Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
constexpr Color operator*(Color x, float f) { return {x.r * f, x.g * f, x.b * f, x.a * f}; }
constexpr Color Lerp(Color from, Color to, float t) { return Extrapolate(from, to, Clamp01(t)); }
// clang-format on

std::ostream& operator<<(std::ostream&, Color);

} // namespace engine

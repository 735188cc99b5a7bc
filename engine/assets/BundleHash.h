#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// The version of a bundle's content. All zero: unknown.
struct BundleHash {
    // 32 hexadecimal digits. Throws FormatError.
    static BundleHash Parse(std::string_view);
    // In lower case.
    std::string ToText() const;

    bool operator==(const BundleHash&) const = default;

    std::array<uint8_t, 16> bytes{};
};

} // namespace engine

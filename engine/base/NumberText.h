#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Numbers in the game's one culture: "." before the decimals, "," between thousands. Halves round away from zero, as
// the number reads in its shortest decimal text; a number that rounds to zero has no sign.
//
//   (none)        the shortest text that reads back: 10, 0.5, 1E+20
//   N, F, P + n   grouped, plain, or as a percentage, with n decimals (2 without n)
//   D, X, x + n   an integer in at least n decimal or hexadecimal digits
//   otherwise     a picture: "0" is a digit, "#" a digit unless it is a needless zero, "," groups, "%" multiplies by
//                 100, other characters stay; ";" parts the pictures for positive, negative and zero
std::string NumberText(int64_t, std::string_view pattern = {});
std::string NumberText(uint64_t, std::string_view pattern = {});
std::string NumberText(float, std::string_view pattern = {});
std::string NumberText(double, std::string_view pattern = {});

} // namespace engine

#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Numbers in the game's one culture: "." before the decimals, "," between thousands. A float keeps 7 significant
// digits and a double 15, so these texts are for display: what must read back exactly is written as JSON. Halves round
// away from zero, as the number reads in those digits; a number that rounds to zero has no sign.
//
//   (none)        without needless zeros: 10, 0.5, 1E+20
//   N, F, P + n   grouped, plain, or as a percentage, with n decimals (2 without n)
//   D, X, x + n   an integer in at least n decimal or hexadecimal digits
//   otherwise     a picture: "0" is a digit, "#" a digit unless it is a needless zero, "," groups, "%" multiplies by
//                 100, other characters stay; ";" parts the pictures for positive, negative and zero
std::string NumberText(int64_t, std::string_view pattern = {});
std::string NumberText(uint64_t, std::string_view pattern = {});
std::string NumberText(float, std::string_view pattern = {});
std::string NumberText(double, std::string_view pattern = {});

} // namespace engine

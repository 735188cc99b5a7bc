#pragma once

#include "client/Prelude.h"
#include "engine/base/TimeSpan.h"

#include <string>

namespace TimeSpanExtensions {

// The largest unit that is not zero and those after it, as in "2d 5h": `precision` units if that is 1 or 2, else
// three.
std::string PrettyFormat(TimeSpan, int precision = 2, bool zeroPad = false);
inline constexpr auto PrettyFormatDelegate = &PrettyFormat;

// Appends one unit.
void CreateString(std::string& text, int value, bool zeroPad, std::string_view locFormat);

// The formats of the units in the current language; {0} stands for the number.
namespace TimeLoc {

std::string Days();
std::string Hours();
std::string Minutes();
std::string Seconds();

} // namespace TimeLoc

} // namespace TimeSpanExtensions

#pragma once

#include <string>
#include <string_view>

// The check on the device that every name passes before the backend sees it.
namespace LocalProfanityFilter {

// False if a listed word stands anywhere in the stripped text, also inside a harmless one.
bool Validate(std::string_view text);
// Lower-case letters only: what looks like a letter becomes it, and the rest is dropped. `specialCharacters` keeps
// round brackets, the backslash and the hyphen.
std::string stripSentence(std::string_view text, bool specialCharacters);

} // namespace LocalProfanityFilter

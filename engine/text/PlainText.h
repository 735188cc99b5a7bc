#pragma once

#include <string>
#include <string_view>

namespace engine {

// Whether any font has the character, and shows something for it: a name of joiners alone could not be seen.
bool IsDrawable(char32_t);

// What another player wrote, for a text that obeys markup: one paragraph, with its tags as they were typed. A flag
// shows as its country's letters, and what no font can draw is left out. "…" stands for the end of a text that was cut,
// and for one of which nothing is left.
std::string PlainText(std::string_view, size_t mostCharacters = 400);

} // namespace engine

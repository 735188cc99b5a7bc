/*
 * Builds the controls of cheat pages: a button keeps an action, any other control a value, and the
 * member that doesn't apply stays empty. Both kinds of button action end up in one constructor.
 */
#include "client/cheats/Cheat.h"

#include "engine/core/RegisterClass.h"

namespace Vantor::ScorcherCheats {

REGISTER_CLASS(Cheat);

namespace {

// The wrapper itself is never empty, so an empty action shows only when the button is pressed, as
// a std::bad_function_call.
CheatEntry::Action WithoutText(std::function<void()> action)
{
    return [action] {
        action();
        return std::string();
    };
}

} // namespace

CheatEntry::CheatEntry(std::string name, std::function<void()> action, CommonAttributes attributes)
    : CheatEntry(std::move(name), WithoutText(std::move(action)), std::move(attributes), CheatMethod{})
{}

CheatEntry::CheatEntry(std::string name, Action action, CommonAttributes attributes, CheatMethod method)
    : name(std::move(name))
    , attributes(std::move(attributes))
    , action(std::move(action))
    , method(std::move(method))
{}

CheatEntry::CheatEntry(std::string name, Value value, CommonAttributes attributes, CheatProperty property)
    : name(std::move(name))
    , attributes(std::move(attributes))
    , value(std::move(value))
    , property(std::move(property))
{}

// Works on a temporary, so it can be chained inside a list of entries. A second call replaces the
// gap.
CheatEntry CheatEntry::Below(Spacer gap) &&
{
    spacer = std::move(gap);
    return std::move(*this);
}

std::string InsertSpacesBetweenCaps(std::string_view text)
{
    std::string spaced;
    // Starting from a space keeps a leading capital unspaced. Only a lower-case letter before a
    // capital splits, so "Add10KCoins" stays whole.
    for (char before = ' '; const char letter : text) {
        if (before >= 'a' && before <= 'z' && letter >= 'A' && letter <= 'Z')
            spaced += ' ';
        spaced += before = letter;
    }
    return spaced;
}

} // namespace Vantor::ScorcherCheats

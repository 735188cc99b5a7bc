#include "client/cheats/Cheat.h"

#include "engine/base/Format.h"
#include "engine/base/Strings.h"

namespace Vantor::ScorcherCheats {

namespace {

std::string OrderOf(const CheatEntry::Where& where)
{
    return Format("{0}|{1:000000}", ToLower(where.file_name()), where.line());
}

CheatEntry::Action WithoutText(std::function<void()> action)
{
    return [action] {
        action();
        return std::string();
    };
}

} // namespace

CheatEntry::CheatEntry(std::string name, std::function<void()> action, CommonAttributes attributes, Where where)
    : CheatEntry(std::move(name), WithoutText(std::move(action)), std::move(attributes), CheatMethod{}, where)
{}

CheatEntry::CheatEntry(std::string name, Action action, CommonAttributes attributes, CheatMethod method, Where where)
    : name(std::move(name))
    , DeclarationOrder(OrderOf(where))
    , attributes(std::move(attributes))
    , action(std::move(action))
    , method(std::move(method))
{}

CheatEntry::CheatEntry(std::string name, Value value, CommonAttributes attributes, CheatProperty property, Where where)
    : name(std::move(name))
    , DeclarationOrder(OrderOf(where))
    , attributes(std::move(attributes))
    , value(std::move(value))
    , property(std::move(property))
{}

CheatEntry CheatEntry::Below(Spacer gap) &&
{
    spacer = std::move(gap);
    return std::move(*this);
}

std::string InsertSpacesBetweenCaps(std::string_view text)
{
    std::string spaced;
    for (char before = ' '; const char letter : text) {
        if (before >= 'a' && before <= 'z' && letter >= 'A' && letter <= 'Z')
            spaced += ' ';
        spaced += before = letter;
    }
    return spaced;
}

} // namespace Vantor::ScorcherCheats

/*
 * Turns a time span into a short text of up to three units. PrettyFormat chooses the units,
 * TimeLoc supplies the translated format of each, and CreateString puts the number into it.
 */
#include "client/common/TimeSpanExtensions.h"

#include "engine/base/Format.h"
#include "engine/localisation/Translations.h"

#include <span>

namespace TimeSpanExtensions {

std::string PrettyFormat(TimeSpan span, int precision, bool zeroPad)
{
    struct Unit {
        int value;
        // A function and not its text, so that only the units shown are looked up.
        std::string (*format)();
    };
    const Unit all[] = {{span.Days(), &TimeLoc::Days},
                        {span.Hours(), &TimeLoc::Hours},
                        {span.Minutes(), &TimeLoc::Minutes},
                        {span.Seconds(), &TimeLoc::Seconds}};

    std::span<const Unit> units = all;
    // The seconds are never dropped, so a zero span still gives one unit. Only leading zeros go: 1
    // hour, 0 minutes and 5 seconds at precision 2 shows the hours and the zero minutes.
    while (units.size() > 1 && units.front().value < 1)
        units = units.subspan(1);
    const size_t atMost = precision == 1 || precision == 2 ? precision : 3;

    std::string text;
    // Fewer units than asked for may be left, and first() must not be given more than there are.
    for (const Unit& unit : units.first(std::min(atMost, units.size()))) {
        if (&unit != units.data())
            text += ' ';
        CreateString(text, unit.value, zeroPad, unit.format());
    }
    return text;
}

void CreateString(std::string& text, int value, bool zeroPad, std::string_view locFormat)
{
    // With padding 5 becomes 05, while 12 and -5 stay as they are.
    const bool isOneDigit = value >= 0 && value < 10;
    text += Format(locFormat, (zeroPad && isOneDigit ? "0" : "") + ToText(value));
}

std::string TimeLoc::Days()
{
    return Translations::Text("TIMER_FORMAT_DAYS");
}

std::string TimeLoc::Hours()
{
    return Translations::Text("TIMER_FORMAT_HOURS");
}

std::string TimeLoc::Minutes()
{
    return Translations::Text("TIMER_FORMAT_MINUTES");
}

std::string TimeLoc::Seconds()
{
    return Translations::Text("TIMER_FORMAT_SECONDS");
}

} // namespace TimeSpanExtensions

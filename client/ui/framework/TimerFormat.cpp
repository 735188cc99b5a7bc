/*
 * Finds out once how a time span is written, then fills in the digits of other spans without
 * formatting again. GetPrettyFormat reduces the span to a reference with the same units and digit
 * counts, has that written by the pattern or the delegate, and caches the result. Describe reads
 * from each character which digit of which unit belongs there. GetCharAtIndex and Write then use
 * only these descriptors. The cache is emptied when the language changes, as the text around the
 * digits may be translated.
 */
#include "client/ui/framework/TimerFormat.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/localisation/Translations.h"

#include <algorithm>
#include <array>
#include <map>

namespace {

using Descriptor = TimerFormat::Descriptor;
// Days, hours, minutes and seconds.
using Units = std::array<int, 4>;

// The most that four day digits can write.
constexpr int kMostDays = 9999;
// The reference span has the last digits of these.
constexpr Units kReference{1167, 23, 48, 59};

// Ties a character of the reference text to an index into Units and to the power of ten that picks
// the digit. The reference digits all differ except the two ones of 1167, which DescriptorAt tells
// apart.
struct Digit {
    char inReference;
    int unit;
    int weight;
};

// By descriptor.
constexpr Digit kDigits[] = {{'7', 0, 1},  {'6', 0, 10}, {'1', 0, 100}, {'1', 0, 1000}, {'3', 1, 1},
                             {'2', 1, 10}, {'8', 2, 1},  {'4', 2, 10},  {'9', 3, 1},    {'5', 3, 10}};

struct CachedFormats : Tracked {
    using Key = std::tuple<Units, std::string, uintptr_t, int, bool>;

    CachedFormats()
    {
        Translations::OnChanged().Add(this, [this] { formats.clear(); });
    }

    std::map<Key, TimerFormat> formats;
    std::string lastLanguage;
};

Units UnitsOf(TimeSpan span)
{
    return {std::min(span.Days(), kMostDays), span.Hours(), span.Minutes(), span.Seconds()};
}

// The units that show, each with as many digits as it needs.
Units ReferenceFor(TimeSpan span, int precision, bool zeroPad)
{
    const Units units = UnitsOf(span);
    // The search stops before the seconds, so a span of zero still shows those.
    const size_t first =
        std::find_if(units.begin(), units.end() - 1, [](int unit) { return unit > 0; }) - units.begin();
    const size_t count = precision == 1 || precision == 2 ? precision : 3;

    Units reference{};
    for (size_t unit = first; unit < std::min(first + count, units.size()); ++unit) {
        int limit = zeroPad ? 100 : 10;
        // Finds the power of ten above the value, which cuts the reference to as many digits. For
        // 5 hours and 30 minutes without padding, 23 % 10 gives 3 and 48 % 100 gives 48. For 120
        // days, 1167 % 1000 gives 167.
        while (limit <= units[unit])
            limit *= 10;
        reference[unit] = kReference[unit] % limit;
    }
    return reference;
}

TimeSpan SpanOf(const Units& units)
{
    return TimeSpan::FromDays(units[0]) + TimeSpan::FromHours(units[1]) + TimeSpan::FromMinutes(units[2]) +
           TimeSpan::FromSeconds(units[3]);
}

// The longest match is tried first. In "1167" the first 1 is the thousands, the second begins
// "167" and is the hundreds, and a 1 in any other place is plain text.
Descriptor DescriptorAt(std::string_view rest)
{
    if (rest.starts_with("1167"))
        return Descriptor::DAY_FOURTH;
    if (rest.starts_with('1'))
        return rest.starts_with("167") ? Descriptor::DAY_THIRD : Descriptor::CONSTANT_CHAR;
    // A character that is not in the table gives its end, index 10, which is CONSTANT_CHAR. The
    // table must therefore keep the order and length of the enum.
    return static_cast<Descriptor>(std::ranges::find(kDigits, rest.front(), &Digit::inReference) - kDigits);
}

// Adds one descriptor per byte, so both members have the same length and share their indexes.
TimerFormat Describe(const std::string& referenceText)
{
    TimerFormat format{.charArray = referenceText};
    for (std::string_view rest = referenceText; !rest.empty(); rest.remove_prefix(1))
        format.descriptors.push_back(DescriptorAt(rest));
    return format;
}

} // namespace

const TimerFormat* TimerFormat::GetPrettyFormat(TimeSpan span, std::string_view formatString,
                                                PrettyFormatDelegate prettyFormat, int precision, bool zeroPad)
{
    if (formatString.empty() && !prettyFormat) {
        Log::Error("No suitable way to format timespan");
        return nullptr;
    }
    // Asked here and not left to the notice, which a text's localiser may get first.
    CachedFormats& cache = Service<CachedFormats>();
    if (const std::string language = Translations::CurrentLanguage();
        std::exchange(cache.lastLanguage, language) != language)
        cache.formats.clear();

    // A pattern names its own units.
    const Units reference = ReferenceFor(span, formatString.empty() ? precision : 0, zeroPad);
    const CachedFormats::Key key{reference, formatString, reinterpret_cast<uintptr_t>(prettyFormat), precision,
                                 zeroPad};
    if (const auto known = cache.formats.find(key); known != cache.formats.end())
        return &known->second;
    const std::string text = formatString.empty() ? prettyFormat(SpanOf(reference), precision, zeroPad)
                                                  : SpanOf(reference).ToString(formatString);
    return &(cache.formats[key] = Describe(text));
}

char TimerFormat::GetCharAtIndex(size_t index, TimeSpan span) const
{
    // at() throws for an index past the end, so the plain indexing after it stays in range.
    if (descriptors.at(index) == Descriptor::CONSTANT_CHAR)
        return charArray[index];
    const Digit& digit = kDigits[static_cast<size_t>(descriptors[index])];
    // For the tens of 345 days this is 345 / 10 % 10 = 4.
    return static_cast<char>('0' + UnitsOf(span)[digit.unit] / digit.weight % 10);
}

// The length never changes, so the span must fit the shape: a format made for 9 hours has one hour
// digit and would write 10 hours as 0.
std::string TimerFormat::Write(TimeSpan span) const
{
    std::string text = charArray;
    for (size_t index = 0; index < text.size(); ++index)
        text[index] = GetCharAtIndex(index, span);
    return text;
}

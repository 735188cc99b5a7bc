/*
 * Converts moments between ticks, calendar parts and text. TicksOf decides for both FromParts and
 * TryParse whether a date exists, and std::chrono supplies the calendar with its leap years. Text
 * is read by three scan functions that must run in the order date, time, offset, as they share one
 * scanner. Writing goes the other way, through ToParts and FieldText.
 */
#include "engine/base/DateTime.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/TimeText.h"

#include <chrono>
#include <ostream>

namespace engine {

namespace {

using detail::TimeScanner;
using detail::ZeroPadded;

// std::chrono counts days from 1970 and ticks count from year 1; this is the distance between the
// two.
constexpr int64_t kUnixEpochDay = DateTime::UnixEpoch().Ticks() / TimeSpan::kTicksPerDay;
constexpr std::string_view kMonths[] = {"January", "February", "March",     "April",   "May",      "June",
                                        "July",    "August",   "September", "October", "November", "December"};

bool IsWithin(int64_t value, int64_t min, int64_t max)
{
    return value >= min && value <= max;
}

std::optional<int64_t> TicksOf(const DateTime::Parts& parts)
{
    using namespace std::chrono;
    const year_month_day date{year(parts.year), month(parts.month), day(parts.day)};
    // The plain numbers are checked as well as the date, because the chrono types are narrower
    // than int and could turn a wrong number into a valid one. date.ok() then rejects days such as
    // 30 February.
    const bool exists = IsWithin(parts.year, 1, 9999) && IsWithin(parts.month, 1, 12) && IsWithin(parts.day, 1, 31) &&
                        date.ok() && IsWithin(parts.hour, 0, 23) && IsWithin(parts.minute, 0, 59) &&
                        IsWithin(parts.second, 0, 59);
    if (!exists)
        return std::nullopt;
    // 2 January 1970 is day 1 for chrono and 1 + 719162 = 719163 here.
    const int64_t dayNumber = sys_days(date).time_since_epoch().count() + kUnixEpochDay;
    // From days down to seconds: 01:02:03 adds (1 * 60 + 2) * 60 + 3 = 3723 seconds. The end of
    // year 9999 is about 3.2e18 ticks, which fits 64 bits.
    return (((dayNumber * 24 + parts.hour) * 60 + parts.minute) * 60 + parts.second) * TimeSpan::kTicksPerSecond;
}

void ScanDate(TimeScanner& scanner, DateTime::Parts& parts)
{
    // Failures are not tested here; TryParse asks the scanner once at the end.
    parts.year = scanner.Number(4, 4, 9999);
    scanner.Expect('-');
    parts.month = scanner.Number(2, 2, 12);
    scanner.Expect('-');
    parts.day = scanner.Number(2, 2, 31);
}

// Returns the fraction of the second.
int64_t ScanTime(TimeScanner& scanner, DateTime::Parts& parts)
{
    // Without a time the parts keep their zeros, and the scanner stands where an offset may
    // follow.
    if (!scanner.Skip('T') && !scanner.Skip(' '))
        return 0;
    parts.hour = scanner.Number(2, 2, 23);
    scanner.Expect(':');
    parts.minute = scanner.Number(2, 2, 59);
    if (!scanner.Skip(':'))
        return 0;
    parts.second = scanner.Number(2, 2, 59);
    return scanner.Fraction();
}

int64_t ScanOffset(TimeScanner& scanner)
{
    if (scanner.AtEnd() || scanner.Skip('Z'))
        return 0;
    const bool behind = scanner.Skip('-');
    if (!behind)
        scanner.Expect('+');
    int minutes = scanner.Number(2, 2, 14) * 60;
    // The minutes may follow with or without a colon, or be missing: "+05:30" and "+0530" give 330
    // minutes, "+05" gives 300.
    if (scanner.Skip(':') || !scanner.AtEnd())
        minutes += scanner.Number(2, 2, 59);
    return (behind ? -minutes : minutes) * TimeSpan::kTicksPerMinute;
}

std::optional<std::string> FieldText(const DateTime::Parts& parts, char letter, int count)
{
    switch (letter) {
    case 'y':
        // Up to two letters show the last two digits: 2024 becomes "24".
        return ZeroPadded(count <= 2 ? parts.year % 100 : parts.year, count);
    case 'M':
        if (count > 2)
            return std::string(kMonths[parts.month - 1].substr(0, count == 3 ? 3 : std::string_view::npos));
        return ZeroPadded(parts.month, count);
    case 'd':
        return ZeroPadded(parts.day, count);
    case 'H':
        return ZeroPadded(parts.hour, count);
    case 'h':
        // Maps 0 to 12, 12 to 12 and 13 to 1: (13 + 11) % 12 + 1 = 1.
        return ZeroPadded((parts.hour + 11) % 12 + 1, count);
    case 'm':
        return ZeroPadded(parts.minute, count);
    case 's':
        return ZeroPadded(parts.second, count);
    case 't':
        // The count cuts the text, so "t" gives "A" and "tt" gives "AM".
        return std::string(parts.hour < 12 ? "AM" : "PM").substr(0, count);
    }
    return std::nullopt;
}

} // namespace

DateTime DateTime::FromTicks(int64_t ticks)
{
    if (!IsWithin(ticks, 0, Max().m_ticks))
        throw ArgumentError(Format("Tick {0} is outside the years 1 to 9999", ticks));
    return DateTime(ticks);
}

DateTime DateTime::FromParts(const Parts& parts)
{
    if (const std::optional<int64_t> ticks = TicksOf(parts))
        return DateTime(*ticks);
    throw ArgumentError(Format("{0:D4}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2} is not a date", parts.year, parts.month,
                               parts.day, parts.hour, parts.minute, parts.second));
}

DateTime DateTime::FromUnixSeconds(double seconds)
{
    return UnixEpoch() + TimeSpan::FromSeconds(seconds);
}

std::optional<DateTime> DateTime::TryParse(std::string_view text)
{
    TimeScanner scanner(text);
    Parts parts;
    ScanDate(scanner, parts);
    const int64_t fraction = ScanTime(scanner, parts);
    const int64_t offset = ScanOffset(scanner);

    const std::optional<int64_t> local = TicksOf(parts);
    if (!scanner.Succeeded() || !local)
        return std::nullopt;
    // The offset is how far local time is ahead of UTC, so it is subtracted: 01:00 at "+02:00" is
    // 23:00 of the day before.
    const int64_t ticks = *local + fraction - offset;
    // An offset can push a valid local date out of range, as "0001-01-01T00:00+01:00" does.
    return IsWithin(ticks, 0, Max().m_ticks) ? std::optional(DateTime(ticks)) : std::nullopt;
}

DateTime DateTime::Parse(std::string_view text)
{
    if (const std::optional<DateTime> date = TryParse(text))
        return *date;
    throw FormatError(Format("'{0}' is not a date", text));
}

DateTime::Parts DateTime::ToParts() const
{
    using namespace std::chrono;
    // Ticks are never negative, so the division finds the day without rounding up.
    const year_month_day date{sys_days(days(m_ticks / TimeSpan::kTicksPerDay - kUnixEpochDay))};
    const TimeSpan time = TimeOfDay();
    return {.year = static_cast<int>(date.year()),
            .month = static_cast<int>(static_cast<unsigned>(date.month())),
            .day = static_cast<int>(static_cast<unsigned>(date.day())),
            .hour = time.Hours(),
            .minute = time.Minutes(),
            .second = time.Seconds()};
}

std::string DateTime::ToIso() const
{
    return ToString("yyyy-MM-ddTHH:mm:ss.FFFFFFFZ");
}

std::string DateTime::ToString(std::string_view pattern) const
{
    // The fraction is passed apart, as Parts ends at whole seconds.
    return detail::FillTimePattern(pattern.empty() ? "yyyy-MM-dd HH:mm" : pattern, m_ticks % TimeSpan::kTicksPerSecond,
                                   std::bind_front(FieldText, ToParts()));
}

DateTime DateTime::operator+(TimeSpan span) const
{
    // Subtracting Min() turns the date into a span, so that spans are added and FromTicks checks
    // the range of the sum.
    return FromTicks((*this - Min() + span).Ticks());
}

DateTime DateTime::operator-(TimeSpan span) const
{
    return FromTicks((*this - Min() - span).Ticks());
}

std::ostream& operator<<(std::ostream& stream, DateTime date)
{
    return stream << date.ToIso();
}

} // namespace engine

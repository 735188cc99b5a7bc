/*
 * Makes, reads, writes and combines time spans held as 64-bit ticks. Sums, products and parsed
 * lengths are first worked out in 128 bits and then pass through IfInRange, which decides whether
 * they fit. Checked turns a misfit into an ArgumentError, while TryParse gives none and Parse a
 * FormatError. Reading runs on a TimeScanner and writing on FillTimePattern, which asks back for
 * the days, hours, minutes and seconds.
 */
#include "engine/base/TimeSpan.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/TimeText.h"

#include <cmath>
#include <ostream>

namespace engine {

namespace {

// Wide enough for any sum or product of ticks, so that range is tested once, on the result.
using WideTicks = __int128_t;

std::optional<TimeSpan> IfInRange(WideTicks ticks)
{
    if (ticks < TimeSpan::Min().Ticks() || ticks > TimeSpan::Max().Ticks())
        return std::nullopt;
    return TimeSpan::FromTicks(static_cast<int64_t>(ticks));
}

TimeSpan Checked(WideTicks ticks, TimeSpan left, char operation, const FormatArgument& right)
{
    if (const std::optional<TimeSpan> span = IfInRange(ticks))
        return *span;
    throw ArgumentError(Format("{0} {1} {2} is too long for a time span", left, operation, right.Text("")));
}

TimeSpan FromUnits(double count, int64_t ticksPerUnit, std::string_view unit)
{
    constexpr int64_t kMostMilliseconds = TimeSpan::Max().Ticks() / TimeSpan::kTicksPerMillisecond;
    const double milliseconds = std::round(count * static_cast<double>(ticksPerUnit / TimeSpan::kTicksPerMillisecond));
    // Written as a negated "fits" so that NaN, for which every such comparison is false, is
    // refused too. Within the limit the product below cannot overflow: 1.5 seconds become 1500 ms
    // and 15,000,000 ticks.
    if (!(std::abs(milliseconds) <= kMostMilliseconds))
        throw ArgumentError(Format("A time span cannot be {0} {1} long", count, unit));
    return TimeSpan::FromTicks(static_cast<int64_t>(milliseconds) * TimeSpan::kTicksPerMillisecond);
}

WideTicks ScanLength(detail::TimeScanner& scanner)
{
    // Eight digits of days can exceed 64 bits of ticks, so the sum stays wide until IfInRange sees
    // it.
    const WideTicks first = scanner.Number(1, 8, 99'999'999);
    if (scanner.AtEnd())
        return first * TimeSpan::kTicksPerDay;

    // The first number is days if a dot follows, otherwise hours: "1.02:03" is a day, two hours
    // and three minutes. Only as hours is it held to 23, so "24:00" fails.
    const bool hasDays = scanner.Skip('.');
    WideTicks ticks = first * (hasDays ? TimeSpan::kTicksPerDay : TimeSpan::kTicksPerHour);
    if (hasDays)
        ticks += scanner.Number(1, 2, 23) * TimeSpan::kTicksPerHour;
    else
        scanner.Require(first <= 23);
    scanner.Expect(':');
    ticks += scanner.Number(1, 2, 59) * TimeSpan::kTicksPerMinute;
    if (scanner.Skip(':')) {
        ticks += scanner.Number(1, 2, 59) * TimeSpan::kTicksPerSecond;
        ticks += scanner.Fraction();
    }
    return ticks;
}

} // namespace

TimeSpan TimeSpan::FromMilliseconds(double count)
{
    return FromUnits(count, kTicksPerMillisecond, "milliseconds");
}

TimeSpan TimeSpan::FromSeconds(double count)
{
    return FromUnits(count, kTicksPerSecond, "seconds");
}

TimeSpan TimeSpan::FromMinutes(double count)
{
    return FromUnits(count, kTicksPerMinute, "minutes");
}

TimeSpan TimeSpan::FromHours(double count)
{
    return FromUnits(count, kTicksPerHour, "hours");
}

TimeSpan TimeSpan::FromDays(double count)
{
    return FromUnits(count, kTicksPerDay, "days");
}

std::optional<TimeSpan> TimeSpan::TryParse(std::string_view text)
{
    detail::TimeScanner scanner(text);
    const bool negative = scanner.Skip('-');
    const WideTicks ticks = ScanLength(scanner);
    // The scanner goes on after a mismatch, so the ticks mean nothing until it has succeeded. The
    // sign is applied before the range test because Min is one tick further from zero than Max.
    return scanner.Succeeded() ? IfInRange(negative ? -ticks : ticks) : std::nullopt;
}

TimeSpan TimeSpan::Parse(std::string_view text)
{
    if (const std::optional<TimeSpan> span = TryParse(text))
        return *span;
    throw FormatError(Format("'{0}' is not a time span", text));
}

std::string TimeSpan::ToString(std::string_view pattern) const
{
    // The remainder is taken first, since the absolute value of Min itself would overflow.
    const int64_t fraction = std::abs(m_ticks % kTicksPerSecond);
    if (pattern.empty()) {
        const std::string sign = m_ticks < 0 ? "-" : "";
        // Calls itself once with a pattern that is not empty. Minus 90 seconds use "-hh:mm:ss" and
        // give "-00:01:30"; the minus is copied as plain text.
        return ToString(sign + (Days() != 0 ? "d." : "") + "hh:mm:ss" + (fraction != 0 ? ".fffffff" : ""));
    }
    return detail::FillTimePattern(pattern, fraction, [this](char letter, int count) -> std::optional<std::string> {
        const int parts[] = {Days(), Hours(), Minutes(), Seconds()};
        const size_t part = std::string_view("dhms").find(letter);
        if (part == std::string_view::npos)
            return std::nullopt;
        // Each part carries the sign of the whole, which a pattern leaves out.
        return detail::ZeroPadded(std::abs(parts[part]), count);
    });
}

TimeSpan TimeSpan::operator+(TimeSpan other) const
{
    // One operand must be widened before the addition, or the sum would overflow in 64 bits.
    return Checked(WideTicks{m_ticks} + other.m_ticks, *this, '+', other);
}

TimeSpan TimeSpan::operator-(TimeSpan other) const
{
    return Checked(WideTicks{m_ticks} - other.m_ticks, *this, '-', other);
}

TimeSpan TimeSpan::operator*(int64_t factor) const
{
    return Checked(WideTicks{m_ticks} * factor, *this, '*', factor);
}

std::ostream& operator<<(std::ostream& stream, TimeSpan span)
{
    return stream << span.ToString();
}

} // namespace engine

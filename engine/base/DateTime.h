#pragma once

#include "engine/base/TimeSpan.h"

namespace engine {

// A moment in UTC, in ticks of 100 ns from the start of year 1 to the end of year 9999. Nothing wraps around: a result
// out of range raises an ArgumentError. What time it is now, the engine's clock tells.
class DateTime {
public:
    struct Parts {
        int year = 1;
        int month = 1;
        int day = 1;
        int hour = 0;
        int minute = 0;
        int second = 0;

        bool operator==(const Parts&) const = default;
    };

    // Tick 0, which records use for "never".
    constexpr DateTime() = default;

    static constexpr DateTime Min() { return DateTime(); }
    static constexpr DateTime Max() { return DateTime(3'652'059 * TimeSpan::kTicksPerDay - 1); }
    static constexpr DateTime UnixEpoch() { return DateTime(719'162 * TimeSpan::kTicksPerDay); }

    static DateTime FromTicks(int64_t);
    static DateTime FromParts(const Parts&);
    // Rounds to the millisecond, halves away from zero.
    static DateTime FromUnixSeconds(double);

    // ISO 8601: "yyyy-MM-dd", then optionally "T" or a space and "HH:mm[:ss[.fraction]]", then optionally "Z" or an
    // offset. Without either it is UTC.
    static std::optional<DateTime> TryParse(std::string_view);
    static DateTime Parse(std::string_view);

    constexpr int64_t Ticks() const { return m_ticks; }
    // With the fraction; negative before 1970.
    double UnixSeconds() const { return (*this - UnixEpoch()).TotalSeconds(); }
    // Cut toward zero.
    int64_t WholeUnixSeconds() const { return (*this - UnixEpoch()).Ticks() / TimeSpan::kTicksPerSecond; }

    Parts ToParts() const;
    // Sunday is 0.
    constexpr int DayOfWeek() const { return static_cast<int>((m_ticks / TimeSpan::kTicksPerDay + 1) % 7); }
    constexpr DateTime StartOfDay() const { return DateTime(m_ticks - TimeOfDay().Ticks()); }
    constexpr TimeSpan TimeOfDay() const { return TimeSpan::FromTicks(m_ticks % TimeSpan::kTicksPerDay); }

    // "2024-03-09T17:05:00.25Z": the fraction only as far as it is not zero.
    std::string ToIso() const;
    // Without a pattern "yyyy-MM-dd HH:mm". Patterns work as those of TimeSpan, with y, M (MMM and MMMM: the English
    // name), d, H, h (1 to 12), m, s, f, F and tt (AM or PM).
    std::string ToString(std::string_view pattern = {}) const;

    DateTime operator+(TimeSpan) const;
    DateTime operator-(TimeSpan) const;
    constexpr TimeSpan operator-(DateTime other) const { return TimeSpan::FromTicks(m_ticks - other.m_ticks); }
    DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
    DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
    auto operator<=>(const DateTime&) const = default;

private:
    constexpr explicit DateTime(int64_t ticks)
        : m_ticks(ticks)
    {}

    int64_t m_ticks = 0;
};

std::ostream& operator<<(std::ostream&, DateTime);

} // namespace engine

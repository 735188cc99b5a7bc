#pragma once

#include <compare>
#include <cstdint>
#include <iosfwd>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A length of time in ticks of 100 ns. Nothing wraps around: a result out of range raises an ArgumentError.
class TimeSpan {
public:
    static constexpr int64_t kTicksPerMillisecond = 10'000;
    static constexpr int64_t kTicksPerSecond = 1000 * kTicksPerMillisecond;
    static constexpr int64_t kTicksPerMinute = 60 * kTicksPerSecond;
    static constexpr int64_t kTicksPerHour = 60 * kTicksPerMinute;
    static constexpr int64_t kTicksPerDay = 24 * kTicksPerHour;

    constexpr TimeSpan() = default;

    static constexpr TimeSpan FromTicks(int64_t ticks) { return TimeSpan(ticks); }
    static constexpr TimeSpan Min() { return TimeSpan(std::numeric_limits<int64_t>::min()); }
    static constexpr TimeSpan Max() { return TimeSpan(std::numeric_limits<int64_t>::max()); }

    // All five round to the millisecond, halves away from zero.
    static TimeSpan FromMilliseconds(double);
    static TimeSpan FromSeconds(double);
    static TimeSpan FromMinutes(double);
    static TimeSpan FromHours(double);
    static TimeSpan FromDays(double);

    // "[-][days.]hh:mm[:ss[.fffffff]]", or a bare integer of days.
    static std::optional<TimeSpan> TryParse(std::string_view);
    static TimeSpan Parse(std::string_view);

    constexpr int64_t Ticks() const { return m_ticks; }

    // The parts as a clock shows them; each has the sign of the whole.
    constexpr int Days() const { return static_cast<int>(m_ticks / kTicksPerDay); }
    constexpr int Hours() const { return static_cast<int>(m_ticks / kTicksPerHour % 24); }
    constexpr int Minutes() const { return static_cast<int>(m_ticks / kTicksPerMinute % 60); }
    constexpr int Seconds() const { return static_cast<int>(m_ticks / kTicksPerSecond % 60); }
    constexpr int Milliseconds() const { return static_cast<int>(m_ticks / kTicksPerMillisecond % 1000); }

    constexpr double TotalDays() const { return static_cast<double>(m_ticks) / kTicksPerDay; }
    constexpr double TotalHours() const { return static_cast<double>(m_ticks) / kTicksPerHour; }
    constexpr double TotalMinutes() const { return static_cast<double>(m_ticks) / kTicksPerMinute; }
    constexpr double TotalSeconds() const { return static_cast<double>(m_ticks) / kTicksPerSecond; }

    TimeSpan Abs() const { return m_ticks < 0 ? -*this : *this; }

    // Without a pattern "[-][days.]hh:mm:ss[.fffffff]". In a pattern, runs of d, h, m and s are the parts, padded to
    // the length of the run and without a sign; a run of f is that many digits of the fraction (F: without the zeros
    // at the end). Text in quotes, a character after a backslash and all else stays; "%" is dropped.
    std::string ToString(std::string_view pattern = {}) const;

    TimeSpan operator-() const { return TimeSpan() - *this; }
    TimeSpan operator+(TimeSpan) const;
    TimeSpan operator-(TimeSpan) const;
    TimeSpan operator*(int64_t) const;
    TimeSpan operator*(double) const = delete;
    TimeSpan operator*(int factor) const { return *this * int64_t{factor}; }
    TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
    auto operator<=>(const TimeSpan&) const = default;

private:
    constexpr explicit TimeSpan(int64_t ticks)
        : m_ticks(ticks)
    {}

    int64_t m_ticks = 0;
};

std::ostream& operator<<(std::ostream&, TimeSpan);

} // namespace engine

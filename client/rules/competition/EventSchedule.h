#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// A rotation that the client works out by itself. A time that is left out is that of the rules' clock.
struct EventSchedule {
    struct Item {
        bool Repeat = false;
        DateTime Start;
        TimeSpan Duration;
        // The pause after each run.
        TimeSpan Interval;
        // How long before its start a run may be announced.
        TimeSpan Preview;
        TimeSpan EntryResetDuration;
        std::vector<std::string> Order;

        TimeSpan FullDuration() const { return Duration + Interval; }
    };

    // One cycle.
    struct View {
        int Index = 0;
        std::string Key;
        DateTime Preview;
        DateTime Start;
        DateTime End;
        TimeSpan Duration;
        TimeSpan Interval;
        TimeSpan EntryResetDuration;

        bool IsEarly(std::optional<DateTime> now = {}) const;
        bool IsPreview(std::optional<DateTime> now = {}) const;
        bool IsActive(std::optional<DateTime> now = {}) const;
        bool IsEnded(std::optional<DateTime> now = {}) const;

        // Never negative.
        TimeSpan TimeUntilPreview(std::optional<DateTime> now = {}) const;
        TimeSpan TimeUntilStart(std::optional<DateTime> now = {}) const;
        TimeSpan TimeUntilEnd(std::optional<DateTime> now = {}) const;
    };

    static constexpr DateTime Epoch = DateTime::UnixEpoch();

    std::string ActiveSchedule;
    vtDictionary<std::string, Item> Schedules;

    const Item& Active() const { return Schedules.At(ActiveSchedule); }
    // -1, and no view, while the start is a whole cycle away or more, and after the one cycle of a schedule that does
    // not repeat.
    int GetViewIndex(std::optional<DateTime> now = {}) const;
    std::optional<View> GetView(std::optional<DateTime> now = {}) const;
    View GetView(int index) const;
};

BOOST_DESCRIBE_STRUCT(EventSchedule::Item, (), (Repeat, Start, Duration, Interval, Preview, EntryResetDuration, Order))
BOOST_DESCRIBE_STRUCT(EventSchedule, (), (ActiveSchedule, Schedules))

} // namespace GameServer

#pragma once

#include "client/Prelude.h"
#include "engine/base/TimeSpan.h"

#include <optional>
#include <string>
#include <vector>

// The shape of a written time span: which of its characters are digits, and of which unit. It is found once, by
// writing a reference span whose digits name their own places, and then serves every span of the same structure.
struct TimerFormat {
    using PrettyFormatDelegate = std::string (*)(TimeSpan, int precision, bool zeroPad);

    // FIRST is the ones digit.
    enum class Descriptor {
        DAY_FIRST,
        DAY_SECOND,
        DAY_THIRD,
        DAY_FOURTH,
        HOUR_FIRST,
        HOUR_SECOND,
        MINUTE_FIRST,
        MINUTE_SECOND,
        SECOND_FIRST,
        SECOND_SECOND,
        CONSTANT_CHAR,
    };

    // By the pattern (TimeSpan::ToString) if there is one, else by the delegate. With neither it logs an error and
    // answers null. The format is good until the next call.
    static const TimerFormat* GetPrettyFormat(TimeSpan, std::string_view formatString, PrettyFormatDelegate,
                                              int precision, bool zeroPad);

    // For a span of this shape that is not negative. More than 9999 days show as that many.
    char GetCharAtIndex(size_t index, TimeSpan) const;
    std::string Write(TimeSpan) const;

    std::string charArray;
    std::vector<Descriptor> descriptors;
};

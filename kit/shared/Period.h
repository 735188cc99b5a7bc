#pragma once

#include "kit/core/Node.h"

namespace kit {

struct Period {
    int64_t start;
    int64_t end;
};

// Of the periods that follow each other without a gap, one of which begins at the origin.
Period PeriodAround(int64_t time, int64_t origin, int64_t length);
// The same for a length from the tuning, which is an error unless it is above 0.
Period PeriodAround(int64_t time, int64_t origin, const Node& length);

} // namespace kit

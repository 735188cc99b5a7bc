#include "kit/shared/Period.h"

#include "kit/core/Errors.h"

namespace kit {

Period PeriodAround(int64_t time, int64_t origin, int64_t length)
{
    const int64_t start = time - ((time - origin) % length + length) % length;
    return {start, start + length};
}

Period PeriodAround(int64_t time, int64_t origin, const Node& length)
{
    if (length.Int() <= 0)
        throw Error(length.Path() + " must be above 0");
    return PeriodAround(time, origin, length.Int());
}

} // namespace kit

#include "kit/shared/Rotation.h"

#include "kit/core/Errors.h"

namespace kit {

Node ActiveItem(const Node& schedule)
{
    return schedule["Schedules"][schedule["ActiveSchedule"].Text()];
}

Cycle CycleNumber(const Node& schedule, int64_t index)
{
    const Node item = ActiveItem(schedule);
    const int64_t duration = item["Duration"].Int();
    const int64_t length = duration + item["Interval"].Int(0);
    if (length <= 0 || item["Order"].Size() == 0)
        throw Error(item.Path() + " needs a duration and an order");

    const int64_t start = item["Start"].Date() + index * length;
    return {.index = index,
            .key = item["Order"][index % item["Order"].Size()].Text(),
            .start = start,
            .end = start + duration,
            .nextStart = start + length,
            .entryResetDuration = item["EntryResetDuration"].Int(0)};
}

std::optional<Cycle> CycleAt(const Node& schedule, int64_t time)
{
    const Cycle first = CycleNumber(schedule, 0);
    if (time < first.nextStart)
        return first;
    if (!ActiveItem(schedule)["Repeat"].Bool())
        return std::nullopt;
    return CycleNumber(schedule, (time - first.start) / (first.nextStart - first.start));
}

std::string SeasonBat(const Game& game)
{
    const Node schedule = game.Tuning("bats")["SeasonBatSchedule"];
    return CycleAt(schedule, game.Now()).value_or(CycleNumber(schedule, 0)).key;
}

} // namespace kit

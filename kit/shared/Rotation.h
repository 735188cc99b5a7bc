#pragma once

#include "kit/core/Game.h"

#include <optional>

namespace kit {

// One turn of a rotation: its key runs from the start to the end, and then there is a pause until the next start.
struct Cycle {
    int64_t index;
    std::string key;
    int64_t start;
    int64_t end;
    int64_t nextStart;
    int64_t entryResetDuration;

    bool IsRunning(int64_t time) const { return start <= time && time < end; }
};

// The schedule is a block with "ActiveSchedule" and "Schedules". The client works the same cycles out by itself.
Node ActiveItem(const Node& schedule);
Cycle CycleNumber(const Node& schedule, int64_t index);
// The first one for a time before it. None once a schedule that does not repeat is over.
std::optional<Cycle> CycleAt(const Node& schedule, int64_t time);

// In a list of bats, this id stands for the bat of the season.
constexpr Text kSeasonBat = "season_bat";
std::string SeasonBat(const Game&);

} // namespace kit

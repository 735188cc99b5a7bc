#pragma once

#include "client/Prelude.h"
#include "client/rules/core/OpsTuningType.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct OpScheduleItem {
    bool Active = false;
    DateTime StartTime;
    TimeSpan Duration;
    TimeSpan Repeat;
    std::string TuningKey;
    OpsTuningType TuningType = OpsTuningType::Invalid;
};

BOOST_DESCRIBE_STRUCT(OpScheduleItem, (), (Active, StartTime, Duration, Repeat, TuningKey, TuningType))

} // namespace GameServer

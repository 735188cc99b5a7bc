#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/OpScheduleItem.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct OpScheduleTuningData {
    std::vector<OpScheduleItem> Schedule;
    // By the name of an OpsTuningType: the term shown while it is locked, the token in that text, the count required.
    vtDictionary<std::string, std::tuple<std::string, std::string, int>> Unlock;
};

BOOST_DESCRIBE_STRUCT(OpScheduleTuningData, (), (Schedule, Unlock))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::OpScheduleTuningData>();

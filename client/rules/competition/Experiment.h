#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/base/DateTime.h"
#include "engine/data/Json.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct Experiment {
    bool active = false;
    std::string user_partition;
    bool new_users_only = false;
    bool sticky = false;
    std::string salt;
    // Year, month, day, hour and minute.
    std::vector<int> start_date;
    std::vector<int> end_date;
    vtDictionary<std::string, Json> variants;

    // Both throw for numbers that make no date.
    DateTime StartDate() const;
    DateTime EndDate() const;
    // Those whose value is a 32-bit integer.
    vtDictionary<std::string, int> Variants() const;
};

BOOST_DESCRIBE_STRUCT(Experiment, (),
                      (active, user_partition, new_users_only, sticky, salt, start_date, end_date, variants))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::Experiment>();

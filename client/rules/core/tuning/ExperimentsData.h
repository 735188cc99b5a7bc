#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/competition/Experiment.h"
#include "engine/data/Json.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct ExperimentsData {
    vtDictionary<std::string, Json> experiments;

    // Converted at the first call, and never again. Faulty entries are left out.
    const vtDictionary<std::string, Experiment>& Experiments() const;

private:
    mutable std::optional<vtDictionary<std::string, Experiment>> m_experimentsCache;
};

BOOST_DESCRIBE_STRUCT(ExperimentsData, (), (experiments))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::ExperimentsData>();

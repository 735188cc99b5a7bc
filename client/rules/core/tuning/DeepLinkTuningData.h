/*
 * Maps strings to tuning functions for deep links, so that what a link does is set in data rather
 * than in code.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/tuning/TuningFunction.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct DeepLinkTuningData {
    vtDictionary<std::string, TuningFunction> Configurations;
};

BOOST_DESCRIBE_STRUCT(DeepLinkTuningData, (), (Configurations))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::DeepLinkTuningData>();

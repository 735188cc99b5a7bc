#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

// A set of flags, yet most tests compare the whole value: BOT with OFFLINE is not BOT to them.
enum class MatchType {
    TUTORIAL = 1,
    PRACTICE = 2,
    LOCAL_PVP = 4,
    ONLINE_PVP = 8,
    BOT = 16,
    EVENT = 32,
    DEBUG = 64,
    OFFLINE = 128,
};
ENGINE_FLAG_SET(MatchType)
BOOST_DESCRIBE_ENUM(MatchType, TUTORIAL, PRACTICE, LOCAL_PVP, ONLINE_PVP, BOT, EVENT, DEBUG, OFFLINE)

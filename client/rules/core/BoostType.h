/*
 * Defines a two-valued enum that reflection can list and name.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

namespace GameServer {

BOOST_DEFINE_ENUM_CLASS(BoostType, Offensive, Defensive)

} // namespace GameServer

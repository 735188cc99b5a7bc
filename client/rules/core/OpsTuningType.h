#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

namespace GameServer {

// The kinds of operated events. The kit knows them by name.
BOOST_DEFINE_ENUM_CLASS(OpsTuningType, Invalid, EliminationTournament, BatTournament, BossHunt, SeasonTournament,
                        ClanBossHunt, Count)

} // namespace GameServer

#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

// The places in a row of match statistics. Career rows are stored with these names.
namespace GameServer {

BOOST_DEFINE_ENUM_CLASS(BatterStatKey, AtBatCount, RunsScored, SinglesCount, DoublesCount, TriplesCount, HomerunsCount,
                        RBI, StrikeOuts, GrandSlams, Strikes, OutCount, FielderHitCount, Count)

BOOST_DEFINE_ENUM_CLASS(PitcherStatKey, Wins, Losses, PitchCount, InningsPitchCount, StrikeOuts, HomeRunsAllowed,
                        RunsAllowed, Count)

} // namespace GameServer

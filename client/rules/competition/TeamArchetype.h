#pragma once

#include "client/Prelude.h"
#include "client/rules/core/Section.h"
#include "client/rules/core/random/GaussianParams.h"
#include "engine/data/TypeOf.h"

namespace GameServer::SimUtil {

// How a simulated team plays where the record counts.
struct TeamArchetype {
    int MinGP = 0;
    // Games played, as a share of the most allowed.
    Section<GaussianParams> GP;
    Section<GaussianParams> WinPct;
    Section<GaussianParams> ChanceForDraw;
};

// How a simulated team plays where coins count.
struct TeamArchetype2 {
    Section<GaussianParams> Wins;
    // Its trophies as a share of the player's.
    double TrophyPct = 0;
    // The chance that a game is played in the current world and not one lower.
    double MaxDivPct = 1;
    // The chance of a bot's name in place of a default one.
    double ChangeName = 0;
};

BOOST_DESCRIBE_STRUCT(TeamArchetype, (), (MinGP, GP, WinPct, ChanceForDraw))
BOOST_DESCRIBE_STRUCT(TeamArchetype2, (), (Wins, TrophyPct, MaxDivPct, ChangeName))

} // namespace GameServer::SimUtil

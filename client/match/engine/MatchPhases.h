#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

// Every pitch runs from TURN_SETUP to SCORE_RESOLUTION, and SCORE_INTRO comes before every half inning and the end.
BOOST_DEFINE_ENUM_CLASS(MatchPhases, SETUP, SCORE_INTRO, TURN_SETUP, TURN, TURN_RESOLUTION, SCORE_RESOLUTION, END,
                        TUTORIAL, PENNANT_RACE_MATCH_SETUP, PENNANT_RACE_MATCH_LOOP, HOMERUN_DERBY_MATCH_SETUP,
                        HOMERUN_DERBY_MATCH_LOOP, BOSS_HUNT_MATCH_SETUP, BOSS_HUNT_MATCH_LOOP, PRACTICE)

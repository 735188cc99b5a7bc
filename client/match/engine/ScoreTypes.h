#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

// What a door, a catch or a pitch counts as.
BOOST_DEFINE_ENUM_CLASS(ScoreTypes, OUT, SINGLE, DOUBLE, TRIPLE, HOME_RUN, DOUBLE_OUT, TRIPLE_OUT, ABILITY, STRIKE,
                        COUNT)

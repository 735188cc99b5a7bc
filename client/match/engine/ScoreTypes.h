#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

// What a door, a catch or a pitch counts as.
BOOST_DEFINE_ENUM_CLASS(ScoreTypes, OUT, SINGLE, DOUBLE, TRIPLE, HOME_RUN, DOUBLE_OUT, TRIPLE_OUT, ABILITY, STRIKE,
                        COUNT)

namespace ScoreTypesE {

constexpr bool IsHit(ScoreTypes type)
{
    return (type >= ScoreTypes::SINGLE && type <= ScoreTypes::HOME_RUN) || type == ScoreTypes::ABILITY;
}

constexpr bool IsOut(ScoreTypes type)
{
    return type == ScoreTypes::OUT || type == ScoreTypes::DOUBLE_OUT || type == ScoreTypes::TRIPLE_OUT;
}

} // namespace ScoreTypesE

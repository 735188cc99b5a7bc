#pragma once

#include "engine/math/RandomGenerator.h"

namespace engine {

// The general generator, seeded with the tick count of the start. It is for looks: matches and rules have their own.
RandomGenerator& Random();

} // namespace engine

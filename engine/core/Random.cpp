#include "engine/core/Random.h"

#include "engine/core/Clock.h"
#include "engine/core/Engine.h"

namespace engine {

namespace {

struct GeneralRandom {
    RandomGenerator generator{Engine::Current().Settings().seed.value_or(Clock::TickCount())};
};

} // namespace

RandomGenerator& Random()
{
    return Service<GeneralRandom>().generator;
}

} // namespace engine

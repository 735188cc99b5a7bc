#pragma once

#include <cstddef>

namespace engine {

// How many Tracked things there are, for finding what a scene or a screen leaves behind.
size_t CountLiveObjects();

} // namespace engine

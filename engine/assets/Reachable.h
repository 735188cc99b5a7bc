#pragma once

#include "engine/base/OrderedSet.h"
#include "engine/core/Object.h"

#include <functional>
#include <vector>

namespace engine {

// The instance ids of all that these objects lead to: through their trees, their described fields and `companionsOf`.
OrderedSet<int32_t> Reachable(std::vector<Ref<Object>> from,
                              const std::function<std::vector<Ref<Object>>(const Object&)>& companionsOf);

} // namespace engine

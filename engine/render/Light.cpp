#include "engine/render/Light.h"

#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(Light);

} // namespace engine

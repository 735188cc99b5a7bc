#pragma once

#include "engine/render/Mesh.h"

namespace engine {

// With normals and texture coordinates, in one part.
Geometry GeometryOf(BuiltInShape);

} // namespace engine

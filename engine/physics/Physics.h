#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Vector.h"

#include <vector>

namespace engine {

class Collider;

struct RayHit {
    Ref<Collider> collider;
    Vector3 point;
    float distance = 0;
};

namespace Physics {

constexpr int kLayerCount = 32;
constexpr int kLayerWithoutRays = 2;
constexpr int kDefaultRayMask = ~(1 << kLayerWithoutRays);

// At first all layers meet. Both raise a LookupError for a layer outside 0 … 31.
bool LayersMeet(int layer, int otherLayer);
void SetLayersMeet(int layer, int otherLayer, bool meet);

// The colliders in space, triggers included, that the ray enters as they stand now, nearest first.
// The mask has one bit for each layer.
std::vector<RayHit> CastRay(Vector3 origin, Vector3 direction, float length = 100, int layerMask = kDefaultRayMask,
                            size_t mostHits = 10);

} // namespace Physics

} // namespace engine

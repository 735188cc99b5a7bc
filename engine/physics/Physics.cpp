/*
 * Holds the rules for which layers meet, and casts rays. The table stores the pairs that are kept
 * apart, so its zeroed start lets all layers meet. A ray is a flight path without gravity,
 * searched with the same sweep that finds a point's entry into a shape.
 */
#include "engine/physics/Physics.h"

#include "engine/base/Lists.h"
#include "engine/core/Engine.h"
#include "engine/physics/Collider.h"
#include "engine/physics/FlightPath.h"
#include "engine/physics/World.h"

#include <array>

namespace engine {

namespace {

struct LayerTable {
    bool& KeptApart(int layer, int otherLayer) { return At(At(rows, layer), otherLayer); }

    std::array<std::array<bool, Physics::kLayerCount>, Physics::kLayerCount> rows{};
};

bool IsInMask(int layer, int mask)
{
    return layer >= 0 && layer < Physics::kLayerCount && (mask >> layer & 1);
}

} // namespace

bool Physics::LayersMeet(int layer, int otherLayer)
{
    return !Service<LayerTable>().KeptApart(layer, otherLayer);
}

void Physics::SetLayersMeet(int layer, int otherLayer, bool meet)
{
    // Stored both ways round, so that LayersMeet gives the same answer for either order.
    Service<LayerTable>().KeptApart(layer, otherLayer) = !meet;
    Service<LayerTable>().KeptApart(otherLayer, layer) = !meet;
}

std::vector<RayHit> Physics::CastRay(Vector3 origin, Vector3 direction, float length, int layerMask, size_t mostHits)
{
    // Thicker than one tick is long, so that it cannot slip through a box without depth.
    constexpr float kThickness = 1e-5f;
    // The whole length is flown in one second: at length 100, tick 2^29 is 50 along, and one tick
    // is about 1e-7 long.
    const FlightPath ray{PreciseVector::Of(origin), PreciseVector::Of(direction.Normalized() * length)};

    std::vector<RayHit> hits;
    for (const Ref<Collider>& collider : Service<World>().Colliders()) {
        if (collider->IsFlat() || !IsInMask(collider->Owner()->layer, layerMask))
            continue;
        const auto tick = ray.FirstInside(collider->WorldShape().Grown(kThickness), 0, kPathTicksPerSecond);
        // An empty result compares as less than 0, so this drops misses, and also shapes in which
        // the ray starts.
        if (tick > 0) {
            const Vector3 point = ray.PositionAt(*tick).Rounded();
            hits.push_back({collider, point, Distance(origin, point)});
        }
    }
    SortBy(hits, &RayHit::distance);
    hits.resize(std::min(hits.size(), mostHits));
    return hits;
}

} // namespace engine

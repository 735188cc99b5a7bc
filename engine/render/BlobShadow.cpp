#include "engine/render/BlobShadow.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/Lofting.h"

namespace engine {

REGISTER_CLASS(BlobShadow);

namespace {

constexpr int kSides = 16;
// The share of the radius that has the full colour.
constexpr float kCore = 0.35f;

} // namespace

BlobShadow::BlobShadow()
{
    color = Colors::kBlack.WithAlpha(0.35f);
    // Below dust, trails and labels, however near they are.
    order = -1;
}

Surface BlobShadow::GetSurface(const Matrix&)
{
    const Vector3 place = GetTransform()->Position();
    const float strength = InverseLerp(ground + reach, ground, place.y);
    const float fullSize = radius * GetTransform()->LocalToWorld().xAxis.Length();
    // What has sunk into the ground casts none either.
    if (strength == 0 || place.y < ground - fullSize)
        return {};

    if (m_disc.positions.empty())
        m_disc = Lathed(OutlineThrough({{1, 0}, {kCore, 0}, {0, 0}}), kSides);
    m_disc.colors.clear();
    for (const Vector3 position : m_disc.positions)
        m_disc.colors.push_back(Colors::kWhite.WithAlpha(strength * InverseLerp(1, kCore, position.Length())));

    const float size = fullSize * Lerp(0.5f, 1, strength);
    return {.geometry = &m_disc, .toWorld = Matrix::From({place.x, ground, place.z}, {}, {size, size, size})};
}

} // namespace engine

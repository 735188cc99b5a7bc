#include "engine/render/MeshPlan.h"

#include "engine/base/Rounding.h"
#include "engine/math/RandomGenerator.h"
#include "engine/render/Lofting.h"
#include "engine/render/Shapes.h"

#include <algorithm>

namespace engine {

namespace {

using Part = MeshPlan::Part;
using Shape = MeshPlan::Shape;

constexpr Matrix kMirror{.xAxis = -kRight};

// A piece of a shape that has one colour: the part's next but `shade`.
struct Patch {
    Geometry geometry;
    size_t shade = 0;
};

// What is left of a convex polygon up to that distance along the direction.
std::vector<Vector2> CutOff(const std::vector<Vector2>& corners, Vector2 direction, float distance)
{
    std::vector<Vector2> left;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vector2 next = corners[(i + 1) % corners.size()];
        const float beyond = Dot(corners[i], direction) - distance;
        const float nextBeyond = Dot(next, direction) - distance;
        if (beyond <= 0)
            left.push_back(corners[i]);
        if (beyond * nextBeyond < 0)
            left.push_back(Lerp(corners[i], next, beyond / (beyond - nextBeyond)));
    }
    return left;
}

struct Stripe {
    std::vector<Vector2> corners;
    bool isOdd;
};

std::vector<Stripe> Stripes(const std::vector<Vector2>& corners, float angle, float width)
{
    const Vector2 across = Rotated({1, 0}, angle);
    const auto [first, last] = std::ranges::minmax(corners, {}, [&](Vector2 each) { return Dot(each, across); });
    std::vector<Stripe> stripes;
    for (int i = RoundDown(Dot(first, across) / width); i * width < Dot(last, across); ++i) {
        const std::vector<Vector2> stripe = CutOff(CutOff(corners, across, (i + 1) * width), -across, -i * width);
        if (stripe.size() >= 3)
            stripes.push_back({stripe, i % 2 != 0});
    }
    return stripes;
}

std::vector<Patch> Diamonds(const Part& part)
{
    std::vector<Patch> patches;
    for (const Stripe& stripe : Stripes(part.corners, 45, part.diamonds))
        for (const Stripe& diamond : Stripes(stripe.corners, 135, part.diamonds))
            patches.push_back({Flat(diamond.corners), static_cast<size_t>(stripe.isOdd + diamond.isOdd)});
    return patches;
}

Geometry Stretched(Geometry geometry, Vector3 size)
{
    geometry.Transform(Matrix::From({}, {}, size));
    return geometry;
}

Outline SectionOf(const Part& part)
{
    if (!part.corners.empty())
        return OutlineThrough(part.corners);
    Outline circle = ArcOutline(0, 360, part.finish.sides);
    for (OutlinePoint& point : circle)
        point.position *= part.size.x;
    return circle;
}

Geometry SurfaceOf(const Part& part)
{
    const int sides = part.finish.sides;
    switch (part.shape) {
    case Shape::Box:
        return Stretched(GeometryOf(BuiltInShape::Cube), part.size);
    case Shape::Ball:
        return Stretched(Lathed(ArcOutline(-90, 90, (sides + 1) / 2), sides), part.size);
    case Shape::Dome:
        return Stretched(Lathed(ArcOutline(0, 90, (sides + 3) / 4), sides), part.size);
    case Shape::Lathe:
        return Lathed(OutlineThrough(part.corners), sides, part.angles);
    case Shape::Sweep:
        return Swept(SectionOf(part), part.path);
    case Shape::Flat:
        return Flat(part.corners);
    case Shape::Group:
        break;
    }
    return {};
}

Geometry Faceted(const Geometry& smooth)
{
    Geometry faceted{.parts = {{}}};
    for (const uint32_t index : smooth.parts[0]) {
        faceted.parts[0].push_back(static_cast<uint32_t>(faceted.positions.size()));
        faceted.positions.push_back(smooth.positions[index]);
    }
    for (size_t i = 0; i < faceted.positions.size(); i += 3) {
        const Vector3* corner = &faceted.positions[i];
        faceted.normals.resize(i + 3, Cross(corner[1] - corner[0], corner[2] - corner[0]).Normalized());
    }
    return faceted;
}

std::vector<Patch> PatchesOf(const Part& part)
{
    if (part.shape == Shape::Group)
        return {};
    if (part.diamonds > 0)
        return Diamonds(part);
    return {{part.finish.faceted ? Faceted(SurfaceOf(part)) : SurfaceOf(part)}};
}

Bounds BoundsOf(const std::vector<Patch>& patches)
{
    Geometry all;
    for (const Patch& patch : patches)
        all.positions.insert(all.positions.end(), patch.geometry.positions.begin(), patch.geometry.positions.end());
    return all.GetBounds();
}

Color Over(Color below, Color above, float share = 1)
{
    return Lerp(below, above.WithAlpha(1), above.a * share);
}

class Builder {
public:
    // Where a part's group stands, and what colour it has.
    struct Setting {
        Matrix toMesh;
        Color color = Colors::kWhite;
        bool mirrored = false;
    };

    Builder(const MeshPlan& plan, const std::vector<Color>& keyColors)
        : m_plan(plan)
        , m_keyColors(keyColors)
    {
        for (const MeshPlan::Bone& bone : plan.bones)
            mesh.bindPoses.push_back({.origin = -bone.joint});
    }

    void Add(const Part& part, const Setting& group)
    {
        AddCopies(part, group);
        if (part.mirror)
            AddCopies(part, {group.toMesh * kMirror, group.color, !group.mirrored});
    }

    Geometry mesh;

private:
    void AddCopies(const Part& part, const Setting& group)
    {
        const std::vector<Patch> patches = PatchesOf(part);
        const Bounds bounds = BoundsOf(patches);
        for (size_t copy = 0; copy < part.copies.size(); ++copy) {
            if (part.gaps > 0 && m_chance.Value() < part.gaps)
                continue;
            const Matrix toMesh = group.toMesh * part.copies[copy] * part.placement * Stray(part);
            const size_t turn = part.anyPaint ? m_chance.Integer(0, static_cast<int>(part.paints.size())) : copy;
            const auto settingFor = [&](size_t shade) {
                const auto& paints = part.paints;
                return Setting{toMesh, paints.empty() ? group.color : Mixed(paints[(turn + shade) % paints.size()]),
                               group.mirrored};
            };
            for (const Part& inner : part.parts)
                Add(inner, settingFor(0));
            for (const Patch& patch : patches)
                AddPatch(patch.geometry, bounds, part.finish, settingFor(patch.shade));
        }
    }

    Matrix Stray(const Part& part)
    {
        if (part.jitter == Vector3{} && part.vary == 0)
            return {};
        const auto any = [&] { return m_chance.Between(-1, 1); };
        const Vector3 offset = part.jitter * Vector3{any(), any(), any()};
        return Matrix::From(offset, {}, Vector3{1, 1, 1} * (1 + part.vary * any()));
    }

    void AddPatch(Geometry patch, const Bounds& shape, const MeshPlan::Finish& finish, const Setting& setting)
    {
        const auto first = static_cast<uint32_t>(mesh.positions.size());
        const Color top = Mixed(finish.top);
        const Color middle = Mixed(finish.middle);
        for (const Vector3 position : patch.positions) {
            const auto share = [&](int axis) {
                return InverseLerp(shape.Min()[axis], shape.Max()[axis], position[axis]);
            };
            const float fromAxis = Distance(Vector2{share(0), share(2)}, Vector2{0.5f, 0.5f}) * 2;
            mesh.colors.push_back(Over(Over(setting.color, middle, 1 - fromAxis), top, share(1)));
        }

        patch.Transform(setting.toMesh);
        mesh.positions.insert(mesh.positions.end(), patch.positions.begin(), patch.positions.end());
        mesh.normals.insert(mesh.normals.end(), patch.normals.begin(), patch.normals.end());
        if (!m_plan.bones.empty())
            mesh.boneWeights.resize(mesh.positions.size(),
                                    {{setting.mirrored ? Opposite(finish.bone) : finish.bone}, {1}});
        mesh.parts.resize(std::max<size_t>(mesh.parts.size(), finish.material + 1));
        for (const uint32_t index : patch.parts[0])
            mesh.parts[finish.material].push_back(first + index);
    }

    Color Mixed(const MeshPlan::Paint& paint) const
    {
        std::optional<Color> mixed;
        for (const MeshPlan::Coat& coat : paint) {
            const Color color = coat.key ? m_keyColors.at(*coat.key) * coat.color : coat.color;
            mixed = mixed ? Over(*mixed, color) : color;
        }
        return mixed.value_or(Colors::kClear);
    }

    int Opposite(int bone) const
    {
        const auto& bones = m_plan.bones;
        const Vector3 joint = bones[bone].joint;
        const auto found = std::ranges::find(bones, kMirror.Point(joint), &MeshPlan::Bone::joint);
        return joint.x == 0 || found == bones.end() ? bone : static_cast<int>(found - bones.begin());
    }

    const MeshPlan& m_plan;
    const std::vector<Color>& m_keyColors;
    RandomGenerator m_chance{1};
};

} // namespace

Geometry MeshPlan::Build(const std::vector<Color>& keyColors) const
{
    Builder builder(*this, keyColors);
    builder.Add(whole, {});
    return std::move(builder.mesh);
}

} // namespace engine

#include "engine/display/ViewDrawing.h"

#include "engine/base/Log.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"

#include <algorithm>
#include <tuple>

namespace engine {

namespace {

// Together they give level ground under a high sun about its own colour.
constexpr Color kAmbientLight{0.52f, 0.52f, 0.54f, 1};
constexpr float kShareOfDirectLight = 0.6f;
constexpr Vector3 kTowardsStandInSun{-0.36f, 0.8f, -0.48f};

template<class Visit>
void ForEachTriangle(const std::vector<uint32_t>& indices, size_t vertexCount, Visit visit)
{
    for (size_t i = 0; i + 2 < indices.size(); i += 3)
        if (std::max({indices[i], indices[i + 1], indices[i + 2]}) < vertexCount)
            visit(indices[i], indices[i + 1], indices[i + 2]);
}

std::vector<Vector3> NormalsOfFaces(const std::vector<Vector3>& positions, const std::vector<uint32_t>& indices)
{
    std::vector<Vector3> normals(positions.size());
    ForEachTriangle(indices, positions.size(), [&](uint32_t a, uint32_t b, uint32_t c) {
        const Vector3 normal = Cross(positions[b] - positions[a], positions[c] - positions[a]).Normalized();
        for (const uint32_t corner : {a, b, c})
            normals[corner] += normal;
    });
    return normals;
}

// The normals of a tiny object are far shorter than what Normalized takes for a direction.
Vector3 Unit(Vector3 normal)
{
    const float length = normal.Length();
    return length > 0 ? normal / length : kUp;
}

void ApplyImageEffects(const Camera& camera, Texture& image)
{
    for (const Ref<Material>& effect : camera.ImageEffects())
        if (Look::Of(effect).shader.grey)
            for (Pixel& pixel : image.EditPixels())
                pixel = Greyed(pixel);
}

} // namespace

struct ViewDrawing::Part {
    // A shader that is opaque still lets a faded colour show through.
    Blending GetBlending() const
    {
        return look.shader.blending == Blending::Opaque && look.color.a < 1 ? Blending::Alpha : look.shader.blending;
    }

    Surface surface;
    size_t index;
    Look look;
    int order;
    float distance;
};

void ViewDrawing::Draw(const Camera& camera, const Scenery& scenery, Texture& image)
{
    if (camera.clearing == Camera::Clearing::SolidColor)
        image.Fill(camera.target ? camera.clearColor : camera.clearColor.WithAlpha(1));

    const std::vector<Part> parts = PartsInOrder(camera, scenery);
    const Matrix worldToView = camera.ViewToWorld().Inverse();
    TakeLights(scenery);
    m_rasteriser.Begin(camera, image);
    for (const Part& part : parts) {
        if (part.look.shader.backdrop.empty())
            DrawPart(part, worldToView);
        else
            DrawBackdrop(camera, GlobalShaderValues().GetTexture(part.look.shader.backdrop));
    }
    ApplyImageEffects(camera, image);
}

std::vector<ViewDrawing::Part> ViewDrawing::PartsInOrder(const Camera& camera, const Scenery& scenery)
{
    const Matrix viewer = camera.ViewToWorld();
    std::vector<Part> parts;
    for (const Ref<Renderer>& renderer : scenery.inWorld) {
        if (!camera.Sees(renderer->Owner()->layer))
            continue;
        Surface surface;
        Guard([&] { surface = renderer->GetSurface(viewer); }, renderer.Get());
        const float distance = Dot(renderer->GetTransform()->Position() - viewer.origin, viewer.zAxis);
        if (!surface.geometry || std::isnan(distance))
            continue;
        for (size_t i = 0; i < surface.geometry->parts.size(); ++i)
            parts.push_back({surface, i, Look::Of(*renderer, surface, i), renderer->order, distance});
    }

    std::ranges::stable_sort(parts, {}, [](const Part& part) {
        const bool blended = part.GetBlending() != Blending::Opaque;
        return blended ? std::tuple(1, part.order, -part.distance) : std::tuple(0, 0, 0.f);
    });
    return parts;
}

void ViewDrawing::TakeLights(const Scenery& scenery)
{
    m_beams.clear();
    for (const Ref<Light>& light : scenery.lights)
        m_beams.push_back({-light->GetTransform()->Forward(), light->color * light->intensity});
    if (m_beams.empty())
        m_beams.push_back({kTowardsStandInSun, Colors::kWhite});
}

Color ViewDrawing::LightOn(Vector3 normal) const
{
    Color light = kAmbientLight;
    for (const Beam& beam : m_beams)
        light = light + beam.color * (kShareOfDirectLight * std::max(0.f, Dot(normal, beam.towardsLight)));
    return light.WithAlpha(1);
}

void ViewDrawing::DrawPart(const Part& part, const Matrix& worldToView)
{
    const Geometry& geometry = *part.surface.geometry;
    const std::vector<uint32_t>& indices = geometry.parts[part.index];
    const Look& look = part.look;
    const Matrix toView = worldToView * part.surface.toWorld;
    const Matrix normalToWorld = NormalMatrix(part.surface.toWorld);

    const bool lacksNormals = look.shader.lit && geometry.normals.size() < geometry.positions.size();
    const std::vector<Vector3> madeNormals =
        lacksNormals ? NormalsOfFaces(geometry.positions, indices) : std::vector<Vector3>();
    const std::vector<Vector3>& normals = lacksNormals ? madeNormals : geometry.normals;

    m_corners.clear();
    for (size_t i = 0; i < geometry.positions.size(); ++i) {
        Color color = look.color * ColorAt(geometry, i);
        if (look.shader.lit)
            color = color * LightOn(Unit(normalToWorld.Direction(normals[i])));
        m_corners.push_back(
            {toView.Point(geometry.positions[i]), color + look.emission.WithAlpha(0), UvAt(geometry, i) + look.offset});
    }

    const Rasteriser::Brush brush{look.texture.Get(), part.GetBlending(), look.shader.blending != Blending::Opaque,
                                  look.shader.grey};
    const bool mirrored = IsMirroring(toView);
    ForEachTriangle(indices, m_corners.size(), [&](uint32_t a, uint32_t b, uint32_t c) {
        m_rasteriser.Draw({m_corners[a], m_corners[mirrored ? c : b], m_corners[mirrored ? b : c]}, brush);
    });
}

void ViewDrawing::DrawBackdrop(const Camera& camera, Ref<Texture> texture)
{
    if (!texture)
        return;
    const float distance = Lerp(camera.nearPlane, camera.farPlane, 0.99f);
    const auto corner = [&](float u, float v) {
        const Vector2 position = camera.HalfViewAt(distance) * Vector2{2 * u - 1, 2 * v - 1};
        return Rasteriser::Corner{WithZ(position, distance), Colors::kWhite, {u, v}};
    };
    m_rasteriser.Draw({corner(0, 0), corner(0, 1), corner(1, 1)}, {texture.Get()});
    m_rasteriser.Draw({corner(0, 0), corner(1, 1), corner(1, 0)}, {texture.Get()});
}

} // namespace engine

#include "engine/display/ViewDrawing.h"

#include "engine/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/core/Transform.h"
#include "engine/device/Quality.h"
#include "engine/display/Look.h"
#include "engine/display/Projection.h"
#include "engine/render/Camera.h"

#include <algorithm>
#include <tuple>

namespace engine {

namespace {

constexpr Vector3 kTowardsStandInSun{-0.36f, 0.8f, -0.48f};
constexpr double kSecondsBetweenSheens = 1.2;
// Bands across the picture's width, and their slant.
constexpr Vector2 kSheenBands{2, 0.8f};

constexpr const char* kFogValues[] = {"uExponentialFogParams", "uExponentialFogColorOpacity",
                                      "uDirectionalInscatteringColorRadius",
                                      "uDirectionalInscatteringStartFalloffAndInscatterFalloff"};

struct Sun {
    Vector3 towards = kTowardsStandInSun;
    Color light = Colors::kWhite;
    Color shade = Light::kUsualShade;
};

Sun SunOf(const Scenery& scenery)
{
    if (!scenery.light)
        return {};
    const Light& light = *scenery.light;
    return {-light.GetTransform()->Forward(), light.color * light.intensity, light.shade};
}

// The device would read beyond the vertices.
bool IsSound(const std::vector<uint32_t>& indices, const Geometry& geometry)
{
    return !indices.empty() && std::ranges::max(indices) < geometry.positions.size();
}

std::vector<Vector3> NormalsOfFaces(const std::vector<Vector3>& positions, const std::vector<uint32_t>& indices)
{
    std::vector<Vector3> normals(positions.size());
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const Vector3 a = positions[indices[i]];
        const Vector3 normal = Cross(positions[indices[i + 1]] - a, positions[indices[i + 2]] - a);
        for (const uint32_t corner : std::span(indices).subspan(i, 3))
            normals[corner] += normal;
    }
    return normals;
}

// A mesh may lack any attribute.
template<class T>
void Feed(Programs::Attribute attribute, const std::vector<T>& values, size_t vertexCount)
{
    gl::Feed(attribute, values.size() < vertexCount ? nullptr : values.data(), sizeof(T) / sizeof(float), sizeof(T));
}

void SetMatrix(const gl::Program& program, const char* name, const Matrix& matrix)
{
    glUniformMatrix4x3fv(program.Find(name), 1, GL_FALSE, &matrix.xAxis.x);
}

// Only where it must: a sprite that repeated would show its opposite edge.
gl::Wrap WrapOf(const Geometry& geometry, Vector2 offset)
{
    const auto isOutside = [](Vector4 uv) { return std::min(uv.x, uv.y) < 0 || std::max(uv.x, uv.y) > 1; };
    return offset != Vector2{} || std::ranges::any_of(geometry.uvs[0], isOutside) ? gl::Wrap::Repeat : gl::Wrap::Clamp;
}

} // namespace

struct ViewDrawing::Part {
    // A shader that is opaque still lets a faded colour show through.
    bool IsOpaque() const { return look.shader.blending == Blending::Opaque && look.color.a >= 1; }
    const std::vector<uint32_t>& Indices() const { return surface.geometry->parts[index]; }

    // Solids, then decals in the order of the tree, then all else that is blended.
    std::tuple<int, int, float> Rank() const
    {
        if (IsOpaque())
            return {0, 0, 0};
        return look.shader.decal ? std::tuple(1, order, 0.f) : std::tuple(2, order, -distance);
    }

    Surface surface;
    size_t index;
    Look look;
    int order;
    float distance;
};

struct ViewDrawing::View {
    const Camera& camera;
    Projection projection;
    Sun sun;
    gl::Size size;
};

void ViewDrawing::Draw(const Camera& camera, const Scenery& scenery, const gl::Sheet& picture)
{
    const std::vector<Part> parts = PartsInOrder(camera, scenery);
    const int samples = Quality::Current().Samples();
    // The menus have a camera but nothing for it to see, and should not pay for depth and samples.
    if (parts.empty())
        picture.Aim();
    else
        m_deep.Aim(picture, samples);

    if (camera.clearing == Camera::Clearing::SolidColor) {
        gl::Clear(camera.target ? camera.clearColor : camera.clearColor.WithAlpha(1));
    } else if (!parts.empty() && samples > 1) {
        gl::Clear(Colors::kClear);
        m_workshop.Cover(picture);
    }

    if (!parts.empty()) {
        DrawParts(parts, {camera, Projection::Of(camera), SunOf(scenery), picture.GetSize()});
        m_deep.Resolve(picture);
    }
    for (const Ref<Material>& effect : camera.ImageEffects())
        if (effect)
            ApplyEffect(effect, picture);
}

std::vector<ViewDrawing::Part> ViewDrawing::PartsInOrder(const Camera& camera, const Scenery& scenery)
{
    const auto own = m_workshop.OwnWork();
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
            if (IsSound(surface.geometry->parts[i], *surface.geometry))
                parts.push_back({surface, i, Look::Of(*renderer, surface, i), renderer->order, distance});
    }
    std::ranges::stable_sort(parts, {}, &Part::Rank);
    return parts;
}

void ViewDrawing::DrawParts(const std::vector<Part>& parts, const View& view)
{
    glEnable(GL_DEPTH_TEST);
    // What is blended may lie flat on a solid, and then wins.
    glPolygonOffset(-1, -4);
    for (const Part& part : parts) {
        gl::Switch(GL_BLEND, !part.IsOpaque());
        gl::Switch(GL_POLYGON_OFFSET_FILL, !part.IsOpaque());
        glDepthMask(part.IsOpaque());
        if (part.look.shader.backdrop.empty())
            DrawPart(part, view);
        else
            DrawBackdrop(view.camera.ShaderGlobals().GetTexture(part.look.shader.backdrop));
    }
    glEnable(GL_BLEND);
    for (const GLenum capability : {GL_DEPTH_TEST, GL_CULL_FACE, GL_POLYGON_OFFSET_FILL})
        glDisable(capability);
}

// The vertices are read where they lie: a mesh can change at any time, and a software driver then copies nothing.
void ViewDrawing::DrawPart(const Part& part, const View& view)
{
    const Geometry& geometry = *part.surface.geometry;
    const Look& look = part.look;
    const size_t count = geometry.positions.size();
    const bool lacksNormals = (look.shader.lit || look.shader.outlined) && geometry.normals.size() < count;
    const std::vector<Vector3> madeNormals =
        lacksNormals ? NormalsOfFaces(geometry.positions, part.Indices()) : std::vector<Vector3>();
    Feed(Programs::kPosition, geometry.positions, count);
    Feed(Programs::kColor, geometry.colors, count);
    Feed(Programs::kUv, geometry.uvs[0], count);
    Feed(Programs::kNormalOrSecondColor, lacksNormals ? madeNormals : geometry.normals, count);

    if (look.texture)
        m_workshop.textures.SheetOf(*look.texture).ReadThrough(Programs::kTextureUnit, WrapOf(geometry, look.offset));
    const Programs::Features features{.textured = static_cast<bool>(look.texture),
                                      .grey = look.shader.grey,
                                      .lit = look.shader.lit,
                                      .opaque = part.IsOpaque(),
                                      .sheen = look.sheen};
    const gl::Program& program = UseProgram(features, part, view);
    program.Set("uColor", look.color);
    program.Set("uEmission", look.emission);
    program.Set("uOffset", look.offset);

    gl::Switch(GL_CULL_FACE, look.shader.blending == Blending::Opaque);
    glFrontFace(IsMirroring(part.surface.toWorld) ? GL_CCW : GL_CW);
    m_workshop.DrawTriangles(part.Indices());
    if (look.shader.outlined && part.IsOpaque())
        DrawOutline(part, view);
}

// The back of a slightly larger copy shows all round the solid.
void ViewDrawing::DrawOutline(const Part& part, const View& view)
{
    const float pixels = view.camera.ShaderGlobals().GetFloat(Shader::kOutlineWidth);
    if (pixels <= 0)
        return;
    const gl::Program& program = UseProgram({.opaque = true, .hull = true}, part, view);
    program.Set("uColor", part.look.outline);
    program.Set("uHullWidth", Vector2{2, 2} * pixels / view.camera.PixelSize());
    glFrontFace(IsMirroring(part.surface.toWorld) ? GL_CW : GL_CCW);
    m_workshop.DrawTriangles(part.Indices());
}

const gl::Program& ViewDrawing::UseProgram(Programs::Features features, const Part& part, const View& view)
{
    const ShaderValues& globals = view.camera.ShaderGlobals();
    features.fog = globals.HasKeyword(Shader::kFog);
    const gl::Program& program = m_workshop.programs.Use(Programs::Kind::Space, features);

    const Matrix& toWorld = part.surface.toWorld;
    const Projection toClip = view.projection * toWorld;
    glUniformMatrix4fv(program.Find("uToClip"), 1, GL_FALSE, &toClip.xAxis.x);
    program.Set("uHiding", part.look.shader.blending == Blending::Additive ? 0.f : 1.f);
    program.Set("uTowardsLight", view.sun.towards);
    if (features.lit) {
        SetMatrix(program, "uNormalToWorld", NormalMatrix(toWorld));
        program.Set("uLight", view.sun.light);
        program.Set("uShade", view.sun.shade);
    }
    if (features.sheen) {
        const auto travelled = static_cast<float>(std::fmod(Clock::RealTime() / kSecondsBetweenSheens, 1));
        program.Set("uSheen", WithZ(kSheenBands / view.size.ToVector().x, travelled));
    }
    if (features.fog) {
        SetMatrix(program, "uToEye", Matrix{.origin = -view.camera.GetTransform()->Position()} * toWorld);
        for (const char* name : kFogValues)
            program.Set(name, globals.GetVector(name));
    }
    return program;
}

void ViewDrawing::DrawBackdrop(Ref<Texture> texture)
{
    glDisable(GL_CULL_FACE);
    if (texture)
        m_workshop.Cover(m_workshop.textures.SheetOf(*texture));
}

void ViewDrawing::ApplyEffect(Ref<Material> effect, const gl::Sheet& picture)
{
    const Shader shader = Look::Of(effect).shader;
    if (!shader.grey && !shader.graded)
        return;
    m_beforeEffect.GrowTo(picture.GetSize());
    m_beforeEffect.Aim();
    gl::Copy(picture.Framebuffer(), picture.GetSize(), m_beforeEffect.Framebuffer());

    const Ref<Texture> table = shader.graded ? effect->GetTexture("_uLUTTexture") : nullptr;
    if (table)
        m_workshop.textures.SheetOf(*table).ReadThrough(Programs::kSecondUnit);
    const gl::Program& program = m_workshop.programs.Use(
        Programs::Kind::Cover, {.grey = shader.grey, .lookup = static_cast<bool>(table), .vignette = shader.graded});
    program.Set("uVignetteColor", effect->GetColor("_VinColor"));
    program.Set("uVignette",
                Vector3{effect->GetFloat("_VinMin"), effect->GetFloat("_VinMax"), effect->GetFloat("_VinTopFade")});

    picture.Aim();
    glDisable(GL_BLEND);
    m_workshop.Cover(program, m_beforeEffect, picture.GetSize());
    glEnable(GL_BLEND);
}

} // namespace engine

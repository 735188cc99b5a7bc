#include "engine/display/Look.h"

#include "engine/render/StandIn.h"

namespace engine {

namespace {

Shader ShaderOf(Ref<Material> material, bool solid)
{
    if (material && !material->shader.empty()) {
        if (const Shader* shader = Shader::Find(material->shader))
            return *shader;
        NoteStandIn("the shader", material->shader);
    }
    return {.lit = solid, .blending = solid ? Blending::Opaque : Blending::Alpha};
}

} // namespace

Look Look::Of(Ref<Material> material, bool solid)
{
    if (!material)
        return {ShaderOf(material, solid)};
    return {ShaderOf(material, solid), material->MainColor(), material->GetColor(Material::kEmission),
            material->MainTexture(), material->GetOffset(Material::kMainTexture)};
}

Look Look::Of(const Renderer& renderer, const Surface& surface, size_t part)
{
    const std::vector<Ref<Material>>& materials = renderer.SharedMaterials();
    Look look = Of(part < materials.size() ? materials[part] : renderer.SharedMaterial(), surface.solid);
    look.color = look.color * renderer.color;
    if (surface.texture)
        look.texture = surface.texture;
    return look;
}

Color ColorAt(const Geometry& geometry, size_t vertex)
{
    return vertex < geometry.colors.size() ? geometry.colors[vertex] : Colors::kWhite;
}

Vector2 UvAt(const Geometry& geometry, size_t vertex)
{
    const std::vector<Vector4>& uvs = geometry.uvs[0];
    return vertex < uvs.size() ? Vector2{uvs[vertex].x, uvs[vertex].y} : Vector2{};
}

} // namespace engine

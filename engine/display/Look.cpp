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
    return {.shader = ShaderOf(material, solid),
            .color = material->MainColor(),
            .emission = material->GetColor(Material::kEmission),
            .texture = material->MainTexture(),
            .offset = material->GetOffset(Material::kMainTexture),
            .outline = material->GetColor(Material::kOutlineColor),
            .sheen = material->GetFloat(Material::kSheen) > 0};
}

Look Look::Of(const Renderer& renderer, const Surface& surface, size_t part)
{
    Look look = Of(renderer.MaterialOfPart(part), surface.solid);
    look.color = look.color * renderer.color;
    if (surface.texture)
        look.texture = surface.texture;
    return look;
}

} // namespace engine

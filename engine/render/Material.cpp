#include "engine/render/Material.h"

#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(Material);

bool ShaderValues::Has(std::string_view name) const
{
    return m_colors.Contains(name) || m_floats.Contains(name) || m_vectors.Contains(name) || m_textures.Contains(name);
}

ShaderValues& GlobalShaderValues()
{
    return Service<ShaderValues>();
}

Material::Material(std::string shaderName)
    : shader(std::move(shaderName))
{
    SetName(shader);
}

Ref<Material> Material::Copy() const
{
    const Ref<Material> copy = CreateAsset<Material>(shader);
    copy->SetName(Name());
    static_cast<ShaderValues&>(*copy) = *this;
    return copy;
}

} // namespace engine

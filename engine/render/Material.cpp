#include "engine/render/Material.h"

#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

#include <algorithm>
#include <utility>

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

Ref<Material> OwnMaterials::ToWrite(Ref<Material> material)
{
    if (material && std::ranges::count(m_copies, material) > 0)
        return material;
    const Ref<Material> copy = m_copies.emplace_back(material ? material->Copy() : CreateAsset<Material>());
    copy->m_isOwned = true;
    return copy;
}

Ref<Material> OwnMaterials::ToKeep(Ref<Material> material)
{
    return material && material->m_isOwned ? ToWrite(material) : material;
}

void OwnMaterials::DestroyAll()
{
    for (const Ref<Material>& copy : std::exchange(m_copies, {}))
        if (copy)
            copy->Destroy();
}

} // namespace engine

#include "engine/render/Renderer.h"

#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"

namespace engine {

REGISTER_CLASS(Renderer);

Ref<Material> Renderer::SharedMaterial() const
{
    return m_materials.empty() ? Ref<Material>() : m_materials.front();
}

void Renderer::SetMaterial(Ref<Material> material)
{
    if (m_materials.empty())
        m_materials.emplace_back();
    m_materials.front() = material;
}

void Renderer::SetMaterials(std::vector<Ref<Material>> materials)
{
    m_materials = std::move(materials);
}

Ref<Material> Renderer::OwnMaterial(int index)
{
    if (m_materials.empty())
        m_materials.emplace_back();
    Ref<Material>& material = At(m_materials, index);
    if (!material || IndexOf(m_copies, material) < 0) {
        material = material ? material->Copy() : CreateAsset<Material>();
        material->m_belongsToRenderer = true;
        m_copies.push_back(material);
    }
    return material;
}

Bounds Renderer::WorldBounds()
{
    const Surface surface = GetSurface({});
    if (!surface.geometry)
        return {GetTransform()->Position(), {}};

    const Bounds local = surface.geometry->GetBounds();
    Vector3 size;
    for (const Vector3 axis : {kRight, kUp, kForward}) {
        const Vector3 edge = surface.toWorld.Direction(axis * local.size);
        size += Max(edge, -edge);
    }
    return {surface.toWorld.Point(local.center), size};
}

// A copied renderer must not lean on what its model writes to and takes along in the end.
void Renderer::OnLoaded()
{
    for (int i = 0; i < std::ssize(m_materials); ++i)
        if (m_materials[i] && m_materials[i]->m_belongsToRenderer)
            OwnMaterial(i);
}

void Renderer::OnDestroy()
{
    for (const Ref<Material>& copy : m_copies)
        if (copy)
            copy->Destroy();
}

} // namespace engine

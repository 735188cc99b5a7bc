/*
 * Holds a renderer's materials by part and works out its extent in the world and on the screen.
 * Both the shared and the own material live in the same slots, so an own one is what later readers
 * of that slot get. The extent comes from the surface that the derived class supplies.
 */
#include "engine/render/Renderer.h"

#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"

namespace engine {

REGISTER_CLASS(Renderer);

Ref<Material> Renderer::SharedMaterial() const
{
    return m_materials.empty() ? Ref<Material>() : m_materials.front();
}

Ref<Material> Renderer::MaterialOfPart(size_t part) const
{
    // With two materials, part 5 gets the first; with none, the answer is null.
    return part < m_materials.size() ? m_materials[part] : SharedMaterial();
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
    return material = m_own.ToWrite(material);
}

Bounds Renderer::WorldBounds()
{
    // This asks for the surface anew, so one taken earlier from this renderer is no longer good.
    const Surface surface = GetSurface({});
    if (!surface.geometry)
        return {GetTransform()->Position(), {}};

    const Bounds local = surface.geometry->GetBounds();
    Vector3 size;
    for (const Vector3 axis : {kRight, kUp, kForward}) {
        const Vector3 edge = surface.toWorld.Direction(axis * local.size);
        // Adding up the absolute parts of the three turned edges gives the box around them. A flat
        // 1 x 1 square turned by 45 degrees about z comes out about 1.41 x 1.41.
        size += Max(edge, -edge);
    }
    return {surface.toWorld.Point(local.center), size};
}

Vector2 Renderer::PixelsPerUnit(const Matrix& viewer) const
{
    const Matrix& toWorld = GetTransform()->LocalToWorld();
    std::vector<Ref<Camera>> cameras = Camera::All();
    cameras.push_back(Camera::Current());

    std::optional<float> finest;
    for (const Ref<Camera>& camera : cameras)
        if (camera && camera->ViewToWorld() == viewer)
            finest = std::max(finest.value_or(0), camera->PixelsPerUnitAt(toWorld.origin) * camera->Density());
    return Vector2{toWorld.xAxis.Length(), toWorld.yAxis.Length()} * finest.value_or(Screen::Density());
}

void Renderer::OnLoaded()
{
    for (Ref<Material>& material : m_materials)
        material = m_own.ToKeep(material);
}

void Renderer::OnDestroy()
{
    m_own.DestroyAll();
}

} // namespace engine

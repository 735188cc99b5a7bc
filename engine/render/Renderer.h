#pragma once

#include "engine/core/Component.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

#include <vector>

namespace engine {

// What a renderer hands to the drawing. Good until that renderer is asked again or changed.
struct Surface {
    // Null: nothing to draw.
    const Geometry* geometry = nullptr;
    Matrix toWorld;
    // In place of the material's.
    Ref<Texture> texture;
    // Unless a material names its shader, a solid is lit and hides what is behind it; anything else is unlit, seen from
    // both sides and blended.
    bool solid = false;
};

// Something that cameras draw. It is shown while it is active and enabled.
class Renderer : public Component {
public:
    // The first material itself, which others may use too.
    Ref<Material> SharedMaterial() const;
    const std::vector<Ref<Material>>& SharedMaterials() const { return m_materials; }
    // The first one stands in for those that are lacking.
    Ref<Material> MaterialOfPart(size_t part) const;
    void SetMaterial(Ref<Material>);
    void SetMaterials(std::vector<Ref<Material>>);
    // To write to: the first call puts a copy in the shared material's place, or a plain material where there is none.
    // The copy ends with the renderer.
    Ref<Material> OwnMaterial(int index = 0);

    Bounds WorldBounds();
    // The viewer's place and axes are for what turns towards it.
    virtual Surface GetSurface(const Matrix& viewer) = 0;

    void OnLoaded() override;

    // Multiplies the materials' colours.
    Color color = Colors::kWhite;
    // Among what is blended, a higher one is drawn later; equal ones are drawn from far to near.
    int order = 0;

protected:
    // How many real pixels a local unit covers along x and y. For a viewer that is no camera, world units are pixels.
    Vector2 PixelsPerUnit(const Matrix& viewer) const;

    // An override must call this one.
    void OnDestroy() override;

private:
    std::vector<Ref<Material>> m_materials;
    OwnMaterials m_own;

    BOOST_DESCRIBE_CLASS(Renderer, (Component), (color, order), (), (m_materials))
};

} // namespace engine

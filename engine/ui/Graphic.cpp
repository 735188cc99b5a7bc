/*
 * Turns changes to a graphic into at most one waiting rebuild. Setters and hooks raise flags
 * through Mark, which queues the graphic with the canvas step; Rebuild then lowers the flags,
 * makes the material and fills the vertex list, first by the virtual BuildMesh and then by the
 * mesh effects. Layout is marked apart from this and has no flag here.
 */
#include "engine/ui/Graphic.h"

#include "engine/base/Rounding.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasStep.h"
#include "engine/ui/EnabledComponents.h"
#include "engine/ui/Layout.h"
#include "engine/ui/MeshEffect.h"

namespace engine {

REGISTER_CLASS(Graphic);
REGISTER_CLASS(TouchArea);

void Graphic::SetColor(Color color)
{
    // The value is kept in full, for fades in small steps; colours compare at the 8 bits that can be seen.
    SetAndMarkMesh(m_color, color);
}

void Graphic::SetMaterial(Ref<Material> material)
{
    if (std::exchange(m_material, material) != material)
        MarkMaterial();
}

void Graphic::MarkLayout()
{
    Layout::Mark(*this);
}

void Graphic::MarkMesh()
{
    Mark(m_meshMarked);
}

void Graphic::MarkMaterial()
{
    Mark(m_materialMarked);
}

void Graphic::MarkAll()
{
    MarkLayout();
    MarkMesh();
    MarkMaterial();
}

void Graphic::Mark(bool& flag)
{
    // The flag rises even while the graphic is disabled, but only an active one is queued, and
    // m_queued keeps it from entering the list twice.
    flag = true;
    if (IsActiveAndEnabled() && !std::exchange(m_queued, true))
        Service<CanvasStep>().markedGraphics.push_back(this);
}

void Graphic::Rebuild()
{
    // Lowered before the work, as the other flags are, so a mark made while building queues the
    // graphic again.
    m_queued = false;
    if (std::exchange(m_materialMarked, false))
        RebuildMaterial();
    if (!std::exchange(m_meshMarked, false))
        return;

    m_vertices.Clear();
    BuildMesh(m_vertices);
    ForEachEnabled<MeshEffect>(*Owner(), [&](MeshEffect& effect) { effect.ChangeMesh(m_vertices); });

    // This comes after the effects, so what they wrote to the other channels is reset as well.
    if (const Ref<Canvas> canvas = GetCanvas(); !canvas || !canvas->HasExtraChannels())
        for (Vertex& vertex : m_vertices.vertices)
            vertex = {.position = vertex.position, .color = vertex.color, .uv = vertex.uv, .nudge = vertex.nudge};
}

void Graphic::BuildMesh(VertexList& mesh)
{
    mesh.AddQuad(PixelRect(), m_color);
}

Ref<Canvas> Graphic::GetCanvas() const
{
    return Canvas::Above(*Owner());
}

// Neither the position nor the scale of the object counts, so moving and growing it never rebuilds its mesh.
Rect Graphic::PixelRect() const
{
    const Rect& rect = GetRectTransform()->GetRect();
    const Ref<Canvas> canvas = GetCanvas();
    if (!canvas || canvas->Mode() == CanvasMode::World)
        return rect;
    const float scale = canvas->Scale();
    // At scale 1.5 a length of 10.5 is 15.75 pixels, becomes 16 and returns as about 10.67.
    const auto round = [&](Vector2 v) {
        return Vector2{RoundHalfUp(v.x * scale) / scale, RoundHalfUp(v.y * scale) / scale};
    };
    return {round(rect.min), round(rect.size)};
}

void Graphic::OnEnable()
{
    // If it were still set from before, Mark would queue nothing.
    m_queued = false;
    MarkAll();
}

void Graphic::OnDisable()
{
    Layout::Mark(*this);
}

void Graphic::OnRectResized()
{
    MarkLayout();
    MarkMesh();
}

void Graphic::OnParentChanged()
{
    MarkAll();
}

} // namespace engine

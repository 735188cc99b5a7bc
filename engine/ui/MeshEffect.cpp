/*
 * Marks the mesh of the graphic on the same object when an effect changes, and mirrors the
 * vertices for the flip effect.
 */
#include "engine/ui/MeshEffect.h"

#include "engine/core/RegisterClass.h"
#include "engine/ui/Graphic.h"

#include <utility>

namespace engine {

REGISTER_CLASS(MeshEffect);
REGISTER_CLASS(FlipEffect);

void MeshEffect::MarkMesh() const
{
    // An effect may sit on an object without a graphic, and then there is nothing to mark.
    if (const Ref<Graphic> graphic = GetComponent<Graphic>())
        graphic->MarkMesh();
}

void FlipEffect::SetFlips(Axis axis, bool flips)
{
    if (std::exchange(axis == Axis::Horizontal ? m_horizontal : m_vertical, flips) != flips)
        MarkMesh();
}

void FlipEffect::ChangeMesh(VertexList& mesh)
{
    const Vector2 center = GetRectTransform()->GetRect().Center();
    for (Vertex& vertex : mesh.vertices) {
        for (const int i : {0, 1}) {
            if (i == 0 ? m_horizontal : m_vertical) {
                // With the centre at 50, a vertex at 20 goes to 80.
                vertex.position[i] = 2 * center[i] - vertex.position[i];
                // The nudge is a direction, so it turns round with its edge; otherwise an outward
                // nudge would point inwards.
                vertex.nudge[i] = -vertex.nudge[i];
            }
        }
    }
}

} // namespace engine

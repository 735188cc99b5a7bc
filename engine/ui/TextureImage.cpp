/*
 * Draws the texture as one quad over the pixel rectangle, showing the part that m_uvRect selects.
 */
#include "engine/ui/TextureImage.h"

#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace engine {

REGISTER_CLASS(TextureImage);

void TextureImage::BuildMesh(VertexList& mesh)
{
    mesh.AddQuad(PixelRect(), GetColor(), m_uvRect);
}

} // namespace engine
